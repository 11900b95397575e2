/*
 * Finds the name and the encoding in the clear text of a Type 1 program, and writes the program
 * with another encoding. ClearText cuts the text into tokens and holds the next one ready.
 * header() scans once and keeps the result, while writeWithEncoding scans anew, because it needs
 * to know where the tokens stand in the bytes.
 */
#include "graphics/fonts/files/CFontFileType1.h"

#include <utility>

#include "graphics/fonts/files/cff/cffTables.h"
#include "graphics/fonts/postscript/postScriptText.h"
#include "platform/text/numbers.h"

namespace folioport::graphics {
namespace {

/// The tokens of a Type 1 program up to its enciphered part.
class ClearText {
public:
    explicit ClearText(std::string_view program) : rest_(program) {
        constexpr std::size_t segmentHeaderSize = 6;
        // A program in the segmented PFB form begins with a marker, a type and a length of four
        // bytes, which aren't PostScript.
        if (program.starts_with("\x80\x01")) rest_.remove_prefix(std::min(segmentHeaderSize, program.size()));
        // Fills next_, which would otherwise be empty and look like the end of the text.
        take();
    }

    bool hasEnded() const { return next_.empty() || next_ == "eexec"; }
    std::string_view next() const { return next_; }
    std::string_view take() { return std::exchange(next_, takePostScriptToken(rest_)); }
    /// Empty, and nothing is taken, unless a name with "/" follows.
    std::string_view takeLiteralName() { return next_.starts_with('/') ? take().substr(1) : ""; }
    /// False when the text ends before it.
    bool skipTo(std::string_view token) {
        while (!hasEnded() && next_ != token) take();
        return !hasEnded();
    }

private:
    std::string_view rest_;
    std::string_view next_;
};

std::optional<std::int32_t> type1CodeOf(std::string_view token) {
    // Codes may be written in octal: "8#101" is 65.
    return token.starts_with("8#") ? leadingNumberIfAny(token.substr(2), 8) : parseNumber<std::int32_t>(token);
}

/// Reads what follows "/Encoding".
std::optional<EncodingNames> readType1Encoding(ClearText& text) {
    if (text.next() == "StandardEncoding") return standardEncodingNames();
    // An encoding of the font's own starts with the size of its array. After anything else nothing
    // is returned, and scanHeader goes on to look for a later "/Encoding".
    if (!type1CodeOf(text.next())) return std::nullopt;
    EncodingNames names;
    while (!text.hasEnded() && text.next() != "def") {
        // "dup 65 /A put" gives code 65 the name A. A code out of range is passed over, and the
        // search goes on for the next "dup".
        if (text.take() != "dup") continue;
        const auto code = type1CodeOf(text.next());
        if (!code || *code < 0 || *code >= std::ssize(names)) continue;
        text.take();
        if (const std::string_view name = text.takeLiteralName(); !name.empty()) names[*code] = name;
    }
    return names;
}

}  // namespace

std::unique_ptr<CFontFileType1> CFontFileType1::fromBuffer(std::string_view bytes) {
    return std::make_unique<CFontFileType1>(bytes);
}

std::unique_ptr<CFontFileType1> CFontFileType1::loadFile(const std::filesystem::path& file) {
    const auto bytes = loadWholeFile(file);
    return bytes ? std::make_unique<CFontFileType1>(*bytes, bytes) : nullptr;
}

const CFontFileType1::Header& CFontFileType1::header() const {
    if (!header_) header_ = scanHeader();
    return *header_;
}

CFontFileType1::Header CFontFileType1::scanHeader() const {
    Header header;
    // Stops once both are found, and the first of each counts.
    for (ClearText text(bytes()); !text.hasEnded() && (header.name.empty() || !header.encoding);) {
        const std::string_view key = text.take();
        if (key == "/FontName" && header.name.empty()) header.name = text.takeLiteralName();
        if (key == "/Encoding" && !header.encoding) header.encoding = readType1Encoding(text);
    }
    return header;
}

std::string CFontFileType1::writeWithEncoding(const EncodingNames& names) const {
    std::string program, definition = encodingDefinition(names);
    const char* uncopied = bytes().data();
    for (ClearText text(bytes()); text.skipTo("/Encoding");) {
        const char* const start = text.take().data();
        if (!text.skipTo("def")) break;
        // Everything from "/Encoding" up to and including its "def" gives way to the new
        // definition. The exchange leaves that empty, so a second encoding is cut out without a
        // replacement.
        program.append(uncopied, start).append(std::exchange(definition, {}));
        uncopied = text.next().data() + text.next().size();
    }
    // Copies the rest, with the enciphered part, byte for byte; after a missing "def" this starts
    // before the unfinished encoding.
    return program.append(uncopied, bytes().data() + bytes().size());
}

}  // namespace folioport::graphics
