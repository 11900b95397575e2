#include "document/docxwriter/drawings/pictureSize.h"
#include "document/docxwriter/drawings/shapeStyle.h"
#include "document/docxwriter/drawings/shapeTypes.h"
#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/model/FieldTable.h"
#include "document/model/drawings/shapeFields.h"

namespace folioport::document {
namespace {

void openPlace(Part& part, ShapePlace place) {
    if (place == ShapePlace::Paragraph) part.xml += "<w:r><w:pict>";
    if (place == ShapePlace::Bullet) part.xml += "<w:pict>";
}

void closePlace(Part& part, ShapePlace place) {
    if (place == ShapePlace::Paragraph) part.xml += "</w:pict></w:r>";
    if (place == ShapePlace::Bullet) part.xml += "</w:pict>";
}

void appendName(std::string& xml, std::string_view attribute, std::span<const Code> codes, Number value) {
    if (const std::string_view name = nameOf(codes, value); !name.empty()) appendAttribute(xml, attribute, name);
}

void appendFlag(std::string& xml, std::string_view attribute, Number value) {
    if (value.has_value()) appendAttribute(xml, attribute, value.isOn() ? "true" : "false");
}

// Red is the lowest byte.
void appendShapeColor(std::string& xml, std::string_view attribute, Number color) {
    if (!color.has_value() || color < 0) return;
    const std::int64_t value = *color;
    appendAttribute(xml, attribute, "#" + hex(RtfColor::fromBlueGreenRed(value)));
}

void appendFillAndLine(std::string& xml, const RtfShape& shape) {
    if (shape.Filled == 0) xml += R"( filled="f")";
    appendShapeColor(xml, "fillcolor", shape.FillColor);
    if (shape.Stroked == 0) xml += R"( stroked="f")";
    appendShapeColor(xml, "strokecolor", shape.LineColor);
    if (shape.LineWidth >= 0) {
        // EMU as hundredths of a point.
        const std::int64_t width = *shape.LineWidth / 127;
        std::string text = std::to_string(width / 100) + ".";
        if (width % 100 < 10) text += '0';
        appendAttribute(xml, "strokeweight", text + std::to_string(width % 100) + "pt");
    }
}

void appendAttributes(std::string& xml, const RtfShape& shape) {
    appendName(xml, "o:connecttype", connectionSites, shape.ConnectionSites);
    appendName(xml, "o:connectortype", connectorStyles, shape.ConnectorStyle);
    appendAttribute(xml, "style", shapeStyle(shape));
    appendFlag(xml, "o:allowincell", shape.LayoutInCell);
    appendFlag(xml, "o:allowoverlap", shape.AllowOverlap);
    if (shape.AdjustValue.has_value()) {
        std::string values;
        for (Number RtfShape::*member : RtfShape::AdjustValues) {
            if (!(shape.*member).has_value()) break;
            if (!values.empty()) values += ',';
            values += std::to_string(*(shape.*member));
        }
        appendAttribute(xml, "adj", values);
    }
    if (!shape.WrapPolygon.empty()) {
        std::string points;
        for (const std::int32_t coordinate : shape.WrapPolygon) {
            if (!points.empty()) points += ' ';
            points += std::to_string(coordinate);
        }
        appendAttribute(xml, "wrapcoords", points);
    }
    if (shape.GroupLeft.has_value() && shape.GroupTop.has_value()) {
        const auto append = [&](std::string_view name, std::int64_t x, std::int64_t y) {
            appendAttribute(xml, name, std::to_string(x) + "," + std::to_string(y));
        };
        append("coordorigin", *shape.GroupLeft, *shape.GroupTop);
        if (shape.GroupRight.has_value() && shape.GroupBottom.has_value())
            append("coordsize", *shape.GroupRight - *shape.GroupLeft, *shape.GroupBottom - *shape.GroupTop);
    }
}

void appendWrap(std::string& xml, const RtfShape& shape) {
    if (!shape.Wrap.has_value()) return;
    xml += "<w10:wrap";
    appendName(xml, "type", shapeWraps, shape.Wrap);
    appendName(xml, "side", shapeWrapSides, shape.WrapSide);
    xml += "/>";
}

void appendArrows(std::string& xml, const RtfShape& shape) {
    std::string arrows;
    appendName(arrows, "startarrow", arrowheads, shape.LineStartArrowhead);
    appendName(arrows, "startarrowlength", arrowLengths, shape.LineStartArrowLength);
    appendName(arrows, "startarrowwidth", arrowWidths, shape.LineStartArrowWidth);
    appendName(arrows, "endarrow", arrowheads, shape.LineEndArrowhead);
    appendName(arrows, "endarrowlength", arrowLengths, shape.LineEndArrowLength);
    appendName(arrows, "endarrowwidth", arrowWidths, shape.LineEndArrowWidth);
    if (!arrows.empty()) xml.append("<v:stroke").append(arrows).append("/>");
}

// What is cut off one side, in 1/65536 of the picture.
void appendCrop(std::string& xml, std::string_view attribute, Number crop, Number twips, std::int64_t full) {
    if (!crop.has_value() && twips.has_value() && full > 0) crop = *twips * 65536 / full;
    if (crop.has_value() && crop != 0) appendAttribute(xml, attribute, std::to_string(*crop) + "f");
}

void appendImageData(std::string& xml, const RtfShape& shape, const std::string& id) {
    const RtfPicture& picture = *shape.Picture;
    xml += "<v:imagedata";
    appendAttribute(xml, "r:id", id);
    const bool isCropped = picture.CropLeft.has_value() || picture.CropTop.has_value() ||
                           picture.CropRight.has_value() || picture.CropBottom.has_value();
    const PictureSize full = isCropped ? fullSize(picture) : PictureSize();
    appendCrop(xml, "cropleft", shape.CropFromLeft, picture.CropLeft, full.width);
    appendCrop(xml, "croptop", shape.CropFromTop, picture.CropTop, full.height);
    appendCrop(xml, "cropright", shape.CropFromRight, picture.CropRight, full.width);
    appendCrop(xml, "cropbottom", shape.CropFromBottom, picture.CropBottom, full.height);
    xml += R"( o:title=""/>)";
}

void appendTypeOf(Part& part, std::int64_t type) {
    if (part.shapeTypes.insert(type).second) part.xml += shapeType(type);
}

// The object that the text of a picture frame holds, or null.
const RtfOle* objectIn(const RtfShape& shape) {
    if (shape.getShapeType() != RtfShape::PictureFrame) return nullptr;
    for (const TextItem& item : shape.Text) {
        const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&item);
        if (!paragraph) continue;
        for (const ParagraphItem& content : paragraph->Items)
            if (const auto* object = std::get_if<std::unique_ptr<RtfOle>>(&content); object && (*object)->IsValid())
                return object->get();
    }
    return nullptr;
}

}  // namespace

