/*
 * Builds a drawing out of shapes, each with layers of figures, pictures and art text, and perhaps
 * a text box. Most values come from attributes that hold lists of words: the small readers cut
 * words off the front of a shared view, so the order of the calls decides which word means what.
 * Missing numbers become 0 and sizes are kept within limits, so that incomplete input still gives
 * a drawing. A lone picture becomes a drawing with one shape that fills it.
 */
#include "components/layout/tree/reading/readDrawing.h"

#include "components/layout/tree/Drawing.h"
#include "components/layout/tree/reading/readStory.h"
#include "components/layout/tree/reading/values.h"

namespace folioport::layout {
namespace {

double takeNumber(std::string_view& words) { return decimalOf(takeWord(words)).value_or(0); }

graphics::Point takePoint(std::string_view& words) {
    // Braces evaluate from left to right, so x is taken before y; the arguments of a function call
    // would have no such order.
    return graphics::Point{takeNumber(words), takeNumber(words)} * graphics::millimetresPerPoint;
}

/// "M 0 0 L 10 0 C 15 0 20 5 20 10 Z", in points; it ends before a word that it doesn't know.
graphics::Path pathOf(std::string_view words) {
    graphics::Path path;
    for (;;) {
        // At the end of the text the word is empty, which matches no step and ends the loop too.
        const std::string_view step = takeWord(words);
        if (step == "M") {
            path.moveTo(takePoint(words));
        } else if (step == "L") {
            path.lineTo(takePoint(words));
        } else if (step == "C") {
            // The first two points are taken in a statement of their own, because the order in
            // which the arguments of curveTo are evaluated is not fixed.
            const graphics::Point first = takePoint(words), second = takePoint(words);
            path.curveTo(first, second, takePoint(words));
        } else if (step == "Z") {
            path.close();
        } else {
            return path;
        }
    }
}

/// An opacity from 0 to 1 as an alpha; opaque when it isn't given.
std::int32_t alphaOf(std::string_view opacity) {
    // An opacity of 0.5 gives 127.5, which is rounded to 128.
    return static_cast<std::int32_t>(std::lround(255 * std::clamp(decimalOf(opacity).value_or(1), 0.0, 1.0)));
}

std::vector<GradientStop> gradientStopsOf(std::string_view list) {
    constexpr std::size_t mostStops = 256;
    std::vector<GradientStop> stops;
    while (!list.empty() && stops.size() < mostStops) {
        std::string_view words = takeEntry(list);
        // Positions never go back: after a stop at 0.6, one at 0.4 is moved to 0.6.
        const double least = stops.empty() ? 0 : stops.back().position;
        stops.push_back({std::clamp(takeNumber(words), least, 1.0), colorOf(takeWord(words)).value_or(0),
                         alphaOf(takeWord(words))});
    }
    return stops;
}

// Any first word but "radial" means linear. A radial gradient has both circles around the start,
// and the distance to the end is the outer radius: from 0 0 to 3 4 it is 5 of the same unit.
std::optional<Gradient> gradientOf(pugi::xml_node node) {
    std::string_view words = valueOf(node, "gradient");
    const bool isRadial = takeWord(words) == "radial";
    const graphics::Point start = takePoint(words), end = takePoint(words);
    Gradient gradient{isRadial, true, true, start.x, start.y, 0, end.x, end.y, 0};
    if (isRadial)
        gradient = {
            true, true, true, start.x, start.y, 0, start.x, start.y, std::hypot(end.x - start.x, end.y - start.y)};
    gradient.stops = gradientStopsOf(valueOf(node, "stops"));
    // Equal points give neither a direction nor a radius. A missing attribute ends here as well,
    // since all its numbers are read as 0.
    if (gradient.stops.empty() || start == end) return std::nullopt;
    return gradient;
}

Paint::Stroke strokeOf(pugi::xml_node node, Color color) {
    constexpr Length widest = points(1584);
    constexpr std::size_t mostDashes = 16;
    constexpr double shortestDash = 0.1;
    Paint::Stroke stroke{color, alphaOf(valueOf(node, "stroke-opacity")),
                         std::clamp<Length>(lengthOf(node, "stroke-width"), 0, widest)};
    // A dash that is too short, negative or unreadable becomes 0.1, so no entry of the pattern is
    // zero.
    for (std::string_view words = valueOf(node, "dashes"); !words.empty() && stroke.dashes.size() < mostDashes;)
        stroke.dashes.push_back(std::max(takeNumber(words), shortestDash));
    stroke.cap = choiceOf(valueOf(node, "cap"), {"flat", "square", "round"}, stroke.cap);
    stroke.join = choiceOf(valueOf(node, "join"), {"miter", "bevel", "round"}, stroke.join);
    return stroke;
}

/// The fill and the stroke that the attributes of an element give.
Paint readPaint(pugi::xml_node node) {
    Paint paint;
    // The colour decides whether there is a fill at all; without it the gradient and the opacity
    // are not read.
    if (const auto color = colorOf(valueOf(node, "fill")))
        paint.fill = {*color, alphaOf(valueOf(node, "fill-opacity")), gradientOf(node)};
    if (const auto color = colorOf(valueOf(node, "stroke"))) paint.stroke = strokeOf(node, *color);
    return paint;
}

Length extentOf(pugi::xml_node node, const char* attribute) { return std::max<Length>(lengthOf(node, attribute), 0); }

// The four shares are taken in the order of the fields of Sides, and they may be negative. When
// two opposite sides leave 0.001 of the picture or less, the whole crop is dropped: 0.6 on the
// left and 0.5 on the right give no crop, not a smaller one.
Sides<double> cropOf(std::string_view words) {
    constexpr double farthest = 100, leastLeft = 0.001;
    const auto share = [&] { return std::clamp(decimalOf(takeWord(words)).value_or(0), -farthest, farthest); };
    const Sides<double> crop{share(), share(), share(), share()};
    return std::max(crop.left + crop.right, crop.top + crop.bottom) < 1 - leastLeft ? crop : Sides<double>();
}

ShownPicture readPicture(FoReading& reading, pugi::xml_node node) {
    const std::string path(addressOf(valueOf(node, "src")));
    // The reference points into the map, so filling it also stores the file, and pictures with the
    // same path share one PictureFile.
    std::shared_ptr<const PictureFile>& file = reading.pictures[path];
    if (!file) file = std::make_shared<const PictureFile>(path);
    return {file, cropOf(valueOf(node, "x:crop")), pathOf(valueOf(node, "x:clip")),
            alphaOf(valueOf(node, "x:opacity"))};
}

ArtText readArtText(FoReading& reading, pugi::xml_node node) {
    // The format builds on the root format, so art text takes nothing from the text around the
    // drawing.
    return {std::string(valueOf(node, "text")), reading.formats.of(node, reading.rootFormat).text, readPaint(node)};
}

TextBox readTextBox(FoReading& reading, pugi::xml_node node) {
    return {.blocks = readStory(reading, node),
            .insets = sidesOf(node, "insets"),
            .alignment = choiceOf<VerticalAlignment>(valueOf(node, "anchor"), {"top", "center", "bottom"}),
            .turn = choiceOf<TextTurn>(valueOf(node, "turn"), {"", "clockwise", "anticlockwise"}),
            .rotation = decimalOf(valueOf(node, "rotation")).value_or(0),
            .wraps = !isTrue(node, "no-wrap"),
            .fitsShape = isTrue(node, "fits-shape"),
            .overflows = isTrue(node, "overflows")};
}

Shape readShape(FoReading& reading, pugi::xml_node node) {
    Shape shape{{lengthOf(node, "left"), lengthOf(node, "top"), extentOf(node, "width"), extentOf(node, "height")},
                decimalOf(valueOf(node, "rotation")).value_or(0),
                isTrue(node, "flip-x"),
                isTrue(node, "flip-y")};
    // Layers keep the order of the elements. There is room for one text only, so the last text box
    // replaces those before it.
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
    // The content of the file is asked for only when a side is missing; with both sides given, the
    // picture need not be looked at here.
    if (const Picture* pixels = isOpen ? picture.file->content().picture.get() : nullptr;
        pixels && pixels->width > 0 && pixels->height > 0) {
        // The width comes first, so that it is above 0 when the height is derived from it. For 200
        // by 100 pixels with no side given, the width is 150 points and the height 75; with only a
        // height of 30 points, the width is 60.
        if (drawing.width <= 0)
            drawing.width =
                drawing.height > 0 ? drawing.height * pixels->width / pixels->height : pixels->width * pixel;
        if (drawing.height <= 0) drawing.height = drawing.width * pixels->height / pixels->width;
    }
    // A side can still be negative here when the picture has no pixels to derive it from.
    drawing.width = std::max<Length>(drawing.width, 0);
    drawing.height = std::max<Length>(drawing.height, 0);
    drawing.shapes.push_back({.rect = {0, 0, drawing.width, drawing.height}, .layers = {picture}});
}

}  // namespace

std::shared_ptr<const Drawing> readDrawing(FoReading& reading, pugi::xml_node node) {
    // The size is set before a lone picture is read, because readLonePicture falls back on it when
    // there is no content size.
    const auto drawing = std::make_shared<Drawing>(
        Drawing{extentOf(node, "width"), extentOf(node, "height"), sidesOf(node, "effect-extent")});
    if (elementOf(node) == "external-graphic"_element) readLonePicture(reading, node, *drawing);
    for (const pugi::xml_node child : node.children())
        if (elementOf(child) == "shape"_element) drawing->shapes.push_back(readShape(reading, child));
    return drawing;
}

}  // namespace folioport::layout
