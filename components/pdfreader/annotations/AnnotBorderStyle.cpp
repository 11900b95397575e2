/*
 * Works out how an annotation is framed. A "BS" dictionary takes precedence, and the older
 * "Border" array is read only without one; the color comes from "C" in either case. Reads pass the
 * current member as the fallback, so entries that are missing or aren't numbers leave the class's
 * defaults in place.
 */
#include "components/pdfreader/annotations/AnnotBorderStyle.h"

#include "components/pdfreader/objects/PdfArray.h"

namespace folioport::pdfreader {

AnnotBorderStyle::AnnotBorderStyle(const PdfObject& annotation) {
    if (const PdfObject& style = annotation.dictGet("BS"); style.isDict())
        readStyle(style);
    else
        readBorder(annotation.dictGet("Border"));

    const PdfObject& color = annotation.dictGet("C");
    // Only three components are taken as a color; an array of one or four leaves the default.
    if (color.arrayLength() != color_.size()) return;
    for (std::size_t i = 0; i < color_.size(); ++i) color_[i] = color.arrayElement(i).asNumber(color_[i]);
}

void AnnotBorderStyle::readStyle(const PdfObject& style) {
    const std::string_view name = style.dictGet("S").asName();
    if (name == "D") type_ = Type::dashed;
    if (name == "B") type_ = Type::beveled;
    if (name == "I") type_ = Type::inset;
    if (name == "U") type_ = Type::underlined;
    width_ = style.dictGet("W").asNumber(width_);
    // Read whatever "S" says, so dash_ may be filled although type_ isn't dashed.
    readDash(style.dictGet("D"));
}

/// Two radii of the corners, the width, and perhaps the dashes.
void AnnotBorderStyle::readBorder(const PdfObject& border) {
    width_ = border.arrayElement(2).asNumber(width_);
    if (border.arrayElement(3).isArray()) {
        type_ = Type::dashed;
        readDash(border.arrayElement(3));
    } else if (border.arrayLength() > 3) {
        // A fourth element that isn't an array turns the frame off: [0 0 1 5] ends with width 0,
        // not 1.
        width_ = 0;
    }
}

void AnnotBorderStyle::readDash(const PdfObject& lengths) {
    constexpr int mostDashes = 64;
    for (const PdfObject& length : lengths.asArray().elements() | std::views::take(mostDashes))
        dash_.push_back(length.asNumber(1));
}

}  // namespace folioport::pdfreader
