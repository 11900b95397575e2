#include "document/docxreader/drawings/drawingml/OOXDrawingReader.h"

#include <algorithm>
#include <span>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/drawingml/diagram.h"
#include "document/docxreader/drawings/drawingml/drawnShape.h"
#include "document/docxreader/drawings/drawingml/shapeForm.h"
#include "document/docxreader/drawings/drawingml/shapeLook.h"
#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/elements.h"
#include "document/model/drawings/shapeFields.h"

namespace folioport::document {
namespace {

DrawingSize sizeOf(pugi::xml_node frame) {
    const pugi::xml_node extent = frame.child("wp:extent");
    return {twipsOfEmu(extent, "cx").value_or(0), twipsOfEmu(extent, "cy").value_or(0)};
}

void setWrapDistances(pugi::xml_node node, RtfShape& shape) {
    shape.WrapDistanceLeft = twipsOfEmu(node, "distL");
    shape.WrapDistanceTop = twipsOfEmu(node, "distT");
    shape.WrapDistanceRight = twipsOfEmu(node, "distR");
    shape.WrapDistanceBottom = twipsOfEmu(node, "distB");
}

void readEffectExtent(pugi::xml_node node, RtfShape& shape) {
    shape.EffectLeft = twipsOfEmu(node, "l");
    shape.EffectTop = twipsOfEmu(node, "t");
    shape.EffectRight = twipsOfEmu(node, "r");
    shape.EffectBottom = twipsOfEmu(node, "b");
}

// The thousandths that the first element with this name inside `node` gives, in whichever branch it stands.
Number thousandthsIn(pugi::xml_node node, XmlName name) {
    const pugi::xml_node found = node.find_node([&](pugi::xml_node inner) { return xmlName(inner) == name; });
    const std::string_view text = trim(found.child_value());
    return found ? Number(text.ends_with('%') ? leadingNumber(text) * std::int64_t{10} : leadingNumber(text) / 100)
                 : Number();
}

constexpr Code relativeSizes[] = {{0, "", "margin"},       {1, "", "page"},         {2, "", "leftMargin"},
                                  {2, "", "topMargin"},    {3, "", "rightMargin"},  {3, "", "bottomMargin"},
                                  {4, "", "insideMargin"}, {5, "", "outsideMargin"}};

// "wp14:sizeRelH" or "wp14:sizeRelV"; 0 stands for the drawing's own size.
void readRelativeSize(pugi::xml_node node, XmlName share, Number& relation, Number& thousandths) {
    if (!(thousandthsIn(node, share) > 0)) return;
    relation = codeOf(relativeSizes, valueOf(node, "relativeFrom"));
    thousandths = thousandthsIn(node, share);
}

struct Relation {
    std::string_view name;
    int relation;
    int anchor;
};
constexpr Relation horizontal[] = {{"margin", 0, RtfShape::MarginX},       {"page", 1, RtfShape::PageX},
                                   {"column", 2, RtfShape::Column},        {"character", 3, RtfShape::MarginX},
                                   {"leftMargin", 4, RtfShape::MarginX},   {"rightMargin", 5, RtfShape::MarginX},
                                   {"insideMargin", 6, RtfShape::MarginX}, {"outsideMargin", 7, RtfShape::MarginX}};
constexpr Relation vertical[] = {{"margin", 0, RtfShape::MarginY},       {"page", 1, RtfShape::PageY},
                                 {"paragraph", 2, RtfShape::Paragraph},  {"line", 3, RtfShape::Paragraph},
                                 {"topMargin", 4, RtfShape::MarginY},    {"bottomMargin", 5, RtfShape::MarginY},
                                 {"insideMargin", 6, RtfShape::MarginY}, {"outsideMargin", 7, RtfShape::MarginY}};

struct Axis {
    std::span<const Relation> relations;
    std::span<const Code> aligns;
    XmlName share;
    Number RtfShape::*relation, RtfShape::*anchor, RtfShape::*align, RtfShape::*offset, RtfShape::*thousandths;
};
constexpr Axis across{horizontal,
                      horizontalPositions,
                      "wp14:pctPosHOffset"_xml,
                      &RtfShape::HorizontalRelation,
                      &RtfShape::HorizontalAnchor,
                      &RtfShape::HorizontalPosition,
                      &RtfShape::Left,
                      &RtfShape::PercentHorizontalPosition};
constexpr Axis down{vertical,
                    verticalPositions,
                    "wp14:pctPosVOffset"_xml,
                    &RtfShape::VerticalRelation,
                    &RtfShape::VerticalAnchor,
                    &RtfShape::VerticalPosition,
                    &RtfShape::Top,
                    &RtfShape::PercentVerticalPosition};

// "wp:positionH" or "wp:positionV".
void readPosition(pugi::xml_node node, const Axis& axis, RtfShape& shape) {
    for (const Relation& known : axis.relations) {
        if (known.name != valueOf(node, "relativeFrom")) continue;
        shape.*axis.relation = known.relation;
        shape.*axis.anchor = known.anchor;
    }
    const auto set = [&](Number RtfShape::*field, Number value) {
        if (value.has_value()) shape.*field = value;
    };
    set(axis.align, codeOf(axis.aligns, node.child_value("wp:align")));
    set(axis.offset, twipsOfEmu(node.child_value("wp:posOffset")));
    set(axis.thousandths, thousandthsIn(node, axis.share));
}

void readWrap(pugi::xml_node node, RtfShape::WrapCode wrap, RtfShape& shape) {
    shape.Wrap = wrap;
    const std::string_view side = valueOf(node, "wrapText");
    if (side == "bothSides") shape.WrapSide = RtfShape::BothSides;
    if (side == "left") shape.WrapSide = RtfShape::LeftSide;
    if (side == "right") shape.WrapSide = RtfShape::RightSide;
    if (side == "largest") shape.WrapSide = RtfShape::LargestSide;
    for (const pugi::xml_node point : node.child("wp:wrapPolygon").children()) {
        shape.WrapPolygon.push_back(leadingNumber(valueOf(point, "x")));
        shape.WrapPolygon.push_back(leadingNumber(valueOf(point, "y")));
    }
}

// Reads what a frame or a group holds.
class Graphics {
public:
    explicit Graphics(const OOXReaderParameter& parameter) : parameter_(parameter) {}

