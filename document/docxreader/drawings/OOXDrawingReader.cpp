#include "document/docxreader/drawings/OOXDrawingReader.h"

#include <algorithm>
#include <span>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXColorReader.h"
#include "document/model/drawings/shapeFields.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

// A length of DrawingML in twips; unset when it is missing.
Number twips(std::string_view emu) {
    const auto length = parseNumber<std::int64_t>(trim(emu));
    return length ? Number(*length / emuPerTwip) : Number();
}
Number twips(pugi::xml_node node, const char* attribute) { return twips(valueOf(node, attribute)); }

struct Size {
    std::int64_t width = 0;
    std::int64_t height = 0;
};
Size sizeOf(pugi::xml_node frame) {
    const pugi::xml_node extent = frame.child("wp:extent");
    return {twips(extent, "cx").value_or(0), twips(extent, "cy").value_or(0)};
}

void setWrapDistances(pugi::xml_node node, RtfShape& shape) {
    shape.WrapDistanceLeft = twips(node, "distL");
    shape.WrapDistanceTop = twips(node, "distT");
    shape.WrapDistanceRight = twips(node, "distR");
    shape.WrapDistanceBottom = twips(node, "distB");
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

// "wp:positionH" or "wp:positionV".
void readPosition(pugi::xml_node node, std::span<const Relation> relations, std::span<const Code> aligns,
                  Number& relation, Number& anchor, Number& align, Number& offset) {
    for (const Relation& known : relations) {
        if (known.name != valueOf(node, "relativeFrom")) continue;
        relation = known.relation;
        anchor = known.anchor;
    }
    if (const Number code = codeOf(aligns, node.child_value("wp:align")); code.has_value()) align = code;
    if (const Number length = twips(node.child_value("wp:posOffset")); length.has_value()) offset = length;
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
    std::optional<ShapeItem> read(pugi::xml_node node, Size size) const;

private:
    std::unique_ptr<RtfShape> readPicture(pugi::xml_node node, Size size) const;
    std::unique_ptr<RtfShape> readShape(pugi::xml_node node, Size size) const;
    std::unique_ptr<RtfShapeGroup> readGroup(pugi::xml_node node, Size size) const;

    void readTransform(pugi::xml_node properties, RtfShape& shape) const;
    void readLook(pugi::xml_node node, pugi::xml_node properties, RtfShape& shape) const;

    const OOXReaderParameter& parameter_;
};

std::optional<ShapeItem> Graphics::read(pugi::xml_node node, Size size) const {
    const auto wrap = [](auto shape) { return shape ? std::optional<ShapeItem>(std::move(shape)) : std::nullopt; };
    switch (xmlName(node)) {
        case "pic:pic"_xml: return wrap(readPicture(node, size));
        case "wps:wsp"_xml: return wrap(readShape(node, size));
        case "wpg:wgp"_xml:
        case "wpg:grpSp"_xml:
        case "wpc:wpc"_xml: return wrap(readGroup(node, size));
        default: return std::nullopt;
    }
}

std::unique_ptr<RtfShape> Graphics::readPicture(pugi::xml_node node, Size size) const {
    const pugi::xml_node fill = node.child("pic:blipFill");
    auto picture =
        parameter_.reading.pictures.open(parameter_.relationships.partById(valueOf(fill.child("a:blip"), "r:embed")));
    if (!picture) return nullptr;
    const pugi::xml_node cut = fill.child("a:srcRect");
    const auto share = [&](const char* side) {
        const std::string_view text = valueOf(cut, side);
        return static_cast<double>(measure(text).value_or(0)) / (text.ends_with('%') ? 100 : 100'000);
    };
    auto shape = std::make_unique<RtfShape>();
    setPicture(*shape, std::move(picture), size.width, size.height, {share("l"), share("t"), share("r"), share("b")});
    readTransform(node.child("pic:spPr"), *shape);
    return shape;
}

std::unique_ptr<RtfShape> Graphics::readShape(pugi::xml_node node, Size size) const {
    auto shape = std::make_unique<RtfShape>();
    shape->Text = readTextBox(parameter_, node.child("wps:txbx").child("w:txbxContent"), size.width);
    if (node.child("wps:bodyPr").child("a:spAutoFit")) shape->FitToText = 1;
    const pugi::xml_node properties = node.child("wps:spPr");
    switch (xmlName(properties.child("a:prstGeom").attribute("prst").value())) {
        case "roundRect"_xml: shape->ShapeType = RtfShape::RoundRectangle; break;
        case "ellipse"_xml: shape->ShapeType = RtfShape::Oval; break;
        case "line"_xml: shape->ShapeType = RtfShape::Line; break;
        case "straightConnector1"_xml: shape->ShapeType = RtfShape::Connector; break;
        default: break;  // the text box or rectangle that the content says
    }
    readTransform(properties, *shape);
    readLook(node, properties, *shape);
    return shape;
}

std::unique_ptr<RtfShapeGroup> Graphics::readGroup(pugi::xml_node node, Size size) const {
    if (parameter_.isTooDeep()) return nullptr;
    auto group = std::make_unique<RtfShapeGroup>();
    const pugi::xml_node properties = node.child("wpg:grpSpPr");
    readTransform(properties, *group);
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
        pugi::xml_node place;
        for (const char* name : {"pic:spPr", "wps:spPr", "wpg:grpSpPr"})
            if (!place) place = child.child(name);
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

void Graphics::readTransform(pugi::xml_node properties, RtfShape& shape) const {
    const pugi::xml_node transform = properties.child("a:xfrm");
    if (!transform) return;
    shape.RelativeLeft = measure(valueOf(transform.child("a:off"), "x")).value_or(0);
    shape.RelativeTop = measure(valueOf(transform.child("a:off"), "y")).value_or(0);
    shape.RelativeRight = *shape.RelativeLeft + measure(valueOf(transform.child("a:ext"), "cx")).value_or(0);
    shape.RelativeBottom = *shape.RelativeTop + measure(valueOf(transform.child("a:ext"), "cy")).value_or(0);
    if (const Number turn = measure(valueOf(transform, "rot")); turn.has_value() && turn != 0)
        shape.Rotation = shape.RelativeRotation = *turn * 65536 / 60000;
    setFlag(shape.FlipHorizontal, transform, "flipH");
    setFlag(shape.FlipVertical, transform, "flipV");
}

void Graphics::readLook(pugi::xml_node node, pugi::xml_node properties, RtfShape& shape) const {
    const RtfColorTable& colors = parameter_.reading.document.Colors;
    const pugi::xml_node style = node.child("wps:style");
    const auto read = [&](pugi::xml_node fill, pugi::xml_node reference, Number& flag, Number& colorField) {
        RtfColor color;
        const pugi::xml_node solid = fill.child("a:solidFill");
        if (OOXColorReader::Parse(colors, solid ? solid : reference, color)) colorField = shapeColor(color);
        // Without an own fill the style counts, whose index 0 is none.
        const bool isStyled = reference && valueOf(reference, "idx") != "0";
        flag = !fill.child("a:noFill") && (solid || fill.child("a:gradFill") || fill.child("a:pattFill") || isStyled);
    };
    read(properties, style.child("a:fillRef"), shape.Filled, shape.FillColor);
    const pugi::xml_node line = properties.child("a:ln");
    read(line, style.child("a:lnRef"), shape.Stroked, shape.LineColor);
    shape.LineWidth = measure(valueOf(line, "w"));
}

}  // namespace

std::optional<ShapeItem> OOXDrawingReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node) {
    for (const pugi::xml_node frame : contentOf(node)) {
        const XmlName name = xmlName(frame);
        if (name != "wp:inline"_xml && name != "wp:anchor"_xml) continue;
        const Size size = sizeOf(frame);
        auto item = OOXGraphicReader::Parse(parameter, frame.child("a:graphic"), size.width, size.height);
        if (!item) return std::nullopt;
        RtfShape& shape = shapeOf(*item);
        if (name == "wp:inline"_xml) {
            OOXInlineDrawingReader::Parse(frame, shape);
        } else {
            OOXAnchorDrawingReader::Parse(frame, shape);
        }
        return item;
    }
    return std::nullopt;
}

void OOXInlineDrawingReader::Parse(pugi::xml_node node, RtfShape& shape) {
    const Size size = sizeOf(node);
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
                shape.Left = twips(child, "x");
                shape.Top = twips(child, "y");
                break;
            case "wp:positionH"_xml:
                readPosition(child, horizontal, horizontalPositions, shape.HorizontalRelation, shape.HorizontalAnchor,
                             shape.HorizontalPosition, shape.Left);
                break;
            case "wp:positionV"_xml:
                readPosition(child, vertical, verticalPositions, shape.VerticalRelation, shape.VerticalAnchor,
                             shape.VerticalPosition, shape.Top);
                break;
            case "wp:wrapNone"_xml: shape.Wrap = RtfShape::NoWrap; break;
            case "wp:wrapSquare"_xml: readWrap(child, RtfShape::Square, shape); break;
            case "wp:wrapTight"_xml: readWrap(child, RtfShape::Tight, shape); break;
            case "wp:wrapThrough"_xml: readWrap(child, RtfShape::Through, shape); break;
            case "wp:wrapTopAndBottom"_xml: shape.Wrap = RtfShape::TopAndBottom; break;
            default: break;
        }
    }
    const Size size = sizeOf(node);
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
