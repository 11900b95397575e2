#pragma once

#include <optional>
#include <span>
#include <vector>

#include "graphics/fonts/files/CFontFileBase.h"
#include "graphics/fonts/files/EncodingNames.h"
#include "graphics/fonts/files/cff/CffIndex.h"
#include "graphics/fonts/files/cff/cffDictionaries.h"

namespace folioport::graphics {

/// A font program in the Compact Font Format, read in place. Any thread may ask it.
class CFontFileType1C : public CFontFileBase {
public:
    /// Both answer null for a file of another kind or a damaged one. The bytes of a buffer must outlive the object, and
    /// all names point into them or into static tables. One stray byte before the font is skipped, also in `bytes()`.
    static std::unique_ptr<CFontFileType1C> fromBuffer(std::string_view bytes);
    static std::unique_ptr<CFontFileType1C> loadFile(const std::filesystem::path& file);

    std::string_view postScriptName() const { return name_; }
    /// Null for a CID-keyed or a synthetic font.
    const EncodingNames* encodingNames() const { return encoding_ ? &*encoding_ : nullptr; }

    bool isCidKeyed() const { return top_.firstOperator == CffTopDict::cidKeyed; }
    /// The glyph of each CID up to the highest; empty unless the font is CID-keyed.
    std::vector<std::uint16_t> cidToGidMap() const;

    int glyphCount() const { return charStrings_.count(); }
    /// For each glyph the number of its name, or its CID.
    std::span<const std::uint16_t> charset() const { return charset_; }
    /// Nothing for a number that the font has no string for.
    std::optional<std::string_view> sidString(int sid) const;

    const CffTopDict& topDictionary() const { return top_; }
    /// There is at least one.
    std::span<const CffPrivateDict> privateDictionaries() const { return privates_; }
    /// Which of them belongs to the glyph.
    int dictionaryOf(int glyph) const { return glyph < std::ssize(dictionaryOfGlyph_) ? dictionaryOfGlyph_[glyph] : 0; }
    const CffIndex& charStrings() const { return charStrings_; }
    const CffIndex& globalSubroutines() const { return globalSubroutines_; }

    /// The font as a PostScript program, without the glyphs that can't be read. A Type 1 font keeps its own name and
    /// encoding unless it is given others; `hex` writes its enciphered part as digits.
    std::string writeType1(std::optional<std::string_view> fontName, const EncodingNames* names, bool hex) const;
    std::string writeCidType0(std::string_view fontName) const;
    /// A Type 1 font for each 256 CIDs, and a Type 0 font over them.
    std::string writeComposite(std::string_view fontName) const;

private:
    using CFontFileBase::CFontFileBase;

    static std::unique_ptr<CFontFileType1C> open(std::string_view bytes, std::shared_ptr<const void> owner);
    bool parseFont();
    bool readLeadingIndexes();
    bool readPrivateDictionaries();
    bool readFontDictSelect();
    bool readCharsetTable();
    bool readEncoding();

    std::string_view name_;
    CffTopDict top_;
    CffIndex strings_;
    CffIndex globalSubroutines_;
    CffIndex charStrings_;
    std::vector<CffPrivateDict> privates_;
    std::vector<std::uint8_t> dictionaryOfGlyph_;
    std::vector<std::uint16_t> charset_;
    std::optional<EncodingNames> encoding_;
};

}  // namespace folioport::graphics