    // `size` is that on the page.
    std::optional<ShapeItem> read(pugi::xml_node node, DrawingSize size) const;

private:
    std::unique_ptr<RtfShape> readPicture(pugi::xml_node node, DrawingSize size) const;
    std::unique_ptr<RtfShape> readShape(pugi::xml_node node, DrawingSize size) const;
    std::unique_ptr<RtfShapeGroup> readGroup(pugi::xml_node node, DrawingSize size) const;

    const OOXReaderParameter& parameter_;
};

std::optional<ShapeItem> Graphics::read(pugi::xml_node node, DrawingSize size) const {
    const auto wrap = [](auto shape) { return shape ? std::optional<ShapeItem>(std::move(shape)) : std::nullopt; };
    switch (xmlName(node)) {
        case "pic:pic"_xml:
        case "a:pic"_xml: return wrap(readPicture(node, size));
        case "wps:wsp"_xml: return wrap(readShape(node, size));
        case "a:sp"_xml:
        case "a:cxnSp"_xml: return wrap(readDrawnShape(parameter_, node, size));
        case "wpg:wgp"_xml:
        case "wpg:grpSp"_xml:
        case "a:grpSp"_xml:
        case "wpc:wpc"_xml:
        case "lc:lockedCanvas"_xml: return wrap(readGroup(node, size));  // what comes from a presentation
        case "dgm:relIds"_xml: return wrap(readDiagram(parameter_, node, size));
        default: return std::nullopt;
    }
}

std::unique_ptr<RtfShape> Graphics::readPicture(pugi::xml_node node, DrawingSize size) const {
    const pugi::xml_node properties = partOf(node, "spPr");
    auto shape = std::make_unique<RtfShape>();
    shape->AlternativeText = valueOf(partOf(partOf(node, "nvPicPr"), "cNvPr"), "descr");
    pugi::xml_node fill;  // Word for Mac has two, a PDF and what others can show
    for (const pugi::xml_node child : contentOf(node))
        if (localName(child.name()) == "blipFill") fill = child;
    if (readBlipFill(parameter_, fill, size, *shape)) {
        readShapeLook(parameter_, properties, {}, size, *shape);
        readShapeForm(properties, size, *shape);
    } else {
        makeEmptyFrame(*shape);
        readShapeTransform(properties.child("a:xfrm"), *shape);
    }
    return shape;
}

std::unique_ptr<RtfShape> Graphics::readShape(pugi::xml_node node, DrawingSize size) const {
    const pugi::xml_node properties = node.child("wps:spPr");
    auto shape = std::make_unique<RtfShape>();
    const pugi::xml_node text = node.child("wps:txbx"), body = node.child("wps:bodyPr");
    shape->Text = readTextBox(parameter_, text.child("w:txbxContent"), size.width);
    // Boxes that take the rest of a text name its id; and some editors make a text smaller until it fits.
    shape->TextGoesOn = text.attribute("id") || body.child("a:normAutofit").attribute("fontScale");
    readShapeLook(parameter_, properties, node.child("wps:style"), size, *shape);
    readShapeForm(properties, size, *shape);
    readTextBodyProperties(body, *shape);
    if (hasFlag(node.child("wps:cNvPr"), "hidden")) shape->Hidden = 1;
    return shape;
}

std::unique_ptr<RtfShapeGroup> Graphics::readGroup(pugi::xml_node node, DrawingSize size) const {
    if (parameter_.isTooDeep()) return nullptr;
    auto group = std::make_unique<RtfShapeGroup>();
    const pugi::xml_node properties = partOf(node, "grpSpPr");
    readShapeTransform(properties.child("a:xfrm"), *group);
    const pugi::xml_node transform = properties.child("a:xfrm");
    const Number left = measure(valueOf(transform.child("a:chOff"), "x"));
    const Number top = measure(valueOf(transform.child("a:chOff"), "y"));
    Number width = measure(valueOf(transform.child("a:chExt"), "cx"));
    Number height = measure(valueOf(transform.child("a:chExt"), "cy"));
    // A canvas, and a group that says nothing else, measures as the page does.
    if (!(width > 0)) width = size.width * emuPerTwip;
    if (!(height > 0)) height = size.height * emuPerTwip;
    group->GroupLeft = left.value_or(0);
    group->GroupTop = top.value_or(0);
    group->GroupRight = *group->GroupLeft + *width;
    group->GroupBottom = *group->GroupTop + *height;

    const OOXReaderParameter inner = parameter_.deeper();
    const double scaleX = static_cast<double>(size.width) / static_cast<double>(std::max<std::int64_t>(*width, 1));
    const double scaleY = static_cast<double>(size.height) / static_cast<double>(std::max<std::int64_t>(*height, 1));
    const Graphics members(inner);
    for (const pugi::xml_node child : contentOf(node)) {
        const pugi::xml_node own = partOf(child, "spPr"), place = own ? own : partOf(child, "grpSpPr");
        const pugi::xml_node extent = place.child("a:xfrm").child("a:ext");
        const auto length = [&](const char* attribute, double factor) {
            return static_cast<std::int64_t>(static_cast<double>(measure(valueOf(extent, attribute)).value_or(0)) *
                                             factor);
        };
        if (auto member = members.read(child, {length("cx", scaleX), length("cy", scaleY)}))
            group->Members.push_back(std::move(*member));
    }
    return group->Members.empty() ? nullptr : std::move(group);
}

}  // namespace

std::optional<ShapeItem> OOXDrawingReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node) {
    for (const pugi::xml_node frame : contentOf(node)) {
        const XmlName name = xmlName(frame);
        if (name != "wp:inline"_xml && name != "wp:anchor"_xml) continue;
        const DrawingSize size = sizeOf(frame);
        auto item = OOXGraphicReader::Parse(parameter, frame.child("a:graphic"), size.width, size.height);
        if (!item) makeEmptyFrame(shapeOf(item.emplace(std::make_unique<RtfShape>())));
        RtfShape& shape = shapeOf(*item);
        readEffectExtent(frame.child("wp:effectExtent"), shape);
        if (hasFlag(frame.child("wp:docPr"), "hidden")) shape.Hidden = 1;
        if (const std::string_view text = valueOf(frame.child("wp:docPr"), "descr"); !text.empty())
            shape.AlternativeText = text;
        if (name == "wp:inline"_xml) {
            OOXInlineDrawingReader::Parse(frame, shape);
        } else {
            OOXAnchorDrawingReader::Parse(frame, shape);
            if (parameter.section) placeOnPage(shape, *parameter.section);
        }
        return item;
    }
    return std::nullopt;
}

