/*
 * Offers shaping, clusters, base letters and font subsets behind one interface; the class has no
 * fields of its own, and the state kept between calls is in the Face from OpenFace.
 */
#pragma once

#include "interfaces/IKwTextShaper.h"

namespace folioport {

class CKwTextShaper : public virtual IKwTextShaper {
public:
    std::unique_ptr<Face> OpenFace(std::string_view program, std::int32_t faceIndex) const override;
    std::vector<graphics::Piece> FindClusters(const graphics::ShapingText& text) const override;
    char32_t BaseLetterOf(char32_t character) const override;
    std::optional<FontSubset> SubsetFont(const graphics::CFontFileTrueType& file, std::span<const std::uint16_t> glyphs,
                                         bool keepsHints, bool showsGlyph0) const override;
};

}  // namespace folioport
