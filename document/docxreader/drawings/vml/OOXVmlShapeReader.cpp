#include "document/docxreader/drawings/vml/OOXVmlShapeReader.h"

#include <algorithm>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/drawings/vml/OOXVmlStyleParser.h"
#include "document/docxreader/drawings/vml/vmlGeometry.h"
#include "document/docxreader/drawings/vml/vmlLook.h"
#include "document/docxreader/elements.h"
#include "document/model/drawings/shapeFields.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

using Style = OOXVmlStyleParser;

// "100,200"
struct Pair {
    std::string_view first;
    std::string_view second;

    explicit Pair(std::string_view text) : first(text.substr(0, text.find(','))) {
        if (first.size() < text.size()) second = trim(text.substr(first.size() + 1));
        first = trim(first);
    }
};

Number typeOf(pugi::xml_node node) {
    switch (xmlName(node)) {
        case "v:rect"_xml: return RtfShape::Rectangle;
        case "v:roundrect"_xml: return RtfShape::RoundRectangle;
        case "v:oval"_xml: return RtfShape::Oval;
        case "v:line"_xml: return RtfShape::Line;
        case "v:arc"_xml: return RtfShape::Arc;
        default:
            return node.attribute("type") ? OOXVmlShapeReader::ParseShapeType(valueOf(node, "type"))
                                          : measure(valueOf(node, "o:spt"));
    }
}

void setNamed(RtfShape& shape, pugi::xml_node node, const char* attribute) {
    Style::ParseDeclaration(shape, attribute, valueOf(node, attribute));
}

// A line has its ends in place of a box.
void readEnds(pugi::xml_node node, RtfShape& shape) {
    const Pair from(valueOf(node, "from"));
    const Pair to(valueOf(node, "to"));
    const auto set = [](std::string_view first, std::string_view last, Number& low, Number& high, Number& relativeLow,
                        Number& relativeHigh, Number& flip) {
        const std::int64_t begin = Style::ParseLength(first);
        const std::int64_t end = Style::ParseLength(last);
        low = relativeLow = std::min(begin, end);
        high = relativeHigh = std::max(begin, end);
        if (end < begin) flip = 1;
    };
    set(from.first, to.first, shape.Left, shape.Right, shape.RelativeLeft, shape.RelativeRight, shape.FlipHorizontal);
    set(from.second, to.second, shape.Top, shape.Bottom, shape.RelativeTop, shape.RelativeBottom, shape.FlipVertical);
}

void readSpace(pugi::xml_node node, RtfShape& shape) {
    const Pair origin(valueOf(node, "coordorigin"));
    const Pair size(valueOf(node, "coordsize"));
    if (!origin.first.empty()) shape.GroupLeft = leadingNumber(origin.first);
    if (!origin.second.empty()) shape.GroupTop = leadingNumber(origin.second);
    if (!size.first.empty()) shape.GroupRight = leadingNumber(size.first) + shape.GroupLeft.value_or(0);
    if (!size.second.empty()) shape.GroupBottom = leadingNumber(size.second) + shape.GroupTop.value_or(0);
}

// From "v:imagedata", or from a "v:fill" that is a picture. False when it is missing.
bool readPicture(const OOXReaderParameter& parameter, pugi::xml_node node, RtfShape& shape) {
    auto picture = parameter.reading.pictures.open(parameter.relationships.partById(valueOf(node, "r:id")));
    if (!picture) return false;
    const auto share = [&](const char* name) { return Style::ParseFraction(valueOf(node, name)); };
    setPicture(shape, std::move(picture), shape.Right.value_or(0) - shape.Left.value_or(0),
               shape.Bottom.value_or(0) - shape.Top.value_or(0),
               {share("cropleft"), share("croptop"), share("cropright"), share("cropbottom")});
    // A picture that is washed out, as watermarks are, looks on paper like a transparent one.
    if (share("blacklevel") > 0 && share("gain") > 0)
        shape.PictureOpacity = inShapeFractions(std::min(share("gain"), 1.0));
    return true;
}

// A picture has a line only when it says so, and never a ground.
void readPictureAndLook(const OOXReaderParameter& parameter, pugi::xml_node node, pugi::xml_node type,
                        RtfShape& shape) {
    const pugi::xml_node image = node.child("v:imagedata"), fill = node.child("v:fill");
    readVmlLook(type, shape);
    if (shape.ShapeType == RtfShape::PictureFrame) shape.Filled = shape.Stroked = 0;
    const bool isMissing = !readPicture(parameter, image, shape) && image.attribute("r:id");
    readVmlLook(node, shape);
    if (shape.Picture) shape.Filled = 0;
    if (isMissing && !node.child("v:textbox")) makeEmptyFrame(shape);
    if (valueOf(fill, "type") == "frame" || valueOf(fill, "type") == "tile") {
        const Number stroked = shape.Stroked;
        readPicture(parameter, fill, shape);
        shape.Stroked = stroked;
    }
}

