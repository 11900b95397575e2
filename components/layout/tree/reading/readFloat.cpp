/*
 * Reads content that is placed apart from the flow of the text. A float wraps a frame or a drawing
 * and has its placement in attributes of its own, whereas a placed container is frame and
 * placement in one element. Both end as a Float, and null tells the caller that there is nothing
 * to place.
 */
#include "components/layout/tree/reading/readFloat.h"

#include "components/layout/tree/reading/readDrawing.h"
#include "components/layout/tree/reading/readStory.h"
#include "platform/text/numbers.h"

namespace folioport::layout {
namespace {

// The first word names what the position is measured from; the rest is tried as an alignment, a
// length and a percentage in turn. "margin center" sets the alignment and leaves the offset at 0,
// while "page 12pt" sets the offset.
Position positionOf(std::string_view words) {
    constexpr double farthest = 1'000;
    Position position;
    position.from = choiceOf(
        takeWord(words),
        {"page", "margin", "text", "character", "start-margin", "end-margin", "inside-margin", "outside-margin"},
        position.from);
    position.alignment = choiceOf<Position::Alignment>(words, {"", "start", "center", "end", "inside", "outside"});
    position.offset = lengthOf(words).value_or(0);
    if (const auto percent = percentOf(words)) position.percent = std::clamp(*percent, -farthest, farthest);
    return position;
}

std::optional<Float::RelativeSize> relativeSizeOf(std::string_view words) {
    // A size is written like a position, such as "page 50%", of which only the reference and the
    // percentage are used. Without a percentage above 0 there is no relative size.
    const Position size = positionOf(words);
    return size.percent > 0 ? std::optional(Float::RelativeSize{size.from, *size.percent}) : std::nullopt;
}

std::vector<Float::Corner> wrapPolygonOf(std::string_view list) {
    constexpr std::size_t mostCorners = 1'000;
    constexpr double farthest = 100;
    // Each call takes one word off the list, which is what ends the loop below. Braces there keep
    // x before y, and a last x without its y gets 0.
    const auto share = [&] { return std::clamp(decimalOf(takeWord(list)).value_or(0), -farthest, farthest); };
    std::vector<Float::Corner> corners;
    while (!list.empty() && corners.size() < mostCorners) corners.push_back({share(), share()});
    return corners;
}

Frame frameOf(pugi::xml_node node, Blocks blocks) {
    constexpr std::int32_t mostDropCapLines = 10;
    Frame frame{.blocks = std::move(blocks)};
    if (const Length width = lengthOf(node, "width"); width > 0) frame.width = width;
    // A height above 0 is exact and hides "min-height"; otherwise the minimum is used, and 0 when
    // that is missing or negative.
    frame.exactHeight = lengthOf(node, "height") > 0;
    frame.height = std::max<Length>(lengthOf(node, frame.exactHeight ? "height" : "min-height"), 0);
    frame.dropCapLines = integerOf(valueOf(node, "drop-cap-lines"), 0, mostDropCapLines).value_or(0);
    frame.dropCapInMargin = isTrue(node, "in-margin");
    return frame;
}

void readPlacement(pugi::xml_node node, Float& placed) {
    placed.horizontal = positionOf(valueOf(node, "horizontal"));
    placed.vertical = positionOf(valueOf(node, "vertical"));
    placed.width = relativeSizeOf(valueOf(node, "relative-width"));
    placed.height = relativeSizeOf(valueOf(node, "relative-height"));
    placed.wrap = choiceOf<Float::Wrap>(valueOf(node, "wrap"), {"none", "square", "tight", "top-and-bottom"});
    placed.side = choiceOf<Float::Side>(valueOf(node, "side"), {"both", "left", "right", "largest"});
    placed.distances = sidesOf(node, "distance");
    placed.polygon = wrapPolygonOf(valueOf(node, "polygon"));
    placed.behindText = isTrue(node, "behind-text");
    // This attribute and the next name the exception, so a float without them stays in its cell
    // and may overlap others.
    placed.inCell = !isTrue(node, "leaves-cell");
    placed.mayOverlap = !isTrue(node, "never-overlaps");
    placed.zOrder = parseNumber<std::int64_t>(valueOf(node, "z-order")).value_or(0);
}

}  // namespace

std::shared_ptr<const Float> readFloat(FoReading& reading, pugi::xml_node node) {
    auto placed = std::make_shared<Float>();
    // Text and comments ahead of the content are skipped; only the first element counts.
    const pugi::xml_node content =
        node.find_child([](pugi::xml_node child) { return child.type() == pugi::node_element; });
    switch (elementOf(content)) {
        case "frame"_element: placed->content = frameOf(content, readStory(reading, content)); break;
        case "drawing"_element:
        case "external-graphic"_element: placed->content = readDrawing(reading, content); break;
        default: return nullptr;
    }
    readPlacement(node, *placed);
    return placed;
}

std::shared_ptr<const Float> readPlacedContainer(FoReading& reading, pugi::xml_node node, const Format& format) {
    // The attribute "position" is used only when "absolute-position" is absent, so a value of
    // "auto" there keeps the container in the flow even if "position" is "fixed".
    const std::string_view kind = node.attribute("absolute-position").as_string(node.attribute("position").value());
    if (kind != "absolute" && kind != "fixed") return nullptr;
    // A fixed container is measured from the page, an absolute one from the margin.
    const Position::From from = kind == "fixed" ? Position::From::page : Position::From::margin;
    auto placed = std::make_shared<Float>();
    placed->content = frameOf(node, readStory(reading, node, format));
    placed->horizontal = {.from = from, .offset = lengthOf(node, "left")};
    placed->vertical = {.from = from, .offset = lengthOf(node, "top")};
    placed->zOrder = leadingNumber(valueOf(node, "z-index"));
    return placed;
}

}  // namespace folioport::layout
