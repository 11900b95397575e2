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

    /// The code has no text of its own: that of several glyphs stands at another one.
    bool isSilent(std::uint32_t code) const { return map_.isEmptyAt(code); }
    /// A tab or a line end. Some programs name the glyph of the blank after what it first stood for.
    bool isWhiteSpace(std::uint32_t code) const;
    /// Nothing but a map of CIDs that equal their codes: these are characters where the font itself knows none.
    bool hasUnicodeCodes() const { return hasUnicodeCodes_; }

private:
    bool isIdentity_;
    bool hasUnicodeCodes_ = false;
    CodeToUnicodeMap map_;
};

}  // namespace folioport::pdfreader
