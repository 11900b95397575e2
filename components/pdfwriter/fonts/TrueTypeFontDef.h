#pragma once

#include <memory>

#include "components/pdfwriter/fonts/CPdfFontDef.h"
#include "components/pdfwriter/fonts/FaceInspector.h"
#include "graphics/fonts/files/CFontFileTrueType.h"

namespace folioport::pdfwriter {

/// One face of a TrueType or OpenType file or collection, whose bytes it keeps. Its name is "Family,Style".
class TrueTypeFontDef : public CPdfFontDef {
public:
    /// Throws invalidCollectionIndex, trueTypeMissingTable or trueTypeInvalidFormat. A font without names is called
    /// `otherName`.
    static std::unique_ptr<TrueTypeFontDef> load(const std::shared_ptr<const FontFile>& file,
                                                 const std::string& otherName);

    const graphics::CFontFileTrueType& file() const { return *file_; }
    const FaceInspector& face() const { return face_; }

    /// Glyph 0 for a character that the font lacks.
    std::uint16_t GlyphForUnicode(char32_t character) const;
    /// In thousandths of the font's size, rounded.
    int GlyphWidth(std::uint16_t glyph) const { return (file_->advance(glyph) * 1000 + unitsPerEm_ / 2) / unitsPerEm_; }
    int UnicodeWidth(char32_t character) const override { return GlyphWidth(GlyphForUnicode(character)); }

    /// From now on its fonts hold its program, and the tag of six letters stands before their name.
    void ApplySubsetTag(std::string tag) { tag_ = std::move(tag); }
    const std::string& tag() const { return tag_; }
    bool isEmbedded() const { return !tag_.empty(); }

private:
    TrueTypeFontDef(std::string name, std::unique_ptr<graphics::CFontFileTrueType> file, FaceInspector face);

    void chooseCmaps();
    void readMetrics();
    void readFlags();
    int scaled(int units) const { return std::int64_t{units} * 1000 / unitsPerEm_; }
    int tableField(std::string_view tag, int position) const;
    int letterHeight(int fieldOfOs2, char32_t letter) const;

    std::unique_ptr<graphics::CFontFileTrueType> file_;
    FaceInspector face_;
    int unitsPerEm_;
    int unicodeCmap_ = -1;
    int symbolCmap_ = -1;
    int macRomanCmap_ = -1;
    std::string tag_;
};

}  // namespace folioport::pdfwriter
