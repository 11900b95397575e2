#include "components/fo/elements/writeDrawing.h"

#include "components/fo/elements/Placement.h"
#include "components/fo/elements/StoryWriter.h"
#include "components/fo/shapes/Outline.h"
#include "components/fo/shapes/arrowheads.h"
#include "components/fo/shapes/paintAttributes.h"
#include "document/model/drawings/ShapePlace.h"

namespace folioport::fo {
namespace {

using document::Number;
using document::RtfShape;
using document::RtfShapeGroup;
using document::ShapePlace;

std::string pathText(const graphics::Path& path) {
    std::string text;
    path.forEachStep([&](graphics::Path::Step step, std::span<const graphics::Point> points) {
        text.append(text.empty() ? "" : " ") += "MLCZ"[static_cast<int>(step)];
        for (const graphics::Point point : points) (text += ' ') += pointText(point);
    });
    return text;
}

std::string angleText(double degrees) { return degrees == 0 ? "" : decimal(std::remainder(degrees, 360)); }

std::string cropText(const RtfShape& shape) {
    std::string text;
    bool isCropped = false;
    for (const Number side : {shape.CropFromTop, shape.CropFromRight, shape.CropFromBottom, shape.CropFromLeft}) {
        text.append(text.empty() ? "" : " ") +=
            decimal(static_cast<double>(side.value_or(0)) / document::shapeFraction);
        isCropped |= side.isOn();
    }
    return isCropped ? text : "";
}

std::string_view textAnchorOf(const RtfShape& shape) {
    // The next three codes are the same with the text centred between the sides.
    constexpr std::string_view names[] = {"", "center", "bottom", "", "center", "bottom"};
    return shape.TextAnchor > 0 && shape.TextAnchor < std::size(names) ? names[*shape.TextAnchor] : "";
}

std::string_view textTurnOf(const RtfShape& shape) {
    if (shape.TextFlow == RtfShape::Upwards) return "anticlockwise";
    return shape.TextFlow == RtfShape::Downwards || shape.TextFlow == RtfShape::EastAsianDownwards ? "clockwise" : "";
}

/// Writes what an `x:shape` holds.
class ShapeWriter {
public:
    ShapeWriter(Writing& writing, const RtfShape& shape, const ShapePlace& place)
        : writing_(writing),
          shape_(shape),
          place_(place),
          box_{0, 0, place.box.width, place.box.height},
          outline_(outlineOf(shape, box_.width, box_.height)) {}

    void writeLayers() {
        if (!shape_.ArtText.empty()) return writeArtText();
        const bool hasArea = std::ranges::any_of(outline_.figures, &document::ShapeFigure::Filled);
        for (const document::ShapeFigure& figure : outline_.figures) {
            if (figure.Filled && shape_.Filled != 0) addFill(beginPath(figure.Path), shape_, box_).endElement();
            if (shape_.Picture && (figure.Filled || !hasArea)) writePicture(figure);
            if (figure.Stroked && shape_.Stroked != 0) writeLine(figure.Path);
        }
    }

    void writeText() {
        writing_.tag("x:text-box")
            .text("insets", insetsText())
            .text("anchor", textAnchorOf(shape_))
            .text("turn", textTurnOf(shape_))
            .text("rotation", angleText(static_cast<double>(shape_.TextRotation.value_or(0)) / document::shapeFraction))
            .flag("no-wrap", shape_.TextWrap == RtfShape::KeepsLines || box_.width == 0)
            .flag("fits-shape", shape_.FitToText.isOn() || box_.isEmpty())
            .flag("overflows", overflows())
            .text("color", shape_.TextColor.has_value() ? shapeColorText(shape_.TextColor, 0) : "")
            .beginContent();
        writeStory(writing_, shape_.Text);
        writing_.xml += "</x:text-box>";
    }

private:
    Attributes beginPath(const graphics::Path& path) { return writing_.tag("x:path").text("d", pathText(path)); }

    void writeLine(const graphics::Path& path) {
        const ArrowLine arrow = withArrowheads(path, shape_, lineWidthOf(shape_));
        addDashes(addStroke(beginPath(arrow.line), shape_), shape_).endElement();
        if (!arrow.solidHeads.isEmpty()) addLineColorAsFill(beginPath(arrow.solidHeads), shape_).endElement();
        if (!arrow.openHeads.isEmpty()) addStroke(beginPath(arrow.openHeads), shape_).endElement();
    }

    void writePicture(const document::ShapeFigure& figure) {
        const bool isWhole = !figure.Filled || figure.Path.asRectangle() == box_;
        writing_.tag("fo:external-graphic")
            .text("src", "url('" + shape_.Picture->File.path().string() + "')")
            .text("x:crop", cropText(shape_))
            .text("x:clip", isWhole ? "" : pathText(figure.Path))
            .text("x:opacity", opacityText(shape_.PictureOpacity))
            .endElement();
    }

    void writeArtText() {
        Attributes attributes = writing_.tag("x:art-text")
                                    .text("text", shape_.ArtText)
                                    .text("font-family", shape_.ArtFont)
                                    .text("font-weight", shape_.ArtBold.isOn() ? "bold" : "normal")
                                    .text("font-style", shape_.ArtItalic.isOn() ? "italic" : "normal");
        if (shape_.Filled != 0) addFill(attributes, shape_, box_);
        if (shape_.Stroked != 0) addStroke(attributes, shape_);
        attributes.endElement();
    }

    /// Whether lines that begin below the text's area are shown. Word hides those of text boxes; in an ellipse and the
    /// like, where the area is much smaller than the shape, they stay, since nobody knows.
    bool overflows() const {
        constexpr double leastShare = 0.8;
        return shape_.TextGoesOn || shape_.TextIsDrawn || outline_.textArea.height < leastShare * box_.height;
    }

    /// From the box to the text: what the outline takes, the shape's own insets, and the inner half of its line.
    std::string insetsText() const {
        constexpr std::int64_t usualAtSides = 144, usualAtEnds = 72;
        graphics::Box area = outline_.textArea;
        if (place_.flipsHorizontally != place_.flipsVertically) area.x = box_.width - area.right();
        const double line = shape_.Stroked != 0 && !shape_.TextIsDrawn ? lineWidthOf(shape_) / 2 : 0;
        const auto inset = [&](double outside, Number own, std::int64_t usual) {
            return (outside + line) * twipsInPoint + static_cast<double>(own.value_or(usual));
        };
        return sidesText(inset(area.y, shape_.TextTop, usualAtEnds),
                         inset(box_.width - area.right(), shape_.TextRight, usualAtSides),
                         inset(box_.height - area.bottom(), shape_.TextBottom, usualAtEnds),
                         inset(area.x, shape_.TextLeft, usualAtSides));
    }

    Writing& writing_;
    const RtfShape& shape_;
    const ShapePlace& place_;
    graphics::Box box_;
    Outline outline_;
};

void writeShapes(Writing& writing, const RtfShape& shape, const ShapePlace& place) {
    if (shape.Hidden.isOn()) return;
    writing.tag("x:shape")
        .points("left", place.box.x)
        .points("top", place.box.y)
        .points("width", place.box.width)
        .points("height", place.box.height)
        .text("rotation", angleText(place.rotation))
        .flag("flip-x", place.flipsHorizontally)
        .flag("flip-y", place.flipsVertically)
        .beginContent();
    ShapeWriter writer(writing, shape, place);
    writer.writeLayers();
    if (!shape.Text.empty()) writer.writeText();
    writing.xml += "</x:shape>";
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
    const auto twips = [](Number length) { return static_cast<double>(length.value_or(0)); };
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
