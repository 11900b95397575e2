#include "components/rtf/reader/destinations/ShapeReader.h"

#include <charconv>
#include <unordered_map>

#include "components/rtf/reader/destinations/ParagraphReader.h"
#include "components/rtf/reader/destinations/PictureReader.h"
#include "components/rtf/reader/destinations/TextReader.h"
#include "components/rtf/words/fields.h"
#include "document/model/textFunctions.h"

namespace folioport::rtf {
namespace {

const ShapeProperty* findShapeProperty(std::string_view name) {
    static const auto properties = [] {
        std::unordered_map<std::string_view, const ShapeProperty*> result;
        for (const ShapeProperty& property : shapeProperties) result.emplace(property.name, &property);
        return result;
    }();
    const auto found = properties.find(name);
    return found == properties.end() ? nullptr : found->second;
}

// Pairs of a colour and its position.
std::vector<document::ShapeGradientStop> parseGradientStops(std::string_view text) {
    const std::vector<std::int32_t> numbers = parseShapePairs(text);
    std::vector<document::ShapeGradientStop> stops;
    for (std::size_t i = 0; i < numbers.size(); i += 2)
        stops.push_back({static_cast<double>(numbers[i + 1]) / document::shapeFraction, numbers[i]});
    return stops;
}

}  // namespace

bool ShapeReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        case "shpinst"_word: return true;
        case "shprslt"_word: return reader_.Skip();  // the same again for programs that know no shapes
        case "shptxt"_word: {
            ParagraphReader text(reader_, ParagraphReader::Story);
            if (!reader_.StartSubReader(text)) return false;
            shape_.Text = text.takeContent();
            return true;
        }
        case "sp"_word: {
            ShapePropertyReader property(reader_, shape_, form_);
            return reader_.StartSubReader(property);
        }
        default: return setField(shape_, word, parameter);
    }
}

void ShapeReader::ExitReader() {
    if (!form_.vertices.empty()) shape_.Geometry.Figures = form_.figures();
    const Number rotation = shape_.Rotation.has_value() ? shape_.Rotation : shape_.RelativeRotation;
    if (!rotation.has_value()) return;
    constexpr int fraction = 65536;
    const auto exchange = [&](Number& left, Number& top, Number& right, Number& bottom) {
        if (!left.has_value() || !top.has_value() || !right.has_value() || !bottom.has_value()) return false;
        RtfShape::ExchangeRotatedRect(*rotation / fraction, left, top, right, bottom);
        return true;
    };
    if (!exchange(shape_.Left, shape_.Top, shape_.Right, shape_.Bottom))
        exchange(shape_.RelativeLeft, shape_.RelativeTop, shape_.RelativeRight, shape_.RelativeBottom);
}

bool ShapeReader::isValid(const RtfShape& shape) {
    return shape.ShapeType.has_value() || !shape.Text.empty() || shape.Picture || shape.Right.has_value();
}

bool ShapeGroupReader::ExecuteCommand(const Word& word, Number parameter) {
    if (word.id == "shp"_word) {
        auto shape = std::make_unique<RtfShape>();
        ShapeReader shapeReader(reader_, *shape);
        if (!reader_.StartSubReader(shapeReader)) return false;
        group_.Members.emplace_back(std::move(shape));
        return true;
    }
    if (word.id == "shpgrp"_word) {
        auto group = std::make_unique<RtfShapeGroup>();
        ShapeGroupReader groupReader(reader_, *group);
        if (!reader_.StartSubReader(groupReader)) return false;
        group_.Members.emplace_back(std::move(group));
        return true;
    }
    return ShapeReader::ExecuteCommand(word, parameter);
}

bool DrawingObjectReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        case "dobxpage"_word: horizontalAnchor_ = RtfShape::PageX; return true;
        case "dobxmargin"_word: horizontalAnchor_ = RtfShape::MarginX; return true;
        case "dobypage"_word: verticalAnchor_ = RtfShape::PageY; return true;
        case "dobymargin"_word: verticalAnchor_ = RtfShape::MarginY; return true;
        case "dptxbxtext"_word: {
            auto textBox = std::make_unique<RtfShape>();
            ParagraphReader text(reader_, ParagraphReader::Story);
            if (!reader_.StartSubReader(text)) return false;
            textBox->Text = text.takeContent();
            textBox->HorizontalAnchor = horizontalAnchor_;
            textBox->VerticalAnchor = verticalAnchor_;
            if (!textBox->Text.empty()) textBoxes_.push_back(std::move(textBox));
            return true;
        }
        default: break;
    }
    // The place of a text box stands behind its text.
    if (textBoxes_.empty() || !parameter.has_value()) return false;
    RtfShape& textBox = *textBoxes_.back();
    const auto set = [&](Number& edge, Number value) {
        if (!edge.has_value()) edge = value;
        return true;
    };
    switch (word.id) {
        case "dpx"_word: return set(textBox.Left, parameter);
        case "dpy"_word: return set(textBox.Top, parameter);
        case "dpxsize"_word: return set(textBox.Right, textBox.Left.value_or(0) + *parameter);
        case "dpysize"_word: return set(textBox.Bottom, textBox.Top.value_or(0) + *parameter);
        default: return false;
    }
}

void DrawingObjectReader::ExitReader() {
    for (std::unique_ptr<RtfShape>& textBox : textBoxes_) outer_.AddItem(std::move(textBox));
}

bool ShapeReader::ShapePropertyReader::ExecuteCommand(const Word& word, Number) {
    if (word.id == "sn"_word) return readText(reader_, name_);
    if (word.id != "sv"_word) return false;
    ShapePropertyValueReader value(reader_, shape_, form_, name_);
    return reader_.StartSubReader(value);
}

bool ShapeReader::ShapePropertyValueReader::ExecuteCommand(const Word& word, Number) {
    if (word.id != "pict"_word) return false;
    if (name_ != "pib") return reader_.Skip();
    PictureReader picture(reader_, shape_);
    return reader_.StartSubReader(picture);
}

void ShapeReader::ShapePropertyValueReader::ExitReader() {
    if (form_.set(name_, value_)) return;
    if (name_ == "metroBlob") {
        shape_.MetroBlob = std::move(value_);
    } else if (name_ == "wzDescription") {
        shape_.AlternativeText = std::move(value_);
    } else if (name_ == "gtextUNICODE") {
        shape_.ArtText = std::move(value_);
    } else if (name_ == "pWrapPolygonVertices") {
        shape_.WrapPolygon = parseShapePairs(value_);
    } else if (name_ == "gtextFont") {
        shape_.ArtFont = std::move(value_);
    } else if (name_ == "hspNext") {  // a box without another one behind it names itself
        const Number next = StringToInt(value_);
        shape_.TextGoesOn = next > 0 && shape_.ShapeId.has_value() && next != shape_.ShapeId;
    } else if (name_ == "fillShadeColors") {
        shape_.setGradientStops(parseGradientStops(value_));
    } else if (const ShapeProperty* property = findShapeProperty(name_)) {
        const Number number = StringToInt(value_);
        if (number.has_value()) shape_.*property->member = *number / property->scale;
    }
}

}  // namespace folioport::rtf
