#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/text/CodePage.h"

namespace folioport::rtf {

/// The instruction `SYMBOL 183 \f "Symbol"`.
struct SymbolField {
    std::uint32_t code = 0;
    bool isUnicode = false;  // `\u`: the code is no byte of the font's character set
    std::string font;
};

/// Nothing for another instruction, and for one without a code or a font.
std::optional<SymbolField> parseSymbolField(std::string_view instruction);

std::string symbolText(const SymbolField& symbol, const CodePage& page);

}  // namespace folioport::rtf
