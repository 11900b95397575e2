#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "document/model/cells/RtfTableProperty.h"
#include "document/model/properties/RtfBorder.h"
#include "document/model/properties/RtfShading.h"
#include "document/model/tables/RtfColorTable.h"

// Lengths, colours and lines as both CSS and XSL-FO spell them.

namespace folioport::document {

inline constexpr double twipsInPoint = 20;

/// With at most four decimals: "1.15".
std::string decimal(double number);
/// "5.4pt".
std::string pointsText(double points);
inline std::string twipsText(double twips) { return pointsText(twips / twipsInPoint); }
/// Four lengths in twips as one value, in the order of `padding`.
std::string sidesText(double top, double right, double bottom, double left);
/// The width of a table or cell, as a length or a percentage; empty when it has none.
std::string widthText(Number width, Number unit);
/// The margins of a cell, or else those of its table.
std::string paddingOf(const RtfCellProperty& cell, const RtfTableProperty& table);

/// "#ff0080".
std::string colorText(const RtfColor& color);
/// `automatic` where the table has no such colour.
std::string colorText(const RtfColorTable& colors, Number reference, std::string_view automatic);
/// The one colour that a pattern on its ground looks like; none, or "transparent", without both.
std::optional<RtfColor> shadingColor(const RtfColorTable& colors, const RtfShading& shading);
std::string shadingText(const RtfColorTable& colors, const RtfShading& shading);

/// A border's width is that of its main stroke; all its strokes and gaps take `factor` × width + `extra` twips.
struct BorderLook {
    std::string_view style;
    bool isStandard = false;  // CSS knows the style
    int factor = 1;
    int extra = 0;
};

BorderLook lookOf(const RtfBorder& border);
/// A border's whole width and its colour round a style: "0.5pt solid #000000".
std::string strokeText(const RtfColorTable& colors, const RtfBorder& border, std::string_view style);

}  // namespace folioport::document
