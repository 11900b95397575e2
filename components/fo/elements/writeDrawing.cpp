#include "components/fo/elements/writeDrawing.h"

#include "components/fo/elements/Placement.h"
#include "components/fo/shapes/writeShape.h"

namespace folioport::fo {
namespace {

using document::RtfShape;
using document::RtfShapeGroup;
using document::ShapePlace;

void writeShapes(Writing& writing, const RtfShape& shape, const ShapePlace& place) {
    if (!shape.Hidden.isOn()) writeShape(writing, shape, place);
}

/// Groups leave no trace: each member gets its place in the whole drawing.
void writeShapes(Writing& writing, const RtfShapeGroup& group, const ShapePlace& place) {
    if (group.Hidden.isOn()) return;
    for (const document::ShapeItem& item : group.Members)
        std::visit([&](const auto& member) { writeShapes(writing, *member, place.ofMember(group, *member)); }, item);
}

/// A turned drawing takes the room of the upright box around it.
std::string effectExtentText(const RtfShape& shape, const ShapePlace& place) {
    if (place.rotation != 0) {
        const graphics::Box turned =
            graphics::Matrix::rotation(place.rotation * graphics::radiansPerDegree).around(place.box);
        const double across = (turned.width - place.box.width) / 2 * twipsInPoint;
        const double down = (turned.height - place.box.height) / 2 * twipsInPoint;
        return sidesText(down, across, down, across);
    }
    const auto twips = [](document::Number length) { return static_cast<double>(length.value_or(0)); };
    return sidesText(twips(shape.EffectTop), twips(shape.EffectRight), twips(shape.EffectBottom),
                     twips(shape.EffectLeft));
}

void writeContent(Writing& writing, const auto& shape, const ShapePlace& place) {
    writing.tag("x:drawing")
        .points("width", place.box.width)
        .points("height", place.box.height)
        .text("effect-extent", effectExtentText(shape, place))
        .beginContent();
    writeShapes(writing, shape, place);
    writing.xml += "</x:drawing>";
}

void writeAtItsPlace(Writing& writing, const auto& shape) {
    if (shape.Hidden.isOn()) return;
    const bool floats = !shape.InLine.isOn();
    if (floats) beginFloat(writing.xml, placementOf(shape));
    writeContent(writing, shape, ShapePlace::ofWhole(shape));
    if (floats) endFloat(writing.xml);
}

}  // namespace

void writeDrawing(Writing& writing, const RtfShape& shape) { writeAtItsPlace(writing, shape); }
void writeDrawing(Writing& writing, const RtfShapeGroup& group) { writeAtItsPlace(writing, group); }

void writeDrawing(Writing& writing, const document::RtfOle& object) {
    if (object.Result) writeDrawing(writing, *object.Result);
}

void writeBullet(Writing& writing, const RtfShape& picture, const CharFormat& mark) {
    constexpr std::int64_t usualHalfPoints = 20;
    constexpr double shareOfSize = 0.8;  // about as high as the capitals
    ShapePlace place = ShapePlace::ofWhole(picture);
    const double height = mark->FontSize.value_or(usualHalfPoints) / 2.0 * shareOfSize;
    place.box = {0, 0, place.box.isEmpty() ? height : place.box.width * height / place.box.height, height};
    writeContent(writing, picture, place);
}

}  // namespace folioport::fo
