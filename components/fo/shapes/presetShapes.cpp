#include "components/fo/shapes/presetShapes.h"

#include "components/fo/shapes/presets/presets.h"
#include "document/model/FieldTable.h"
#include "document/model/drawings/presetNames.h"

namespace folioport::fo {
namespace {

using document::RtfShape;

Sketch::Preset findPreset(std::string_view name) {
    for (const auto presets : {basicPresets(), arrowPresets(), linePresets(), calloutPresets()})
        if (const auto found = std::ranges::find(presets, name, &NamedPreset::name); found != presets.end())
            return found->draw;
    return drawRectangle;
}

/// RTF and VML give handles as places in a square that is stretched to the box.
Sketch::Handles handlesOfType(std::string_view name, const RtfShape& shape, double width, double height) {
    constexpr double whole = 100'000;
    const double shorter = std::min(width, height), across = width / shorter, down = height / shorter;
    Sketch::Handles handles;
    const auto set = [&](const char* handle, document::Number place, double origin, double factor) {
        const double value = (static_cast<double>(place.value_or(0)) / document::figureSpace - origin) * factor * whole;
        if (place.has_value() && std::isfinite(value)) handles[handle] = value;
    };
    const auto setArrow = [&](double tip, double length) {
        set("adj1", shape.Adjust2Value, 0.5, -2);
        set("adj2", shape.AdjustValue, tip, tip == 0 ? length : -length);
    };
    if (name == "rightArrow" || name == "notchedRightArrow" || name == "stripedRightArrow") setArrow(1, across);
    if (name == "leftArrow" || name == "leftRightArrow") setArrow(0, across);
    if (name == "downArrow") setArrow(1, down);
    if (name == "upArrow") setArrow(0, down);
    if (name == "homePlate" || name == "chevron") set("adj", shape.AdjustValue, 1, -across);
    if (name == "parallelogram" || name == "hexagon") set("adj", shape.AdjustValue, 0, across);
    if (name == "can" || name.ends_with("Bracket")) set("adj", shape.AdjustValue, 0, down);
    if (name.starts_with("star")) set("adj", shape.AdjustValue, 0.5, -1);
    if (name.starts_with("wedge") || name == "cloudCallout") {
        set("adj1", shape.AdjustValue, 0.5, 1);
        set("adj2", shape.Adjust2Value, 0.5, 1);
    }
    if (name.find("Connector") != name.npos || name.ends_with("Brace")) {
        set("adj1", shape.AdjustValue, 0, name.ends_with("Brace") ? down : 1);
        set("adj2", shape.Adjust2Value, 0, 1);
        set("adj3", shape.Adjust3Value, 0, 1);
    }
    for (const std::string_view plain :
         {"roundRect", "triangle", "octagon", "plus", "plaque", "cube", "donut", "bracketPair", "bracePair"})
        if (name == plain) set("adj", shape.AdjustValue, 0, 1);
    return handles;
}

Outline presetOutlineOf(const RtfShape& shape, double width, double height) {
    const bool isNamed = !shape.Preset.empty();
    const std::string_view name = isNamed ? shape.Preset : document::nameOf(document::presetNames, shape.ShapeType);
    const Sketch::Handles handles = isNamed ? shape.Handles : handlesOfType(name, shape, width, height);
    Sketch sketch(width, height, handles);
    findPreset(name)(sketch);
    return sketch.take();
}

}  // namespace

Outline outlineOf(const RtfShape& shape, double width, double height) {
    const auto toBox = graphics::Matrix::scaling(width, height);
    Outline outline{shape.Geometry.Figures, {0, 0, width, height}};
    for (document::ShapeFigure& figure : outline.figures)
        for (graphics::Point& point : figure.Path.movablePoints()) point = toBox(point);
    if (outline.figures.empty()) outline = presetOutlineOf(shape, width, height);
    if (shape.Geometry.TextArea) outline.textArea = toBox.around(*shape.Geometry.TextArea);
    return outline;
}

}  // namespace folioport::fo
