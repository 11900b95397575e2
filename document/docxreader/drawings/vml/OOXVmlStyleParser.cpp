/*
 * Splits the "key:value;key:value" text of VML attributes and stores what it says in an RtfShape.
 * ParseStyle passes each pair to ParseDeclaration, which settles positions, sizes and flags in a
 * switch and looks other keys up in the table shapeProperties; the text box and art text styles
 * pick out their few keys themselves. Pairs take effect in the order they stand, and some read
 * fields that earlier ones set. The functions for lengths, fractions and colours at the end serve
 * the readers of geometry and look too.
 */
#include "document/docxreader/drawings/vml/OOXVmlStyleParser.h"

#include <algorithm>

#include "document/docxreader/drawings/shapes.h"
#include "document/docxreader/elements.h"
#include "document/model/drawings/shapeFields.h"
#include "platform/text/numbers.h"
#include "platform/text/textHash.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

// A relation that isn't known, such as "char", counts from the margin, so the anchor is set
// whatever the text says.
void setAnchor(Number& anchor, std::string_view relation, int page, int margin, int text) {
    if (relation == "page") {
        anchor = page;
    } else if (relation == "text" || relation == "line") {
        anchor = text;
    } else {
        anchor = margin;
    }
}

template <class Each>
void forEachDeclaration(std::string_view style, Each&& each) {
    while (!style.empty()) {
        const std::string_view declaration = style.substr(0, style.find(';'));
        // The last declaration may lack its semicolon; then size() + 1 would pass the end, and min
        // stops there.
        style.remove_prefix(std::min(declaration.size() + 1, style.size()));
        const std::size_t colon = declaration.find(':');
        if (colon != std::string_view::npos)
            each(trim(declaration.substr(0, colon)), trim(declaration.substr(colon + 1)));
    }
}

}  // namespace

void OOXVmlStyleParser::ParseStyle(RtfShape& shape, std::string_view style) {
    forEachDeclaration(style,
                       [&](std::string_view key, std::string_view value) { ParseDeclaration(shape, key, value); });
}

void OOXVmlStyleParser::parseTextBoxStyle(RtfShape& shape, std::string_view style, std::string_view shapeId) {
    forEachDeclaration(style, [&](std::string_view key, std::string_view value) {
        if (key == "mso-fit-shape-to-text") shape.FitToText = value == "t" || value == "true";
        // Upwards from mso-layout-flow-alt outranks layout-flow: it stays when it came first and
        // overwrites when it comes later, so the order of the two doesn't matter.
        if (key == "layout-flow" && shape.TextFlow != RtfShape::Upwards) ParseDeclaration(shape, key, value);
        if (key == "mso-layout-flow-alt" && value == "bottom-to-top") shape.TextFlow = RtfShape::Upwards;
        // A box without another one behind it names itself.
        if (key == "mso-next-textbox")
            shape.TextGoesOn = value.substr(std::min<std::size_t>(value.size(), 1)) != shapeId;
    });
}

void OOXVmlStyleParser::parseArtTextStyle(RtfShape& shape, std::string_view style) {
    forEachDeclaration(style, [&](std::string_view key, std::string_view value) {
        if (key == "font-weight") shape.ArtBold = value == "bold";
        if (key == "font-style") shape.ArtItalic = value == "italic";
        if (const auto names = piecesOf(value, "\"',"); key == "font-family" && !names.empty())
            shape.ArtFont = names.front();
    });
}

