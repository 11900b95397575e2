#include "document/docxreader/drawings/shapes.h"

#include <algorithm>

#include "document/docxreader/elements.h"
#include "document/docxreader/text/OOXContentReader.h"

namespace folioport::document {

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
