#include "components/html/writer/style/BoxLook.h"

#include <algorithm>

#include "components/html/writer/style/TextLook.h"
#include "document/model/properties/valueTexts.h"

namespace folioport::html::writer {
namespace {

using document::RtfBorder;
using document::RtfParagraphProperty;

enum BoxSide { top, right, bottom, left };

bool isLine(const RtfBorder& border) { return border.isSet() && border.Kind != RtfBorder::NoLine; }

std::array<RtfBorder, 4> bordersOf(const RtfParagraphProperty& property) {
    std::array borders{property.BorderTop, property.BorderRight, property.BorderBottom, property.BorderLeft};
    for (RtfBorder& border : borders)
        if (!border.isSet()) border = property.BorderBox;
    return borders;
}

std::int64_t spaceOf(document::Number twips, document::Number isAutomatic, const Joint& joint) {
    constexpr std::int64_t automatic = 280;
    if (joint.dropsSpace) return 0;
    return isAutomatic.isOn() ? automatic : std::max<std::int64_t>(twips.value_or(0), 0);
}

std::string_view alignValueOf(const RtfParagraphProperty& property) {
    const bool isRightToLeft = property.RightToLeft.isOn();
    switch (property.Alignment.value_or(RtfParagraphProperty::Left)) {
        case RtfParagraphProperty::Left: return isRightToLeft ? "left" : "";
        case RtfParagraphProperty::Right: return isRightToLeft ? "" : "right";
        case RtfParagraphProperty::Centred: return "center";
        default: return "justify";
    }
}

// A document counts in lines, CSS in font sizes.
std::string lineHeightOf(const RtfParagraphProperty& property, std::int64_t halfPoints) {
    constexpr double oneLine = 240, sizesInLine = 1.15, twipsInHalfPoint = 10, hundredths = 100;
    const std::int64_t spacing = property.LineSpacing.value_or(0);
    if (spacing < 0) return document::twipsText(-spacing);
    if (!property.LineSpacingMultiple.isOn())
        return spacing > halfPoints * twipsInHalfPoint * sizesInLine ? document::twipsText(spacing) : "normal";
    if (spacing == 0 || spacing == oneLine) return "normal";
    return document::decimal(std::round(spacing / oneLine * sizesInLine * hundredths) / hundredths);
}

}  // namespace

void BorderValues::declare(Declarations& declarations, const BorderValues& given) const {
    constexpr std::string_view names[] = {"border-top", "border-right", "border-bottom", "border-left"};
    if (sides == given.sides) return;
    if (std::ranges::count(sides, sides[top]) == std::ssize(sides)) {
        declarations.add("border", sides[top]);
        return;
    }
    for (const BoxSide side : {top, right, bottom, left}) declarations.add(names[side], sides[side], given.sides[side]);
}

Joint Joint::between(const RtfParagraphProperty& one, const RtfParagraphProperty& other) {
    const bool areSpacedItems = one.ListOverride.has_value() && one.ListOverride == other.ListOverride &&
                                one.SpaceBeforeAuto.isOn() && one.SpaceAfterAuto.isOn();
    const auto borders = bordersOf(one);
    return {.dropsSpace = areSpacedItems || (one.ContextualSpacing.isOn() && one.Style == other.Style),
            .sharesBorders = (std::ranges::any_of(borders, isLine) || one.Shading.isSet()) &&
                             borders == bordersOf(other) && one.Shading == other.Shading &&
                             one.LeftIndent == other.LeftIndent && one.RightIndent == other.RightIndent};
}

// A browser's marker always hangs, so where the document's doesn't, the whole text makes room for it.
std::int64_t itemIndentOf(const RtfParagraphProperty& property, bool hasMarker) {
    constexpr std::int64_t markerRoom = 280;
    const std::int64_t indent = (property.RightToLeft.isOn() ? property.RightIndent : property.LeftIndent).value_or(0);
    return hasMarker ? std::max(indent, indent + property.FirstIndent.value_or(0) + markerRoom) : indent;
}

BoxLook BoxLook::of(const document::RtfColorTable& colors, const RtfParagraphProperty& property, const TextLook& text,
                    const BoxPlace& place) {
    const std::int64_t firstIndent = place.hasMarker ? 0 : property.FirstIndent.value_or(0);
    const std::int64_t room = place.lineWidth - place.listIndent;
    const std::int64_t inside = place.lineWidth - property.LeftIndent.value_or(0) - property.RightIndent.value_or(0);
    BoxLook look{.margin = {},
                 .borders = {},
                 .background = shadingText(colors, property.Shading),
                 .align = alignValueOf(property),
                 .firstIndent = lengthAcross(firstIndent, room, inside),
                 .lineHeight = lineHeightOf(property, text.halfPoints),
                 .beginsPage = place.beginsPage || property.PageBreakBefore.isOn(),
                 .tabDistance = place.tabDistance,
                 .hasFloatingEnd = place.hasFloatingEnd};

    const std::int64_t indent = itemIndentOf(property, place.hasMarker);
    look.reachesOut = room > 0 && indent + std::min<std::int64_t>(firstIndent, 0) < usualOutreach;

    const BoxSide start = property.RightToLeft.isOn() ? right : left;
    std::array<std::int64_t, 4> padding{},
        margin{spaceOf(property.SpaceBefore, property.SpaceBeforeAuto, place.above), property.RightIndent.value_or(0),
               spaceOf(property.SpaceAfter, property.SpaceAfterAuto, place.below), property.LeftIndent.value_or(0)};
    margin[start] = indent - place.listIndent;

    auto borders = bordersOf(property);
    const bool isBoxed = look.background != "transparent" || std::ranges::any_of(borders, isLine);
    if (place.above.sharesBorders) borders[top] = property.BorderBetween;
    if (place.below.sharesBorders) borders[bottom] = {};
    for (const BoxSide side : {top, right, bottom, left}) {
        look.borders.sides[side] = borderValue(colors, borders[side], text.color);
        if (isLine(borders[side])) padding[side] = std::max<std::int64_t>(borders[side].Space.value_or(0), 0);
    }
    // Lines and ground lie outside the indents, go round a line that hangs, and fill the space inside a shared frame.
    if (isBoxed) {
        padding[start] -= std::min<std::int64_t>(firstIndent, 0);
        for (const BoxSide side : {right, left}) margin[side] -= padding[side];
        if (place.above.sharesBorders) padding[top] += std::exchange(margin[top], 0);
        if (place.below.sharesBorders) padding[bottom] += std::exchange(margin[bottom], 0);
    }
    look.margin = shortSides(margin[top], margin[right], margin[bottom], margin[left], room);
    look.padding = shortSides(padding[top], padding[right], padding[bottom], padding[left]);
    return look;
}

void BoxLook::declare(Declarations& declarations, const BoxLook& given, bool isRightToLeft) const {
    declarations.add("margin", margin, given.margin).add("padding", padding, given.padding);
    borders.declare(declarations, given.borders);
    declarations.add("background-color", background, given.background);
    if (align != given.align) declarations.add("text-align", !align.empty() ? align : isRightToLeft ? "right" : "left");
    declarations.add("text-indent", firstIndent, given.firstIndent);
    declarations.add("line-height", lineHeight, given.lineHeight);
    if (beginsPage != given.beginsPage) declarations.add("page-break-before", beginsPage ? "always" : "auto");
    if (tabDistance != given.tabDistance) declarations.add("tab-size", document::twipsText(tabDistance));
    if (hasFloatingEnd) declarations.add("display", "flow-root");
}

}  // namespace folioport::html::writer
