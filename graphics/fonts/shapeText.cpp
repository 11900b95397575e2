#include "graphics/fonts/shapeText.h"

#include <limits>

#include "graphics/fonts/faces/Shaper.h"
#include "graphics/fonts/shaping/chooseFaces.h"
#include "graphics/fonts/shaping/directions.h"
#include "graphics/fonts/shaping/fitToMissingFamily.h"
#include "graphics/fonts/shaping/shapePiece.h"

namespace folioport::graphics {
namespace {

// Even as one cluster, a piece must not have more bytes than a glyph can carry.
constexpr std::size_t longestPiece = std::numeric_limits<decltype(Glyph::textLength)>::max() / 4;

std::vector<Piece> joinClusters(std::span<const Piece> clusters) {
    std::vector<Piece> pieces;
    for (const Piece& cluster : clusters) {
        Piece* last = pieces.empty() ? nullptr : &pieces.back();
        if (last && *last->chosen.file == *cluster.chosen.file && last->script == cluster.script &&
            last->level == cluster.level && cluster.end - last->start <= longestPiece) {
            last->end = cluster.end;
            last->needsShaper |= cluster.needsShaper;
        } else {
            pieces.push_back(cluster);
        }
    }
    return pieces;
}

void lineUp(std::span<ShapedRun> runs, std::span<const std::size_t> order) {
    double left = 0;
    for (const std::size_t i : order) {
        runs[i].left = left;
        for (Glyph& glyph : runs[i].glyphs) glyph.x += left;
        left += runs[i].width;
    }
}

std::vector<ShapedRun> shapeAnyText(const Font& font, double em, ShapingText text, Direction direction,
                                    const ShapingOptions& options) {
    std::vector<Piece> clusters = textShaper().FindClusters(text);
    assignLevels(clusters, text, direction);
    chooseFaces(clusters, text, font, options.ideographs);
    const std::vector<Piece> pieces = joinClusters(clusters);

    std::vector<ShapedRun> runs;
    runs.reserve(pieces.size());
    for (const Piece& piece : pieces) runs.push_back(shapePiece(piece, text, em, options));
    lineUp(runs, visualOrder(pieces));
    return runs;
}

}  // namespace

std::vector<ShapedRun> shapeText(const Font& font, double size, std::string_view text, Direction direction,
                                 const ShapingOptions& options) {
    std::vector<ShapedRun> runs;
    if (text.empty() || !font.file) return runs;
    const double em = size * millimetresPerPoint;
    const bool mayBePlain =
        direction == Direction::leftToRight && !options.kerning && !options.ligatures && !font.symbols;
    if (auto run = mayBePlain ? shapePlainText(font, text, em) : std::nullopt) {
        runs.push_back(std::move(*run));
    } else {
        runs = shapeAnyText(font, em, ShapingText(font, text), direction, options);
    }
    if (options.ownWidths && font.missing && !font.symbols) fitToMissingFamily(font, em, runs);
    return runs;
}

double widthOf(std::span<const ShapedRun> runs) {
    double width = 0;
    for (const ShapedRun& run : runs) width += run.width;
    return width;
}

}  // namespace folioport::graphics
