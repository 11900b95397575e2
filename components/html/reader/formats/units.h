#pragma once

#include <algorithm>
#include <cmath>

#include "components/html/css/ComputedStyle.h"
#include "document/model/properties/valueTexts.h"

namespace folioport::html {

/// What a list's items need at least before their text, in twips.
inline constexpr int roomForSign = 360;

/// The characters from here on are those of East Asia: square, and a line may end behind each.
inline constexpr char32_t firstSquareCharacter = 0x2E80;

inline int toTwips(double points) { return static_cast<int>(std::lround(points * document::twipsInPoint)); }

/// `whole` twips are 100 %.
inline int toTwips(const Length& length, int whole) { return toTwips(length.resolve(whole / document::twipsInPoint)); }

inline int borderWidth(const ComputedStyle& style, Side side) {
    return style.border[side].isVisible() ? toTwips(style.border[side].width) : 0;
}

/// No wider than "max-width" says.
inline double boundedWidth(double width, const ComputedStyle& style, int whole) {
    const int widest = toTwips(style.maxWidth, whole);
    return widest > 0 ? std::min<double>(width, widest) : width;
}

}  // namespace folioport::html
