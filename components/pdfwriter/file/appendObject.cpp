/*
 * Turns an object into PDF syntax at the end of a string. appendObject visits the value with a
 * Speller, and arrays and dictionaries visit their items with that same Speller, so all levels
 * share one output and one key. A dictionary with Type as the name Font and DW as 500 comes out as
 * "<</Type/Font/DW 500>>".
 */
#include "components/pdfwriter/file/appendObject.h"

#include "components/common/pdf/Rc4.h"
#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {

namespace {

/// Spells each kind of object.
struct Speller {
    std::string& output;
    std::string_view key;

    void operator()(std::monostate) { word() += "null"; }
    void operator()(bool flag) { word() += flag ? "true" : "false"; }
    void operator()(std::int64_t number) { appendInteger(word(), number); }
    void operator()(double real) { appendReal(word(), real); }
    // The "/" is a delimiter and parts the name from what stands before it, so no space is needed.
    void operator()(const Name& name) { appendName(output, name.text); }

    void operator()(const String& string) {
        if (key.empty()) {
            appendLiteralString(output, string.bytes);
        } else {
            // Each string starts a cipher of its own, at the beginning of the key's stream.
            // Enciphered bytes can have any value, and hex spells them without escapes.
            appendHexString(output, pdf::Rc4(key).crypt(string.bytes));
        }
    }

    void operator()(Reference reference) {
        appendInteger(word(), reference.number);
        output += " 0 R";
    }

    void operator()(const graphics::Matrix& matrix) {
        output += '[';
        appendMatrix(output, matrix);
        output += ']';
    }

    void operator()(const CPdfArray& array) {
        output += '[';
        for (const CPdfObject& item : array) std::visit(*this, item.value());
        output += ']';
    }

    void operator()(const CPdfDict& dictionary) {
        output += "<<";
        for (const auto& [name, item] : dictionary.entries()) {
            appendName(output, name);
            std::visit(*this, item.value());
        }
        output += ">>";
    }

    /// The output, ready for what doesn't begin with a delimiter.
    std::string& word() {
        // Looks at the last byte of the whole output, whichever level wrote it: 1 and 2 in an
        // array give "[1 2]", with no space after the bracket.
        if (!output.empty() && output.back() != '[' && output.back() != '\n') output += ' ';
        return output;
    }
};

}  // namespace

void appendObject(std::string& output, const CPdfObject& object, std::string_view key) {
    std::visit(Speller{output, key}, object.value());
}

}  // namespace folioport::pdfwriter
