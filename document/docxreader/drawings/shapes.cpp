#include "document/docxreader/drawings/shapes.h"

#include <algorithm>

#include "document/docxreader/elements.h"
#include "document/docxreader/text/OOXContentReader.h"

namespace folioport::document {
namespace {

// What a place relates to, in one direction of a page with two margins.
struct Area {
    std::int64_t start = 0;  // of a margin, from the page's edge; all others start at the shape's anchor
    std::int64_t length = 0;
    bool isMargin = false;
};

Area areaOf(Number relation, Number page, Number firstMargin, Number lastMargin) {
    const std::int64_t all = page.value_or(0), first = firstMargin.value_or(0), last = lastMargin.value_or(0);
    switch (relation.value_or(RtfShape::Margin)) {
        case RtfShape::Page: return {0, all};
        case RtfShape::FirstMargin:
        case RtfShape::InnerMargin: return {0, first, true};
        case RtfShape::LastMargin:
        case RtfShape::OuterMargin: return {all - last, last, true};
        default: return {0, all - first - last};
    }
}

void place(Number thousandths, Number alignment, const Area& area, Number& first, Number& last, Number& anchor) {
    constexpr std::int64_t most = 10'000;  // one beyond it stands for "none"
    const std::int64_t room = area.length - (last.value_or(0) - first.value_or(0));
    switch (alignment.value_or(RtfShape::Absolute)) {
        case RtfShape::LeftOrTop:
        case RtfShape::Inside: moveTo(first, last, 0); break;
        case RtfShape::Center: moveTo(first, last, room / 2); break;
        case RtfShape::RightOrBottom:
        case RtfShape::Outside: moveTo(first, last, room); break;
        default:
            if (!thousandths.has_value() || std::abs(*thousandths) > most) break;
            moveTo(first, last, area.start + *thousandths * area.length / 1000);
            static_assert(int{RtfShape::PageX} == int{RtfShape::PageY});
            if (area.isMargin) anchor = RtfShape::PageX;
    }
}

}  // namespace

void placeOnPage(RtfShape& shape, const RtfSectionProperty& page) {
    place(shape.PercentHorizontalPosition, shape.HorizontalPosition,
          areaOf(shape.HorizontalRelation, page.PageWidth, page.MarginLeft, page.MarginRight), shape.Left, shape.Right,
          shape.HorizontalAnchor);
    // How high the paragraph or the line is nobody knows yet.
    const bool isInText =
        shape.VerticalRelation == RtfShape::TextColumn || shape.VerticalRelation == RtfShape::CharacterOrLine;
    place(shape.PercentVerticalPosition, isInText ? Number() : shape.VerticalPosition,
          areaOf(shape.VerticalRelation, page.PageHeight, page.MarginTop, page.MarginBottom), shape.Top, shape.Bottom,
          shape.VerticalAnchor);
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
