#include <array>
#include <ranges>

#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/words/fields.h"
#include "components/rtf/words/shapeLists.h"

namespace folioport::rtf {
namespace {

enum class Place { Page, Group };

// The fields of a shape as RTF has them.
class ShapeValues {
public:
    using Member = Number RtfShape::*;

    ShapeValues(const RtfShape& shape, bool isGroup) : shape_(shape) {
        turn(shape.Rotation, {&RtfShape::Left, &RtfShape::Top, &RtfShape::Right, &RtfShape::Bottom});
        turn(shape.RelativeRotation.has_value() ? shape.RelativeRotation : shape.Rotation,
             {&RtfShape::RelativeLeft, &RtfShape::RelativeTop, &RtfShape::RelativeRight, &RtfShape::RelativeBottom});
        if (isGroup) return;
        const std::int64_t type = shape.isFreeForm() ? 0 : shape.getShapeType();
        changed_.emplace_back(&RtfShape::ShapeType, type);
        // Neither links between boxes nor smaller letters are written, so the first box must hold all.
        if (shape.TextGoesOn) changed_.emplace_back(&RtfShape::FitToText, 1);
        if (type != RtfShape::PictureFrame) return;
        // Behind a picture is no ground, and round it no line, unless it says so.
        changed_.emplace_back(&RtfShape::Filled, shape.Filled.value_or(0));
        changed_.emplace_back(&RtfShape::Stroked, shape.Stroked.value_or(0));
    }

    void set(Member member, Number value) { changed_.emplace_back(member, value); }
    Number operator[](Member member) const {
        for (const auto& [changed, value] : changed_ | std::views::reverse)
            if (changed == member) return value;
        return shape_.*member;
    }

private:
    // A shape that stands on its side has the box of its turned form.
    void turn(Number rotation, const std::array<Member, 4>& sides) {
        if (!rotation.has_value()) return;
        std::array<Number, 4> box;
        for (std::size_t i = 0; i < box.size(); ++i) {
            box[i] = shape_.*sides[i];
            if (!box[i].has_value()) return;
        }
        RtfShape::ExchangeRotatedRect(*rotation / 65536, box[0], box[1], box[2], box[3]);
        for (std::size_t i = 0; i < box.size(); ++i) changed_.emplace_back(sides[i], box[i]);
    }

