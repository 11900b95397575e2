#include "components/rtf/reader/destinations/symbolField.h"

#include <algorithm>

#include "components/rtf/modelNames.h"
#include "document/model/textFunctions.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

// Takes the next word off an instruction; quotes hold blanks together.
std::string_view takeArgument(std::string_view& instruction) {
    instruction = trim(instruction);
    const bool quoted = instruction.starts_with('"');
    if (quoted) instruction.remove_prefix(1);
    const std::size_t end = std::min(instruction.find(quoted ? '"' : ' '), instruction.size());
    const std::string_view argument = instruction.substr(0, end);
    instruction.remove_prefix(std::min(end + 1, instruction.size()));
    return argument;
}

Number codeFrom(std::string_view text) {
    const bool isHexadecimal = text.starts_with("0x") || text.starts_with("0X");
    return isHexadecimal ? StringToInt(text.substr(2), 16) : StringToInt(text);
}

}  // namespace

std::optional<SymbolField> parseSymbolField(std::string_view instruction) {
    if (takeArgument(instruction) != "SYMBOL") return std::nullopt;
    SymbolField symbol;
    Number code;
    while (!trim(instruction).empty()) {
        const std::string_view argument = takeArgument(instruction);
        if (argument == "\\f") {
            symbol.font = takeArgument(instruction);
        } else if (argument == "\\s") {
            takeArgument(instruction);
        } else if (argument == "\\u") {
            symbol.isUnicode = true;
        } else if (!argument.starts_with('\\') && !code.has_value()) {
            code = codeFrom(argument);
        }
    }
    if (!(code > 0) || symbol.font.empty()) return std::nullopt;
    symbol.code = static_cast<std::uint32_t>(*code);
    return symbol;
}

std::string symbolText(const SymbolField& symbol, const CodePage& page) {
    std::string text;
    if (symbol.isUnicode) {
        appendUtf8(text, symbol.code);
    } else {
        const char byte = static_cast<char>(symbol.code);
        page.decodeLast({&byte, 1}, text);
    }
    return text;
}

}  // namespace folioport::rtf
