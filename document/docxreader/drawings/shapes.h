#pragma once

#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/drawings/PictureFiles.h"
#include "document/model/RtfDocument.h"

// What the readers of both kinds of drawings do.

namespace folioport::document {

inline RtfShape& shapeOf(ShapeItem& item) {
    return std::visit([](auto& pointer) -> RtfShape& { return *pointer; }, item);
}

/// Drawings also write "t" and "f". A flag that is missing changes nothing.
void setFlag(Number& field, pugi::xml_node node, const char* attribute);

/// What stands between any of the separators, without empty pieces.
std::vector<std::string_view> piecesOf(std::string_view text, std::string_view separators);

/// Gives the first of two opposite edges a place; a size that was given before goes along.
void moveTo(Number& first, Number& last, std::int64_t place);

/// A place that is given by an alignment or in thousandths is also told in twips, since few programs read those.
void placeOnPage(RtfShape& shape, const RtfSectionProperty& page);

void addShape(RtfParagraph& paragraph, ShapeItem item);

/// Lets a shape show nothing but keep its room, as for a chart or a picture that is missing.
inline void makeEmptyFrame(RtfShape& shape) {
    shape.ShapeType = RtfShape::Rectangle;
    shape.Filled = shape.Stroked = 0;
}

/// Makes a shape the frame of a picture at its shown size, without fill and line; the crop stands in both.
void setPicture(RtfShape& shape, std::unique_ptr<RtfPicture> picture, std::int64_t width, std::int64_t height,
                const PictureCrop& crop);

/// The story of a text box, from its "w:txbxContent". `width` is that of the box, in twips.
TextItemContainer readTextBox(const OOXReaderParameter& parameter, pugi::xml_node content, std::int64_t width);

/// A colour as shapes have it.
inline Number shapeColor(const RtfColor& color) { return color.Red + 0x100 * color.Green + 0x10000 * color.Blue; }

}  // namespace folioport::document