    const RtfShape& shape_;
    std::vector<std::pair<Member, Number>> changed_;  // the last counts
};

void appendProperty(std::string& rtf, std::string_view name, std::string_view value) {
    rtf.append("{\\sp{\\sn ").append(name).append("}{\\sv ").append(value).append("}}");
}

void appendTextProperty(RtfOutput& output, std::string_view name, std::string_view text) {
    std::string value;
    EscapeRtfText(value, text, output.document);
    appendProperty(output.text, name, value);
}

void appendAlternativeText(RtfOutput& output, const RtfShape& shape) {
    if (!shape.AlternativeText.empty()) appendTextProperty(output, "wzDescription", shape.AlternativeText);
}

void appendLists(std::string& rtf, const RtfShape& shape) {
    if (shape.WrapPolygon.size() >= 2) appendProperty(rtf, "pWrapPolygonVertices", shapePairsText(shape.WrapPolygon));
    std::vector<std::int32_t> stops;
    for (const document::ShapeGradientStop& stop : shape.GradientStops)
        stops.insert(stops.end(), {stop.Color, static_cast<std::int32_t>(*document::inShapeFractions(stop.Position))});
    if (!stops.empty()) appendProperty(rtf, "fillShadeColors", shapePairsText(stops));
    if (!shape.isFreeForm()) return;
    const FreeForm form = FreeForm::of(shape.Geometry.Figures);
    appendProperty(rtf, "geoRight", std::to_string(form.right));
    appendProperty(rtf, "geoBottom", std::to_string(form.bottom));
    appendProperty(rtf, "pVerticies", shapePairsText(form.vertices));
    appendProperty(rtf, "pSegmentInfo", shapeListText(form.segments));
}

// The place on the page, which only a shape outside of groups has. The relations among the properties go before the
// older words.
void appendPlace(std::string& rtf, const ShapeValues& values) {
    for (const Field<RtfShape>& field : shapeFields)
        appendField(rtf, field.rule, field.word, field.codes, values[field.member]);
    rtf += "\\shpbxignore\\shpbyignore";
}

void appendProperties(RtfOutput& output, const RtfShape& shape, Place place, bool isGroup) {
    std::string& rtf = output.text;
    ShapeValues values(shape, isGroup);
    // Programs that know no shapes in the line at least put none of the text behind it.
    if (place == Place::Page && shape.InLine.isOn()) values.set(&RtfShape::Wrap, RtfShape::TopAndBottom);
    // Only members of a group have a place in it.
    if (place == Place::Page)
        for (const ShapeValues::Member member :
             {&RtfShape::RelativeLeft, &RtfShape::RelativeTop, &RtfShape::RelativeRight, &RtfShape::RelativeBottom,
              &RtfShape::RelativeRotation})
            values.set(member, {});
    if (place == Place::Page) appendPlace(rtf, values);
    for (const ShapeProperty& property : shapeProperties)
        if (const Number value = values[property.member]; value.has_value())
            appendProperty(rtf, property.name, std::to_string(*value * property.scale));
    // Where nothing else tells it, the older words say to what the place relates.
    if (place == Place::Page && !shape.HorizontalRelation.has_value() && shape.HorizontalAnchor != RtfShape::Column)
        appendProperty(rtf, "posrelh", shape.HorizontalAnchor == RtfShape::PageX ? "1" : "0");
    if (place == Place::Page && !shape.VerticalRelation.has_value() && shape.VerticalAnchor != RtfShape::Paragraph)
        appendProperty(rtf, "posrelv", shape.VerticalAnchor == RtfShape::PageY ? "1" : "0");
    appendAlternativeText(output, shape);
    if (!shape.MetroBlob.empty()) appendTextProperty(output, "metroBlob", shape.MetroBlob);
    if (!shape.ArtText.empty()) {
        appendTextProperty(output, "gtextUNICODE", shape.ArtText);
        if (!shape.ArtFont.empty()) appendTextProperty(output, "gtextFont", shape.ArtFont);
        appendProperty(rtf, "fGtext", "1");
    }
    appendLists(rtf, shape);
}

void renderShape(RtfOutput& output, const RtfShape& shape, Place place) {
    std::string& rtf = output.text;
    const bool hasPicture = shape.Picture && output.files.find(*shape.Picture);
    if (shape.Picture && !hasPicture && shape.Text.empty()) return;
    rtf += "{\\shp{\\*\\shpinst";
    appendProperties(output, shape, place, false);
    if (hasPicture) {
        rtf += "{\\sp{\\sn pib}{\\sv ";
        appendPicture(output, *shape.Picture, Crop::LeftToShape);
        rtf += "}}";
    }
    if (!shape.Text.empty()) {
        rtf += "{\\shptxt ";
        RenderToRtf(output, shape.Text);
        rtf += "\\par}";
    }
    rtf += '}';
    if (place == Place::Page && hasPicture && output.files.findMetafile(*shape.Picture)) {
        rtf += "{\\shprslt\\par\\plain";
        appendMetafile(output, *shape.Picture);
        rtf += "\\par}";
    }
    rtf += '}';
}

void renderGroup(RtfOutput& output, const RtfShapeGroup& group, Place place) {
    std::string& rtf = output.text;
    rtf += "{\\shpgrp{\\*\\shpinst";
    appendProperties(output, group, place, true);
    for (const ShapeItem& member : group.Members) {
        if (const auto* inner = std::get_if<std::unique_ptr<RtfShapeGroup>>(&member)) {
            renderGroup(output, **inner, Place::Group);
        } else {
            renderShape(output, *std::get<std::unique_ptr<RtfShape>>(member), Place::Group);
        }
    }
    rtf += "}}";
}

}  // namespace

/// Also without any: in a table, some word processors would take a picture without this group for the one before.
void appendFrameProperties(RtfOutput& output, const RtfShape& frame) {
    std::string& rtf = output.text;
    rtf += "{\\*\\picprop";
    if (frame.Rotation.isOn()) appendProperty(rtf, "rotation", std::to_string(*frame.Rotation));
    if (frame.FlipVertical.isOn()) appendProperty(rtf, "fFlipV", "1");
    if (frame.FlipHorizontal.isOn()) appendProperty(rtf, "fFlipH", "1");
    appendAlternativeText(output, frame);
    rtf += '}';
}

void RenderToRtf(RtfOutput& output, const RtfShape& shape) {
    if (shape.PictureHolder && shape.Text.empty()) {
        if (shape.Picture) RenderToRtf(output, *shape.Picture, shape);
    } else {
        renderShape(output, shape, Place::Page);
    }
}

void RenderToRtf(RtfOutput& output, const RtfShapeGroup& group) { renderGroup(output, group, Place::Page); }

}  // namespace folioport::rtf
