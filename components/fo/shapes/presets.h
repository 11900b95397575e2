#pragma once

#include <span>
#include <string_view>

#include "components/fo/shapes/Sketch.h"

namespace folioport::fo {

/// A preset of DrawingML: its name, and what draws it.
struct NamedPreset {
    std::string_view name;
    Sketch::Preset draw;
};

/// Polygons, stars and round forms.
std::span<const NamedPreset> basicPresets();
std::span<const NamedPreset> flowChartPresets();
std::span<const NamedPreset> arrowPresets();
/// Lines, connectors and brackets.
std::span<const NamedPreset> linePresets();
std::span<const NamedPreset> calloutPresets();
/// Banners, scrolls and explosions.
std::span<const NamedPreset> bannerPresets();
/// Mathematical signs, small pictures, and the buttons of presentations.
std::span<const NamedPreset> signPresets();

/// What several of them have.
void drawRectangle(Sketch& box);
void drawRoundRectangle(Sketch& box);
void drawEllipse(Sketch& box);
void drawDiamond(Sketch& box);
void drawTriangle(Sketch& box);
void drawCylinder(Sketch& box, double lid);
void drawCloud(Sketch& box);
/// How far the middle of a round corner lies from the sides, as a share of its radius.
inline constexpr double cornerDepth = 0.29289;
/// The way from one angle to another, in degrees.
inline double clockwise(double from, double to) { return std::remainder(to - from - 180, 360) + 180; }

template <Sketch::Preset preset>
void mirrored(Sketch& box) {
    box.mirrored(preset);
}
template <Sketch::Preset preset>
void upsideDown(Sketch& box) {
    box.upsideDown(preset);
}
template <Sketch::Preset preset>
void transposed(Sketch& box) {
    box.transposed(preset);
}

}  // namespace folioport::fo
