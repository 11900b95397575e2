#pragma once

#include <array>
#include <map>
#include <optional>
#include <span>
#include <vector>

#include "components/pdfwriter/fonts/CodeList.h"
#include "components/pdfwriter/fonts/RunFonts.h"
#include "components/pdfwriter/fonts/TrueTypeFontDef.h"
#include "components/pdfwriter/fonts/subsetFace.h"
#include "graphics/fonts/files/withComposites.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::pdfwriter {

/// One face of drawn text, and the Type0 font that shows it. When its 65,535 codes are used up, a further one follows.
class RunFace {
public:
    /// Throws Failure for a program that can't be embedded.
    RunFace(const std::shared_ptr<const FontFile>& file, CPdfXref& objects);

    std::uint16_t glyphOf(char32_t character) const { return definition_->GlyphForUnicode(character); }

    /// A glyph that the face doesn't have becomes glyph 0. A stretched one is added to the face where that can be done:
    /// in the stand-in for a missing font each letter has its own stretch, and would need its own text matrix.
    CodedGlyph encode(std::uint32_t glyph, float stretch, std::string_view text) {
        if (glyph >= glyphCount_) glyph = 0;
        if (text.size() != 1) return findOrAddCode(numberOf(glyph, stretch), text);
        Recent& recent = recentByByte_[static_cast<std::uint8_t>(text.front())];
        if (recent.glyph != glyph || recent.stretch != stretch) {
            recent = {glyph, stretch, findOrAddCode(numberOf(glyph, stretch), text)};
        }
        return recent.coded;
    }

    /// One code for all glyphs of a cluster, so that viewers copy and find just its text. `em` is the size, in the unit
    /// of the glyphs' places. Nothing where the face takes no further glyphs, or the cluster is unusually large.
    std::optional<CodedGlyph> encodeCluster(std::span<const Glyph> cluster, double em, std::string_view text);

    void write(FileWriter& file) const;

private:
    struct Font {
        Reference reference;
        CodeList codes{2};
        std::vector<std::int32_t> widths{0};  // by code
    };

    /// The glyph that last stood for a text of one byte.
    struct Recent {
        std::uint32_t glyph = UINT32_MAX;
        float stretch = 1;
        CodedGlyph coded;
    };

    /// The added glyphs have the numbers behind the face's own.
    bool isAdded(std::uint16_t glyph) const { return glyph >= glyphCount_; }
    std::uint16_t numberOf(std::uint16_t glyph, float stretch);
    std::optional<std::uint16_t> findOrAddGlyph(const graphics::CompositeGlyph& composite);
    int advanceOf(const graphics::CompositeGlyph::Part& part) const;
    std::int32_t widthOf(std::uint16_t glyph) const;
    FaceSubset subsetOf(std::span<const std::uint16_t> glyphs) const;

    CodedGlyph findOrAddCode(std::uint16_t glyph, std::string_view text) {
        for (const Font& font : fonts_) {
            if (const auto code = font.codes.find(text, glyph))
                return {font.reference, *code, static_cast<double>(font.widths[*code]), isAdded(glyph)};
        }
        return addCode(glyph, text);
    }
    CodedGlyph addCode(std::uint16_t glyph, std::string_view text);
    void write(FileWriter& file, const Font& font) const;

    CPdfXref& objects_;
    std::unique_ptr<TrueTypeFontDef> definition_;
    std::uint32_t glyphCount_;
    bool takesGlyphs_;
    std::vector<graphics::CompositeGlyph> added_;
    std::map<graphics::CompositeGlyph, std::uint16_t> numbersOfAdded_;
    std::vector<Font> fonts_;
    std::array<Recent, 256> recentByByte_;
};

}  // namespace folioport::pdfwriter
