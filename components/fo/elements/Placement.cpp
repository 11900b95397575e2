#include "components/fo/elements/Placement.h"

#include "components/fo/Attributes.h"

namespace folioport::fo {
namespace {

using document::Number;
using document::RtfFrame;
using document::RtfShape;

// In the order of their enumerations.
constexpr std::string_view referenceNames[] = {"page",         "margin",     "text",          "character",
                                               "start-margin", "end-margin", "inside-margin", "outside-margin"};
constexpr std::string_view floatAlignmentNames[] = {"", "start", "center", "end", "inside", "outside"};
constexpr std::string_view wrapNames[] = {"", "square", "tight", "top-and-bottom"};
constexpr std::string_view wrapSideNames[] = {"", "left", "right", "largest"};

std::string_view nameIn(const auto& names, auto value) { return names[static_cast<std::size_t>(value)]; }

std::string positionText(const Placement::Position& position) {
    const std::string from = std::string(nameIn(referenceNames, position.from)) + ' ';
    if (position.alignment != Placement::Alignment::offset)
        return from + std::string(nameIn(floatAlignmentNames, position.alignment));
    return from + (position.percent ? decimal(*position.percent) + '%' : twipsText(position.offset));
}

std::string sizeText(const std::optional<Placement::RelativeSize>& size) {
    return size ? positionText({.from = size->of, .percent = size->percent}) : "";
}

std::string polygonText(const std::vector<double>& polygon) {
    std::string text;
    for (const double share : polygon) text.append(text.empty() ? "" : " ").append(decimal(share));
    return text;
}

// Frames and tables tell their places by the same fields.
Placement::Position acrossOf(const auto& source) {
    Placement::Position position{.offset = static_cast<double>(source.X.value_or(0))};
    if (source.HorizontalAnchor == RtfFrame::HorizontalPage) position.from = Placement::From::page;
    if (source.HorizontalAnchor == RtfFrame::HorizontalMargin) position.from = Placement::From::margin;
    switch (source.HorizontalAlign.value_or(0)) {
        case RtfFrame::Left: position.alignment = Placement::Alignment::start; break;
        case RtfFrame::Centre: position.alignment = Placement::Alignment::centre; break;
        case RtfFrame::Right: position.alignment = Placement::Alignment::end; break;
        case RtfFrame::InsideX: position.alignment = Placement::Alignment::inside; break;
        case RtfFrame::OutsideX: position.alignment = Placement::Alignment::outside; break;
    }
    return position;
}

// Without an offset or an alignment it stays with its text, whatever its anchor.
Placement::Position downOf(const auto& source) {
    Placement::Position position{.offset = static_cast<double>(source.Y.value_or(0))};
    if (source.VerticalAnchor == RtfFrame::VerticalParagraph) return position;
    position.from = source.VerticalAnchor == RtfFrame::VerticalPage ? Placement::From::page : Placement::From::margin;
    switch (source.VerticalAlign.value_or(0)) {
        case RtfFrame::Top: position.alignment = Placement::Alignment::start; break;
        case RtfFrame::Middle: position.alignment = Placement::Alignment::centre; break;
        case RtfFrame::Bottom: position.alignment = Placement::Alignment::end; break;
        case RtfFrame::InsideY: position.alignment = Placement::Alignment::inside; break;
        case RtfFrame::OutsideY: position.alignment = Placement::Alignment::outside; break;
        case RtfFrame::Inline: return {};
        default: return position.offset == 0 ? Placement::Position() : position;
    }
    return position;
}

// The fields of shapes have the alignments in the order of ours.
Placement::Position positionOf(Number relation, Number alignment, Number offset, Number thousandths) {
    using enum Placement::From;
    constexpr Placement::From references[] = {margin,      page,      text,         character,
                                              startMargin, endMargin, insideMargin, outsideMargin};
    constexpr std::int64_t farthest = 10'000;  // one beyond it stands for "none"
    Placement::Position position{.offset = static_cast<double>(offset.value_or(0))};
    if (relation >= 0 && relation < std::size(references)) position.from = references[*relation];
    if (alignment > 0 && alignment <= RtfShape::Outside)
        position.alignment = static_cast<Placement::Alignment>(*alignment);
    if (thousandths.has_value() && std::abs(*thousandths) <= farthest) position.percent = *thousandths / 10.0;
    return position;
}

std::optional<Placement::RelativeSize> relativeSizeOf(Number relation, Number thousandths) {
    using enum Placement::From;
    constexpr Placement::From references[] = {margin, page, startMargin, endMargin, insideMargin, outsideMargin};
    if (!(thousandths > 0)) return std::nullopt;
    return Placement::RelativeSize{relation >= 0 && relation < std::size(references) ? references[*relation] : page,
                                   *thousandths / 10.0};
}

Placement::Wrap wrapOf(const RtfShape& shape) {
    switch (shape.Wrap.value_or(RtfShape::NoWrap)) {
        case RtfShape::TopAndBottom: return Placement::Wrap::topAndBottom;
        case RtfShape::Square: return Placement::Wrap::square;
        case RtfShape::Tight:
        case RtfShape::Through: return Placement::Wrap::tight;
        default: return Placement::Wrap::none;
    }
}

}  // namespace

Placement placementOf(const RtfShape& shape) {
    constexpr std::int64_t usualSideDistance = 180;
    constexpr double polygonSpace = 21'600;
    const auto twips = [](Number length, std::int64_t usual = 0) {
        return static_cast<double>(length.value_or(usual));
    };
    Placement placement{
        .horizontal =
            positionOf(shape.HorizontalRelation, shape.HorizontalPosition, shape.Left, shape.PercentHorizontalPosition),
        .vertical =
            positionOf(shape.VerticalRelation, shape.VerticalPosition, shape.Top, shape.PercentVerticalPosition),
        .width = relativeSizeOf(shape.WidthRelation, shape.PercentWidth),
        .height = relativeSizeOf(shape.HeightRelation, shape.PercentHeight),
        .wrap = wrapOf(shape),
        .distances = {twips(shape.WrapDistanceTop), twips(shape.WrapDistanceRight, usualSideDistance),
                      twips(shape.WrapDistanceBottom), twips(shape.WrapDistanceLeft, usualSideDistance)},
        .behindText = shape.BelowText.isOn(),
        .inCell = shape.LayoutInCell != 0,
        .mayOverlap = shape.AllowOverlap != 0,
        // Behind the text the numbers of VML are negative, and rise towards the front as all others.
        .zOrder = shape.ZOrder.value_or(0)};
    if (shape.WrapSide > 0 && shape.WrapSide <= RtfShape::LargestSide)
        placement.side = static_cast<Placement::Side>(*shape.WrapSide);
    for (const std::int32_t coordinate : shape.WrapPolygon) placement.polygon.push_back(coordinate / polygonSpace);
    return placement;
}

Placement placementOf(const RtfFrame& frame) {
    Placement placement{.wrap = Placement::Wrap::square};
    if (frame.Wrap == RtfFrame::NotBeside) placement.wrap = Placement::Wrap::topAndBottom;
    if (frame.Wrap == RtfFrame::Overlay) placement.wrap = Placement::Wrap::none;
    if (!frame.DropCapType.isOn()) {
        placement.horizontal = acrossOf(frame);
        placement.vertical = downOf(frame);
    }
    placement.distances.left = placement.distances.right = frame.SpaceX.value_or(0);
    placement.distances.top = placement.distances.bottom = frame.SpaceY.value_or(0);
    return placement;
}

std::optional<Placement> placementOf(const document::RtfTableProperty& table) {
    const bool floats = table.HorizontalAnchor.has_value() || table.X.has_value() ||
                        table.HorizontalAlign.has_value() || table.VerticalAnchor.has_value() || table.Y.has_value() ||
                        table.VerticalAlign.has_value();
    if (!floats) return std::nullopt;
    const auto twips = [](Number length) { return static_cast<double>(length.value_or(0)); };
    return Placement{
        .horizontal = acrossOf(table),
        .vertical = downOf(table),
        .wrap = Placement::Wrap::square,
        .distances = {twips(table.WrapTop), twips(table.WrapRight), twips(table.WrapBottom), twips(table.WrapLeft)},
        .mayOverlap = !table.NoOverlap.isOn()};
}

void beginFloat(std::string& xml, const Placement& placement) {
    const auto [top, right, bottom, left] = placement.distances;
    startTag(xml, "x:float")
        .text("horizontal", positionText(placement.horizontal))
        .text("vertical", positionText(placement.vertical))
        .text("relative-width", sizeText(placement.width))
        .text("relative-height", sizeText(placement.height))
        .text("wrap", nameIn(wrapNames, placement.wrap))
        .text("side", nameIn(wrapSideNames, placement.side))
        .text("distance", sidesText(top, right, bottom, left))
        .text("polygon", polygonText(placement.polygon))
        .flag("behind-text", placement.behindText)
        .flag("leaves-cell", !placement.inCell)
        .flag("never-overlaps", !placement.mayOverlap)
        .text("z-order", std::to_string(placement.zOrder))
        .beginContent();
}

void endFloat(std::string& xml) { xml += "</x:float>"; }

void beginFrame(std::string& xml, const Placement& placement, const RtfFrame& frame) {
    constexpr int dropCapInMargin = 2;
    beginFloat(xml, placement);
    startTag(xml, "x:frame")
        .twips("width", frame.Width > 0 ? frame.Width : std::nullopt)
        .height(frame.Height)
        .number("drop-cap-lines", frame.DropCapType.isOn() ? Number(frame.DropCapLines.value_or(1)) : std::nullopt)
        .flag("in-margin", frame.DropCapType == dropCapInMargin)
        .beginContent();
}

void endFrame(std::string& xml) {
    xml += "</x:frame>";
    endFloat(xml);
}

}  // namespace folioport::fo
