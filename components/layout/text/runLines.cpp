#include "components/layout/text/runLines.h"

#include <algorithm>

namespace folioport::layout {
namespace {

Length lineThickness(const RunPiece& piece, const graphics::FontMetrics& metrics) {
    return std::llround(std::clamp(metrics.underlineThickness, 0.04, 0.1) * piece.size);
}

void addRunLine(const RunPiece& piece, Length top, const Border& line, Boxes& boxes) {
    boxes.push_back({{piece.x, piece.baseLine + top, piece.width, line.width}, Rule{line}});
}

}  // namespace

void addUnderline(const RunPiece& piece, const TextStyle& style, const graphics::FontMetrics& metrics, Boxes& boxes) {
    if (style.underline == LineKind::none || piece.width <= 0) return;
    const Length thin = lineThickness(piece, metrics), stroke = style.thickUnderline ? 2 * thin : thin;
    const bool isWide = style.underline == LineKind::twofold || style.underline == LineKind::wave ||
                        style.underline == LineKind::doubleWave;
    const Length top = std::llround(std::clamp(metrics.underlinePosition, 0.08, 0.2) * piece.size) - thin / 2;
    addRunLine(
        piece, top,
        {style.underline, isWide ? stroke + 3 * thin / 2 : stroke, 0, style.underlineColor.value_or(piece.color)},
        boxes);
}

void addStrike(const RunPiece& piece, const TextStyle& style, const graphics::FontMetrics& metrics, Boxes& boxes) {
    constexpr double strikeHeight = 0.26;  // in em
    if (style.strike == TextStyle::Strike::none || piece.width <= 0) return;
    const bool twofold = style.strike == TextStyle::Strike::twofold;
    const Length width = lineThickness(piece, metrics) * (twofold ? 5 : 2) / 2;
    addRunLine(piece, -std::llround(strikeHeight * piece.size) - width / 2,
               {twofold ? LineKind::twofold : LineKind::single, width, 0, piece.color}, boxes);
}

Color colorOf(const TextStyle& style, std::optional<Color> ground) {
    constexpr Color black = 0, white = 0xFFFFFF;
    constexpr double darkest = 76;
    const Color under = style.shading.value_or(ground.value_or(white));
    const double brightness = 0.299 * (under & 0xFF) + 0.587 * (under >> 8 & 0xFF) + 0.114 * (under >> 16 & 0xFF);
    return style.color.value_or(brightness < darkest ? white : black);
}

}  // namespace folioport::layout
