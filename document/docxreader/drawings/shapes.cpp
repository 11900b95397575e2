#include "document/docxreader/drawings/shapes.h"

#include <algorithm>

#include "document/docxreader/elements.h"
#include "document/docxreader/text/OOXContentReader.h"

namespace folioport::document {
namespace {

// The length of what a place relates to, in one direction of a page with two margins.
std::int64_t lengthOf(Number relation, Number page, Number firstMargin, Number lastMargin) {
    switch (relation.value_or(RtfShape::Margin)) {
        case RtfShape::Page: return page.value_or(0);
        case RtfShape::FirstMargin:
        case RtfShape::InnerMargin: return firstMargin.value_or(0);
        case RtfShape::LastMargin:
        case RtfShape::OuterMargin: return lastMargin.value_or(0);
        default: return page.value_or(0) - firstMargin.value_or(0) - lastMargin.value_or(0);
    }
}

void place(Number thousandths, Number alignment, std::int64_t length, Number& first, Number& last) {
    constexpr std::int64_t most = 10'000;  // one beyond it stands for "none"
    const std::int64_t room = length - (last.value_or(0) - first.value_or(0));
    switch (alignment.value_or(RtfShape::Absolute)) {
        case RtfShape::LeftOrTop:
        case RtfShape::Inside: moveTo(first, last, 0); break;
        case RtfShape::Center: moveTo(first, last, room / 2); break;
        case RtfShape::RightOrBottom:
        case RtfShape::Outside: moveTo(first, last, room); break;
        default:
            if (thousandths.has_value() && std::abs(*thousandths) <= most)
                moveTo(first, last, *thousandths * length / 1000);
    }
}

}  // namespace

void placeOnPage(RtfShape& shape, const RtfSectionProperty& page) {
    place(shape.PercentHorizontalPosition, shape.HorizontalPosition,
          lengthOf(shape.HorizontalRelation, page.PageWidth, page.MarginLeft, page.MarginRight), shape.Left,
          shape.Right);
    // How high the paragraph or the line is nobody knows yet.
    const bool isInText =
        shape.VerticalRelation == RtfShape::TextColumn || shape.VerticalRelation == RtfShape::CharacterOrLine;
    place(shape.PercentVerticalPosition, isInText ? Number() : shape.VerticalPosition,
          lengthOf(shape.VerticalRelation, page.PageHeight, page.MarginTop, page.MarginBottom), shape.Top,
          shape.Bottom);
}

void setFlag(Number& field, pugi::xml_node node, const char* attribute) {
    const std::string_view value = valueOf(node, attribute);
    if (!value.empty()) field = value != "f" && isOn(value);
}

std::vector<std::string_view> piecesOf(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find_first_of(separators));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        if (!piece.empty()) pieces.push_back(piece);
    }
    return pieces;
}

void moveTo(Number& first, Number& last, std::int64_t place) {
    if (last.has_value()) last = *last + place - first.value_or(0);
    first = place;
}

void addShape(RtfParagraph& paragraph, ShapeItem item) {
    std::visit([&](auto& shape) { paragraph.AddItem(std::move(shape)); }, item);
}

void setPicture(RtfShape& shape, std::unique_ptr<RtfPicture> picture, std::int64_t width, std::int64_t height,
                const PictureCrop& crop) {
    PictureFiles::resize(*picture, width, height, crop);
    if (crop.isUsable()) {
        constexpr double whole = 65536;
        const auto set = [](Number& field, double share) {
            if (share != 0) field = static_cast<std::int64_t>(std::max(share, -1000.0) * whole);
        };
        set(shape.CropFromLeft, crop.left);
        set(shape.CropFromTop, crop.top);
        set(shape.CropFromRight, crop.right);
        set(shape.CropFromBottom, crop.bottom);
    }
    shape.ShapeType = RtfShape::PictureFrame;
    shape.Filled = shape.Stroked = 0;
    shape.Picture = std::move(picture);
}

TextItemContainer readTextBox(const OOXReaderParameter& parameter, pugi::xml_node content, std::int64_t width) {
    if (!content) return {};
    constexpr std::int64_t margins = 288;
    OOXReaderParameter inner = parameter.outsideTables();
    if (width > 2 * margins) inner.textWidth = width - margins;
    return OOXContentReader::Parse(inner, content);
}

}  // namespace folioport::document
