#include "components/rtf/reader/destinations/symbolField.h"

#include "components/rtf/modelNames.h"
#include "document/model/fields/FieldInstruction.h"
#include "document/model/textFunctions.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

Number codeFrom(std::string_view text) {
    const bool isHexadecimal = text.starts_with("0x") || text.starts_with("0X");
    return isHexadecimal ? StringToInt(text.substr(2), 16) : StringToInt(text);
}

}  // namespace

std::optional<SymbolField> parseSymbolField(std::string_view instruction) {
    const FieldInstruction field(instruction);
    const Number code = codeFrom(field.argument);
    const std::string font = field.valueOf('f');
    if (!field.is("SYMBOL") || !(code > 0) || font.empty()) return std::nullopt;
    return SymbolField{static_cast<std::uint32_t>(*code), field.has('u'), font};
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