void OOXVmlStyleParser::ParseDeclaration(RtfShape& shape, std::string_view key, std::string_view value) {
    // Cases that return are done; the two anchors break, so the table below is searched for their
    // keys as well.
    switch (textHash(key)) {
        case "margin-left"_xml: moveTo(shape.Left, shape.Right, ParseLength(value)); return;
        case "margin-top"_xml: moveTo(shape.Top, shape.Bottom, ParseLength(value)); return;
        case "margin-right"_xml: shape.Right = ParseLength(value); return;
        case "margin-bottom"_xml: shape.Bottom = ParseLength(value); return;
        case "left"_xml: shape.RelativeLeft = leadingNumber(value); return;
        case "top"_xml: shape.RelativeTop = leadingNumber(value); return;
        case "right"_xml: shape.RelativeRight = leadingNumber(value); return;
        case "bottom"_xml: shape.RelativeBottom = leadingNumber(value); return;
        case "width"_xml:
            // A width is kept as a right edge, so it needs a left edge that is known already: with
            // Left at 200, "72pt" gives 200 + 1440 = 1640. Without a left edge it is dropped.
            if (shape.Left.has_value()) shape.Right = *shape.Left + ParseLength(value);
            if (shape.RelativeLeft.has_value()) shape.RelativeRight = *shape.RelativeLeft + ParseLength(value);
            return;
        case "height"_xml:
            if (shape.Top.has_value()) shape.Bottom = *shape.Top + ParseLength(value);
            if (shape.RelativeTop.has_value()) shape.RelativeBottom = *shape.RelativeTop + ParseLength(value);
            return;
        case "rotation"_xml:
            // With "fd" the number counts 65536ths of a degree already, otherwise whole degrees:
            // "90" becomes 90 * 65536 = 5898240. The product is taken in 64 bits, as large angles
            // would overflow 32.
            shape.Rotation = std::int64_t{leadingNumber(value)} * (value.ends_with("fd") ? 1 : 65536);
            if (shape.RelativeLeft.has_value() || shape.RelativeTop.has_value())
                shape.RelativeRotation = shape.Rotation;
            return;
        case "z-index"_xml:
            shape.ZOrder = leadingNumber(value);
            // Zero says nothing about the side of the text, so BelowText stays as it was.
            if (shape.ZOrder != 0) shape.BelowText = shape.ZOrder < 0;
            return;
        case "flip"_xml:
            if (value.find('x') != std::string_view::npos) shape.FlipHorizontal = 1;
            if (value.find('y') != std::string_view::npos) shape.FlipVertical = 1;
            return;
        case "visibility"_xml:
            if (value == "hidden") shape.Hidden = 1;
            return;
        case "mso-position-horizontal-relative"_xml:
            setAnchor(shape.HorizontalAnchor, value, RtfShape::PageX, RtfShape::MarginX, RtfShape::Column);
            break;
        case "mso-position-vertical-relative"_xml:
            setAnchor(shape.VerticalAnchor, value, RtfShape::PageY, RtfShape::MarginY, RtfShape::Paragraph);
            break;
        default: break;
    }
    // The search goes on after a match, so one key can fill several members. An empty key is
    // passed over, as it would match rows without a style name.
    for (const ShapeProperty& property : shapeProperties) {
        if (property.style != key || key.empty()) continue;
        if (property.codes.empty()) {
            // Rows without codes hold numbers, either lengths or the leading whole number. With
            // codes, a word that isn't among them leaves the member alone.
            shape.*property.member = property.scale == emuPerTwip ? ParseLength(value) : leadingNumber(value);
        } else if (const Number code = codeOf(property.codes, lowerCase(value)); code.has_value()) {
            shape.*property.member = code;
        }
    }
}

std::int64_t OOXVmlStyleParser::ParseLength(std::string_view text) { return measure(text).value_or(0); }

double OOXVmlStyleParser::ParseFraction(std::string_view text) {
    // The unit is cut off before the number is parsed: "16384f" gives 16384 / 65536 = 0.25, and
    // "25%" the same. Unreadable text gives 0.
    const double number = parseNumber<double>(trim(text.substr(0, text.find_first_of("f%")))).value_or(0);
    if (text.ends_with('f')) return number / 65536;
    return text.ends_with('%') ? number / 100 : number;
}

Number OOXVmlStyleParser::parseColor(std::string_view text) {
    const std::string_view name = text.substr(0, text.find(' '));
    std::optional<RtfColor> color;
    if (name.starts_with('#')) {
        std::string digits(name.substr(1));
        // The short form doubles each digit: "f00" becomes "ff0000".
        if (digits.size() == 3) digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
        color = RtfColor::fromHexString(digits);
    } else {
        color = RtfColor::FromPresetName(name);
    }
    return color ? shapeColor(*color) : Number();
}

}  // namespace folioport::document
