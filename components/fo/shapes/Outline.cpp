#include "components/fo/shapes/Outline.h"

#include "components/fo/shapes/presets.h"
#include "document/model/FieldTable.h"
#include "document/model/drawings/presetHandles.h"
#include "document/model/drawings/presetNames.h"

namespace folioport::fo {
namespace {

using document::RtfShape;

Sketch::Preset findPreset(std::string_view name) {
    for (const auto presets : {basicPresets(), flowChartPresets(), arrowPresets(), linePresets(), calloutPresets(),
                               bannerPresets(), signPresets()})
        if (const auto found = std::ranges::find(presets, name, &NamedPreset::name); found != presets.end())
            return found->draw;
    return drawRectangle;
}

Outline presetOutlineOf(const RtfShape& shape, double width, double height) {
    const bool isNamed = !shape.Preset.empty();
    const std::string_view name = isNamed ? shape.Preset : document::nameOf(document::presetNames, shape.ShapeType);
    const Sketch::Handles handles = isNamed ? shape.Handles : document::presetHandlesOf(shape, width, height);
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
