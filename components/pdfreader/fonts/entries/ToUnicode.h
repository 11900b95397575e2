#pragma once

#include <string>

#include "components/pdfreader/cmaps/CodeToUnicodeMap.h"

namespace folioport::pdfreader {

class PdfObject;

/// Whether it is text at all: not empty, and no control character first.
bool isRealText(std::u32string_view text);

/// The "ToUnicode" entry of a font.
class ToUnicode {
public:
    ToUnicode(const PdfObject& entry, const EngineSettings& settings);

    /// Empty for a code that has no real text here.
    std::u32string lookup(std::uint32_t code) const;

private:
    bool isIdentity_;
    CodeToUnicodeMap map_;
};

}  // namespace folioport::pdfreader