std::optional<int> RenderToOOX(Part& part, const RtfShape& shape, ShapePlace place) {
    const std::string picture = shape.Picture ? RenderToOOX(part, *shape.Picture) : std::string();
    if (shape.Picture && picture.empty() && shape.Text.empty()) return std::nullopt;

    std::string& xml = part.xml;
    const std::int64_t type = knownShapeType(shape.getShapeType());
    const int id = part.package.ids.next(IdGenerator::Shape);
    const RtfOle* object = objectIn(shape);
    openPlace(part, place);
    appendTypeOf(part, type);
    xml += "<v:shape";
    appendAttribute(xml, "id", "_x0000_s" + std::to_string(id));
    appendAttribute(xml, "type", "#_x0000_t" + std::to_string(type));
    appendAttributes(xml, shape);
    if (type != RtfShape::PictureFrame) appendFillAndLine(xml, shape);
    if (place == ShapePlace::Object || object) xml += R"( o:ole="")";
    xml += ">";
    appendWrap(xml, shape);
    appendArrows(xml, shape);
    if (!shape.ArtText.empty()) {
        xml += "<v:textpath";
        appendAttribute(xml, "string", shape.ArtText);
        xml += "/>";
    }
    if (!shape.Text.empty() && !object) {
        xml += shape.FitToText.isOn() ? R"(<v:textbox style="mso-fit-shape-to-text:t">)" : "<v:textbox>";
        xml += "<w:txbxContent>";
        ++part.textBoxes;
        RenderToOOX(part, shape.Text);
        --part.textBoxes;
        xml += "</w:txbxContent></v:textbox>";
    }
    if (!picture.empty()) appendImageData(xml, shape, picture);
    xml += "</v:shape>";
    if (object) appendObjectData(part, *object, id);
    closePlace(part, place);
    return id;
}

void RenderToOOX(Part& part, const RtfShapeGroup& group, ShapePlace place) {
    std::string& xml = part.xml;
    openPlace(part, place);
    xml += "<v:group";
    appendAttribute(xml, "id", "_x0000_s" + std::to_string(part.package.ids.next(IdGenerator::Shape)));
    appendAttributes(xml, group);
    xml += ">";
    appendWrap(xml, group);
    for (const ShapeItem& member : group.Members)
        std::visit([&](const auto& shape) { RenderToOOX(part, *shape, ShapePlace::Group); }, member);
    xml += "</v:group>";
    closePlace(part, place);
}

}  // namespace folioport::document
