#include "components/layout/tree/reading/readDrawing.h"

#include "components/layout/tree/reading/readPaint.h"
#include "components/layout/tree/reading/readStory.h"

namespace folioport::layout {
namespace {

Length extentOf(pugi::xml_node node, const char* attribute) { return std::max<Length>(lengthOf(node, attribute), 0); }

Sides<double> cropOf(std::string_view words) {
    constexpr double farthest = 100, leastLeft = 0.001;
    const auto share = [&] { return std::clamp(decimalOf(takeWord(words)).value_or(0), -farthest, farthest); };
    const Sides<double> crop{share(), share(), share(), share()};
    return std::max(crop.left + crop.right, crop.top + crop.bottom) < 1 - leastLeft ? crop : Sides<double>();
}

ShownPicture readPicture(FoReading& reading, pugi::xml_node node) {
    const std::string path(addressOf(valueOf(node, "src")));
    std::shared_ptr<const PictureFile>& file = reading.pictures[path];
    if (!file) file = std::make_shared<const PictureFile>(path);
    return {file, cropOf(valueOf(node, "x:crop")), pathOf(valueOf(node, "x:clip")),
            alphaOf(valueOf(node, "x:opacity"))};
}

ArtText readArtText(FoReading& reading, pugi::xml_node node) {
    return {std::string(valueOf(node, "text")), reading.formats.of(node, reading.rootFormat).text, readPaint(node)};
}

TextBox readTextBox(FoReading& reading, pugi::xml_node node) {
    return {.blocks = readStory(reading, node),
            .insets = sidesOf(node, "insets"),
            .alignment = choiceOf<VerticalAlignment>(valueOf(node, "anchor"), {"top", "center", "bottom"}),
            .turn = choiceOf<TextTurn>(valueOf(node, "turn"), {"", "clockwise", "anticlockwise"}),
            .rotation = decimalOf(valueOf(node, "rotation")).value_or(0),
            .wraps = !isTrue(node, "no-wrap"),
            .fitsShape = isTrue(node, "fits-shape")};
}

Shape readShape(FoReading& reading, pugi::xml_node node) {
    Shape shape{{lengthOf(node, "left"), lengthOf(node, "top"), extentOf(node, "width"), extentOf(node, "height")},
                decimalOf(valueOf(node, "rotation")).value_or(0),
                isTrue(node, "flip-x"),
                isTrue(node, "flip-y")};
    for (const pugi::xml_node child : node.children()) {
        switch (elementOf(child)) {
            case "path"_element: shape.layers.push_back(Figure{pathOf(valueOf(child, "d")), readPaint(child)}); break;
            case "external-graphic"_element: shape.layers.push_back(readPicture(reading, child)); break;
            case "art-text"_element: shape.layers.push_back(readArtText(reading, child)); break;
            case "text-box"_element: shape.text = readTextBox(reading, child); break;
            default: break;
        }
    }
    return shape;
}

/// A picture on its own. A side that isn't given follows the other, or has 96 pixels to the inch.
void readLonePicture(FoReading& reading, pugi::xml_node node, Drawing& drawing) {
    constexpr Length pixel = points(0.75);
    const ShownPicture picture = readPicture(reading, node);
    drawing.width = lengthOf(node, "content-width", drawing.width);
    drawing.height = lengthOf(node, "content-height", drawing.height);
    const bool isOpen = drawing.width <= 0 || drawing.height <= 0;
    if (const Picture* pixels = isOpen ? picture.file->content().picture.get() : nullptr;
        pixels && pixels->width > 0 && pixels->height > 0) {
        if (drawing.width <= 0)
            drawing.width =
                drawing.height > 0 ? drawing.height * pixels->width / pixels->height : pixels->width * pixel;
        if (drawing.height <= 0) drawing.height = drawing.width * pixels->height / pixels->width;
    }
    drawing.width = std::max<Length>(drawing.width, 0);
    drawing.height = std::max<Length>(drawing.height, 0);
    drawing.shapes.push_back({.rect = {0, 0, drawing.width, drawing.height}, .layers = {picture}});
}

}  // namespace

std::shared_ptr<const Drawing> readDrawing(FoReading& reading, pugi::xml_node node) {
    const auto drawing = std::make_shared<Drawing>(
        Drawing{extentOf(node, "width"), extentOf(node, "height"), sidesOf(node, "effect-extent")});
    if (elementOf(node) == "external-graphic"_element) readLonePicture(reading, node, *drawing);
    for (const pugi::xml_node child : node.children())
        if (elementOf(child) == "shape"_element) drawing->shapes.push_back(readShape(reading, child));
    return drawing;
}

}  // namespace folioport::layout
