#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "graphics/drawing/Clip.h"
#include "graphics/metafiles/device/Mapping.h"

namespace folioport::graphics::metafiles {

inline constexpr std::int32_t blackColor = 0x000000;
inline constexpr std::int32_t grayColor = 0x808080;
inline constexpr std::int32_t whiteColor = 0xFFFFFF;

struct LogicalPen {
    enum Line : std::uint32_t { solid, dash, dot, dashDot, dashDotDot, none, insideFrame, ownDashes, alternate };

    std::uint32_t style = solid;  // a Line in the lowest four bits, the cap in bits 8 to 11, the join in 12 to 15
    double width = 0;             // 0 makes a cosmetic pen: one pixel wide at every scale
    std::int32_t color = blackColor;
    std::vector<double> dashes;  // of `ownDashes`; pixels for a cosmetic pen

    Line line() const { return static_cast<Line>(style & 0xF); }
    bool isCosmetic() const { return width == 0; }
};

/// Hatches and patterns are solid too.
struct LogicalBrush {
    enum Style : std::uint32_t { solid, hollow };

    std::optional<std::int32_t> color = whiteColor;

    static LogicalBrush of(std::uint32_t style, std::int32_t color) {
        return {style == hollow ? std::nullopt : std::optional(color)};
    }
};

struct LogicalFont {
    std::string name = "Arial";
    double height = 0;  // of the cell; when negative, of the em; 0 for a usual size
    double angle = 0;   // of the base line: degrees, counterclockwise
    bool bold = false;
    bool italic = false;
    bool underline = false;
    bool strikeout = false;
    std::uint8_t characterSet = 0;
};

/// Rectangles that do not overlap.
using Region = Path;

/// What records create and later select by its number. Palettes only take a place.
using GraphicsObject = std::variant<std::monostate, LogicalPen, LogicalBrush, LogicalFont, Region>;

/// What a device context saves and restores.
struct DeviceState {
    Mapping mapping;
    std::shared_ptr<const Clip> clip;  // in pixels
    Point position;
    LogicalPen pen;
    LogicalBrush brush;
    LogicalFont font;
    FillRule fillRule = FillRule::evenOdd;
    double miterLimit = 10;
    bool clockwiseArcs = false;
    std::int32_t textColor = blackColor;
    std::int32_t backgroundColor = whiteColor;
    bool opaqueBackground = true;
    std::uint32_t textAlignment = 0;

    void setFillMode(std::uint32_t mode) {
        constexpr std::uint32_t winding = 2;
        fillRule = mode == winding ? FillRule::nonZero : FillRule::evenOdd;
    }
    void setBackgroundMode(std::uint32_t mode) {
        constexpr std::uint32_t opaque = 2;
        opaqueBackground = mode == opaque;
    }
};

}  // namespace folioport::graphics::metafiles