void readInsets(std::string_view insets, RtfShape& shape) {
    for (Number* side : {&shape.TextLeft, &shape.TextTop, &shape.TextRight, &shape.TextBottom}) {
        const Pair rest(insets);
        // A number without unit is EMU.
        *side = parseNumber<std::int32_t>(rest.first) ? leadingNumber(rest.first) / emuPerTwip : measure(rest.first);
        insets = rest.second;
    }
}

// A share of the shorter side.
Number cornerOf(pugi::xml_node roundRectangle) {
    const double share = Style::ParseFraction(roundRectangle.attribute("arcsize").as_string("0.2"));
    return inFigureSpace(std::clamp(share, 0.0, 0.5));
}

void readWrap(pugi::xml_node node, RtfShape& shape) {
    setAttribute(shape, "w10:wrap", "type", valueOf(node, "type"));
    setAttribute(shape, "w10:wrap", "side", valueOf(node, "side"));
    if (shape.Wrap == RtfShape::Tight) shape.Wrap = RtfShape::Square;
}

// Pictures measure in twips, also where their shape measures in the space of a group.
void scalePictures(RtfShapeGroup& group, double x, double y) {
    const auto scale = [](Number& field, double factor) {
        constexpr double most = 1e9;
        if (field.has_value())
            field = static_cast<std::int64_t>(std::clamp(static_cast<double>(*field) * factor, -most, most));
    };
    for (ShapeItem& item : group.Members) {
        if (auto* inner = std::get_if<std::unique_ptr<RtfShapeGroup>>(&item)) {
            scalePictures(**inner, x, y);
        } else if (RtfPicture* picture = shapeOf(item).Picture.get()) {
            for (Number RtfPicture::*width : {&RtfPicture::GoalWidth, &RtfPicture::CropLeft, &RtfPicture::CropRight})
                scale(picture->*width, x);
            for (Number RtfPicture::*height : {&RtfPicture::GoalHeight, &RtfPicture::CropTop, &RtfPicture::CropBottom})
                scale(picture->*height, y);
        }
    }
}

bool standsInLine(pugi::xml_node node, const RtfShape& shape) {
    // An absolute position counts only for a shape that is taken out of the line.
    if (valueOf(node, "style").find("position:absolute") != std::string_view::npos) return false;
    const auto isFree = [](Number position) { return position.value_or(RtfShape::Absolute) == RtfShape::Absolute; };
    return shape.Left.value_or(0) == 0 && shape.Top.value_or(0) == 0 && isFree(shape.HorizontalPosition) &&
           isFree(shape.VerticalPosition);
}

}  // namespace

std::vector<ShapeItem> OOXVmlShapeReader::parseAll(const OOXReaderParameter& parameter, pugi::xml_node parent) {
    std::vector<ShapeItem> items;
    for (const pugi::xml_node child : contentOf(parent)) {
        switch (xmlName(child)) {
            case "v:group"_xml: {
                if (parameter.isTooDeep()) break;
                auto group = std::make_unique<RtfShapeGroup>();
                OOXVmlGroupReader::Parse(parameter, child, *group);
                if (!group->Members.empty()) items.push_back(std::move(group));
                break;
            }
            case "v:shapetype"_xml: parameter.reading.shapeTypes.add(child); break;
            case "v:image"_xml:
            case "v:shape"_xml:
            case "v:rect"_xml:
            case "v:roundrect"_xml:
            case "v:oval"_xml:
            case "v:line"_xml:
            case "v:polyline"_xml:
            case "v:curve"_xml:
            case "v:arc"_xml: {
                auto shape = std::make_unique<RtfShape>();
                Parse(parameter, child, *shape);
                items.push_back(std::move(shape));
                break;
            }
            default: break;
        }
    }
    return items;
}

void OOXVmlShapeReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfShape& shape) {
    shape.ShapeType = typeOf(node);
    if (const std::string_view id = valueOf(node, "id"); !id.empty())
        shape.ShapeId = parameter.reading.shapeIds.GetId(id);
    shape.AlternativeText = valueOf(node, "alt");
    shape.Left = shape.Top = 0;
    if (std::string_view(node.name()) == "v:line") readEnds(node, shape);
    Style::ParseStyle(shape, valueOf(node, "style"));
    if (parameter.section) placeOnPage(shape, *parameter.section);
    ParseAdjustments(shape, valueOf(node, "adj"));
    setNamed(shape, node, "o:connecttype");
    setNamed(shape, node, "o:connectortype");
    setFlag(shape.LayoutInCell, node, "o:allowincell");
    setFlag(shape.AllowOverlap, node, "o:allowoverlap");
    for (const std::string_view piece : piecesOf(valueOf(node, "wrapcoords"), " ,"))
        shape.WrapPolygon.push_back(leadingNumber(piece));
    const pugi::xml_node type = parameter.reading.shapeTypes.find(valueOf(node, "type"));
    switch (xmlName(node)) {
        case "v:group"_xml: readSpace(node, shape); break;
        case "v:shape"_xml: readVmlGeometry(node, type, shape); break;
        case "v:roundrect"_xml: shape.AdjustValue = cornerOf(node); break;
        case "v:polyline"_xml:
        case "v:curve"_xml: readVmlPoints(node, shape); break;
        default: break;
    }
    readPictureAndLook(parameter, node, type, shape);
    if (valueOf(node, "o:hr") == "t") shape.Right = *shape.Left + parameter.textWidth;

    for (const pugi::xml_node child : contentOf(node)) {
        switch (xmlName(child)) {
            case "w10:wrap"_xml: readWrap(child, shape); break;
            case "v:textpath"_xml:
                shape.ArtText = valueOf(child, "string");
                Style::parseArtTextStyle(shape, valueOf(child, "style"));
                break;
            case "v:textbox"_xml:
                readInsets(valueOf(child, "inset"), shape);
                Style::parseTextBoxStyle(shape, valueOf(child, "style"), valueOf(node, "id"));
                shape.Text = readTextBox(parameter, child.child("w:txbxContent"),
                                         shape.Right.value_or(0) - shape.Left.value_or(0));
                break;
            default: break;
        }
    }
    if (standsInLine(node, shape)) {
        shape.InLine = 1;
        shape.Left = shape.Top = 0;
        shape.HorizontalRelation = shape.VerticalRelation = RtfShape::CharacterOrLine;
        shape.PictureHolder = shape.Picture != nullptr;
    } else if (!shape.Wrap.has_value()) {
        shape.Wrap = RtfShape::NoWrap;
    }
}

Number OOXVmlShapeReader::ParseShapeType(std::string_view reference) {
    Number type;
    for (const std::string_view piece : piecesOf(reference, "_"))
        if (piece.starts_with('t') && piece.size() > 1) type = leadingNumber(piece.substr(1));
    return type;
}

void OOXVmlShapeReader::ParseAdjustments(RtfShape& shape, std::string_view adjustments) {
    for (Number RtfShape::*handle : RtfShape::AdjustValues) {
        const Pair rest(adjustments);
        if (!rest.first.empty()) shape.*handle = leadingNumber(rest.first);
        adjustments = rest.second;
    }
}

void OOXVmlGroupReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node, RtfShapeGroup& group) {
    OOXVmlShapeReader::Parse(parameter, node, group);
    group.Members = OOXVmlShapeReader::parseAll(parameter.deeper(), node);
    for (ShapeItem& item : group.Members) {
        RtfShape& member = shapeOf(item);
        member.PictureHolder = false;
        member.InLine = member.Wrap = member.HorizontalRelation = member.VerticalRelation = {};
        // Members measure in the space of their group, and what they don't say is 0.
        if (!member.RelativeLeft.has_value()) {
            member.RelativeLeft = 0;
            member.RelativeRight = member.Right;
        }
        if (!member.RelativeTop.has_value()) {
            member.RelativeTop = 0;
            member.RelativeBottom = member.Bottom;
        }
    }
    const auto factor = [](Number first, Number last, Number spaceFirst, Number spaceLast) {
        const std::int64_t space = spaceLast.value_or(0) - spaceFirst.value_or(0);
        return space > 0 ? static_cast<double>(last.value_or(0) - first.value_or(0)) / static_cast<double>(space) : 1;
    };
    scalePictures(group, factor(group.Left, group.Right, group.GroupLeft, group.GroupRight),
                  factor(group.Top, group.Bottom, group.GroupTop, group.GroupBottom));
}

}  // namespace folioport::document
