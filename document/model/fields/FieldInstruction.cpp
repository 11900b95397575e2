#include "document/model/fields/FieldInstruction.h"

#include <algorithm>

#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

constexpr std::string_view blanks = " \t\r\n";

void skipBlanks(std::string_view& text) { text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size())); }

// The switches for the format of numbers, dates and text belong to all fields.
bool takesValue(const FieldInstruction& field, char sign) {
    const std::string_view own = field.is("HYPERLINK") ? "lot" : field.is("REF") ? "d" : field.is("SYMBOL") ? "fs" : "";
    return sign == '*' || sign == '#' || sign == '@' || own.find(sign) != std::string_view::npos;
}

// The argument of a field code. Codes know the backslash as an escape.
std::string asArgument(std::string_view text) {
    std::string result = "\"";
    for (char letter : text) {
        if (letter == '\\' || letter == '"') result += '\\';
        result += letter;
    }
    return result += '"';
}

}  // namespace

std::string takeWord(std::string_view& instruction) {
    skipBlanks(instruction);
    if (instruction.empty()) return {};
    std::string word;
    if (instruction.front() != '"') {
        const std::size_t end = std::min(instruction.find_first_of(" \t\r\n\""), instruction.size());
        word = instruction.substr(0, end);
        instruction.remove_prefix(end);
        return word;
    }
    std::size_t at = 1;
    for (; at < instruction.size() && instruction[at] != '"'; ++at) {
        const std::string_view pair = instruction.substr(at, 2);
        if (pair == R"(\\)" || pair == R"(\")") ++at;
        word += instruction[at];
    }
    instruction.remove_prefix(std::min(at + 1, instruction.size()));
    return word;
}

std::string HyperlinkInstruction::code() const {
    std::string code;
    if (!address.empty()) code += ' ' + asArgument(percentEncoded(address, " \""));
    if (!anchor.empty()) code += " \\l " + asArgument(anchor);
    return code.empty() ? code : "HYPERLINK" + code;
}

FieldInstruction::FieldInstruction(std::string_view text) {
    // A switch may follow the name without a blank.
    skipBlanks(text);
    name = text.substr(0, text.find_first_of(" \t\r\n\"\\"));
    text.remove_prefix(name.size());
    for (skipBlanks(text); !text.empty(); skipBlanks(text)) {
        if (text.size() > 1 && text[0] == '\\' && text[1] != '\\') {
            const char sign = text[1];
            text.remove_prefix(2);
            switches.push_back({sign, takesValue(*this, sign) ? takeWord(text) : std::string()});
        } else if (std::string word = takeWord(text); argument.empty()) {
            argument = std::move(word);
        }
    }
}

bool FieldInstruction::is(std::string_view fieldName) const { return equalIgnoringCase(name, fieldName); }

bool FieldInstruction::has(char sign) const { return std::ranges::count(switches, sign, &Switch::sign) > 0; }

std::string FieldInstruction::valueOf(char sign) const {
    const auto found = std::ranges::find(switches, sign, &Switch::sign);
    return found == switches.end() ? std::string() : found->value;
}

std::optional<HyperlinkInstruction> FieldInstruction::link() const {
    if (is("HYPERLINK")) return HyperlinkInstruction{argument, valueOf('l'), valueOf('o'), valueOf('t')};
    if ((is("REF") || is("PAGEREF")) && has('h')) return HyperlinkInstruction{.anchor = argument};
    return std::nullopt;
}

}  // namespace folioport::document
