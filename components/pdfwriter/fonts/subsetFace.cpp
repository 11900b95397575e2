#include "components/pdfwriter/fonts/subsetFace.h"

#include <algorithm>

#include "components/pdfwriter/fonts/TrueTypeFontDef.h"
#include "graphics/fonts/faces/Shaper.h"
#include "graphics/fonts/files/CFontFileType1C.h"

namespace folioport::pdfwriter {
namespace {

/// A whole font file, and the new numbers of the glyphs.
std::optional<FaceSubset> runSubsetter(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs) {
    // TrueType's hints weigh more than its outlines, those of ideographs a fifth, and viewers do without them.
    const bool isLatinCff = face.file().isOpenTypeCff() && !face.face().isCidKeyed();
    const bool keepsHints = isLatinCff || face.face().needsHints();
    const bool showsGlyph0 = std::ranges::count(glyphs.subspan(1), 0) > 0;
    auto subset = graphics::textShaper().SubsetFont(face.file(), glyphs, keepsHints, showsGlyph0);
    if (!subset) return std::nullopt;
    return FaceSubset{std::move(subset->program), std::move(subset->glyphs)};
}

/// Leaves of a file with CFF outlines only their table, and names the glyphs by CID. False when the file isn't sound.
bool prepareForEmbedding(FaceSubset& subset) {
    const auto file = graphics::CFontFileTrueType::fromBuffer(subset.program);
    if (!file) return false;
    if (!file->isOpenTypeCff()) return FaceInspector::open(subset.program).has_value();
    const auto outlines = file->cffOutlines();
    if (!outlines || std::ranges::max(subset.glyphs) >= outlines->glyphCount()) return false;
    if (outlines->isCidKeyed()) {
        for (std::uint16_t& glyph : subset.glyphs) glyph = outlines->charset()[glyph];
    }
    subset.program = std::string(file->tableBytes("CFF "));
    return true;
}

FaceSubset wholeFace(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs) {
    const graphics::CFontFileTrueType& file = face.file();
    FaceSubset whole{file.isOpenTypeCff() ? std::string(file.tableBytes("CFF ")) : file.writeSubset(), {}, true};
    for (const std::uint16_t glyph : glyphs) whole.glyphs.push_back(face.face().cidOf(glyph));
    return whole;
}

}  // namespace

FaceSubset subsetFace(const TrueTypeFontDef& face, std::span<const std::uint16_t> glyphs) {
    std::optional<FaceSubset> subset = runSubsetter(face, glyphs);
    return subset && prepareForEmbedding(*subset) ? std::move(*subset) : wholeFace(face, glyphs);
}

}  // namespace folioport::pdfwriter