void OOXInlineDrawingReader::Parse(pugi::xml_node node, RtfShape& shape) {
    const DrawingSize size = sizeOf(node);
    shape.PictureHolder = shape.Picture != nullptr;
    shape.InLine = 1;
    shape.Left = shape.Top = 0;
    shape.Right = size.width;
    shape.Bottom = size.height;
    shape.HorizontalRelation = shape.VerticalRelation = RtfShape::CharacterOrLine;
    setWrapDistances(node, shape);
}

void OOXAnchorDrawingReader::Parse(pugi::xml_node node, RtfShape& shape) {
    setFlag(shape.AllowOverlap, node, "allowOverlap");
    setFlag(shape.BelowText, node, "behindDoc");
    setFlag(shape.Hidden, node, "hidden");
    setFlag(shape.LayoutInCell, node, "layoutInCell");
    setFlag(shape.LockAnchor, node, "locked");
    shape.ZOrder = measure(valueOf(node, "relativeHeight"));
    setWrapDistances(node, shape);
    for (const pugi::xml_node child : contentOf(node)) {
        switch (xmlName(child)) {
            case "wp:simplePos"_xml:
                shape.Left = twipsOfEmu(child, "x");
                shape.Top = twipsOfEmu(child, "y");
                break;
            case "wp:positionH"_xml: readPosition(child, across, shape); break;
            case "wp:positionV"_xml: readPosition(child, down, shape); break;
            case "wp14:sizeRelH"_xml:
                readRelativeSize(child, "wp14:pctWidth"_xml, shape.WidthRelation, shape.PercentWidth);
                break;
            case "wp14:sizeRelV"_xml:
                readRelativeSize(child, "wp14:pctHeight"_xml, shape.HeightRelation, shape.PercentHeight);
                break;
            case "wp:wrapNone"_xml: shape.Wrap = RtfShape::NoWrap; break;
            case "wp:wrapSquare"_xml: readWrap(child, RtfShape::Square, shape); break;
            case "wp:wrapTight"_xml: readWrap(child, RtfShape::Tight, shape); break;
            case "wp:wrapThrough"_xml: readWrap(child, RtfShape::Through, shape); break;
            case "wp:wrapTopAndBottom"_xml: shape.Wrap = RtfShape::TopAndBottom; break;
            default: break;
        }
    }
    // A place in percent is the choice of an alternative, whose fallback tells it from the edge of the page.
    for (const pugi::xml_node alternatives : node.children("mc:AlternateContent")) {
        readPosition(alternatives.child("mc:Choice").child("wp:positionH"), across, shape);
        readPosition(alternatives.child("mc:Choice").child("wp:positionV"), down, shape);
    }
    const DrawingSize size = sizeOf(node);
    shape.Left = shape.Left.value_or(0);
    shape.Top = shape.Top.value_or(0);
    shape.Right = *shape.Left + size.width;
    shape.Bottom = *shape.Top + size.height;
}

std::optional<ShapeItem> OOXGraphicReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node,
                                                 std::int64_t width, std::int64_t height) {
    const Graphics graphics(parameter);
    for (const pugi::xml_node child : contentOf(node.child("a:graphicData")))
        if (auto item = graphics.read(child, {width, height})) return item;
    return std::nullopt;
}

}  // namespace folioport::document
