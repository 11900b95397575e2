#include "document/docxwriter/drawings/pictureSize.h"
#include "document/docxwriter/drawings/shapeLook.h"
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

void appendFlag(std::string& xml, std::string_view attribute, Number value) {
    if (value.has_value()) appendAttribute(xml, attribute, value.isOn() ? "true" : "false");
}

void appendAttributes(std::string& xml, const RtfShape& shape) {
    if (!shape.AlternativeText.empty()) appendAttribute(xml, "alt", shape.AlternativeText);
    appendName(xml, "o:connecttype", connectionSites, shape.ConnectionSites);
    appendName(xml, "o:connectortype", connectorStyles, shape.ConnectorStyle);
    appendAttribute(xml, "style", shapeStyle(shape));
    appendFlag(xml, "o:allowincell", shape.LayoutInCell);
    appendFlag(xml, "o:allowoverlap", shape.AllowOverlap);
    std::string handles;
    for (Number RtfShape::*member : RtfShape::AdjustValues)
        handles += ((shape.*member).has_value() ? std::to_string(*(shape.*member)) : "") + ',';
    handles.erase(handles.find_last_not_of(',') + 1);
    if (!handles.empty()) appendAttribute(xml, "adj", handles);
    if (!shape.WrapPolygon.empty()) {
        std::string points;
        for (const std::int32_t coordinate : shape.WrapPolygon) {
            if (!points.empty()) points += ' ';
            points += std::to_string(coordinate);
        }
        appendAttribute(xml, "wrapcoords", points);
    }
    const auto appendPair = [&](std::string_view name, std::int64_t x, std::int64_t y) {
        appendAttribute(xml, name, std::to_string(x) + "," + std::to_string(y));
    };
    const std::int64_t left = shape.GroupLeft.value_or(0), top = shape.GroupTop.value_or(0);
    const bool hasSize = shape.GroupRight.has_value() && shape.GroupBottom.has_value();
    if (hasSize || shape.GroupLeft.has_value() || shape.GroupTop.has_value()) appendPair("coordorigin", left, top);
    if (hasSize) appendPair("coordsize", *shape.GroupRight - left, *shape.GroupBottom - top);
}

void appendPath(std::string& xml, const ShapeGeometry& geometry) {
    std::string text;
    for (const ShapeFigure& figure : geometry.Figures) {
        figure.Path.forEachStep([&](graphics::Path::Step step, std::span<const graphics::Point> points) {
            text += "mlcx"[static_cast<int>(step)];
            for (const graphics::Point& point : points)
                text.append(&point == points.data() ? "" : ",") +=
                    std::to_string(inFigureSpace(point.x)) + ',' + std::to_string(inFigureSpace(point.y));
        });
        text.append(figure.Filled ? "" : "nf").append(figure.Stroked ? "" : "ns") += 'e';
    }
    appendAttribute(xml, "path", text);
}

void appendArtText(std::string& xml, const RtfShape& shape) {
    std::string style = shape.ArtFont.empty() ? "" : "font-family:\"" + shape.ArtFont + "\";";
    if (shape.ArtBold.isOn()) style += "font-weight:bold;";
    if (shape.ArtItalic.isOn()) style += "font-style:italic;";
    xml += "<v:textpath";
    if (!style.empty()) appendAttribute(xml, "style", style);
    appendAttribute(xml, "string", shape.ArtText);
    xml += "/>";
}

void openTextBox(std::string& xml, const RtfShape& shape) {
    std::string insets;
    for (const Number side : {shape.TextLeft, shape.TextTop, shape.TextRight, shape.TextBottom})
        insets += (side.has_value() ? std::to_string(*side * emuPerTwip) : "") + ',';
    insets.erase(insets.find_last_not_of(',') + 1);
    xml += "<v:textbox";
    if (const std::string style = textBoxStyle(shape); !style.empty()) appendAttribute(xml, "style", style);
    if (!insets.empty()) appendAttribute(xml, "inset", insets);
    xml += '>';
}

void appendWrap(std::string& xml, const RtfShape& shape) {
    if (!shape.Wrap.has_value()) return;
    xml += "<w10:wrap";
    appendName(xml, "type", shapeWraps, shape.Wrap);
    appendName(xml, "side", shapeWrapSides, shape.WrapSide);
    xml += "/>";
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
    if (shape.isFreeForm()) appendPath(xml, shape.Geometry);
    appendLookAttributes(xml, shape);
    if (place == ShapePlace::Object || object) xml += R"( o:ole="")";
    xml += ">";
    appendWrap(xml, shape);
    appendLookElements(xml, shape);
    if (!shape.ArtText.empty()) appendArtText(xml, shape);
    if (!shape.Text.empty() && !object) {
        openTextBox(xml, shape);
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
