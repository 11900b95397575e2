/*
 * Builds the CSS-like style strings of a VML shape and of its text box. Each public function fills
 * a Style with "name:value" pairs in a fixed order and then takes the text out of it. Place and
 * size come first, from the first complete source that addPlace finds; position, rotation,
 * stacking and wrapping follow. Most properties get their name, unit and code names from the
 * shapeProperties table, and a field without a value is mostly skipped.
 */
#include "document/docxwriter/drawings/shapeStyle.h"

#include <algorithm>

#include "document/docxwriter/drawings/pictureSize.h"
#include "document/model/FieldTable.h"
#include "document/model/drawings/shapeFields.h"

namespace folioport::document {
namespace {

// Collects the pairs with semicolons between them. It keeps a reference to the shape, which must
// outlive it, and take() moves the text out, so that call comes last.
class Style {
public:
    explicit Style(const RtfShape& shape) : shape_(shape) {}

    void add(std::string_view name, std::string_view value) {
        if (!text_.empty()) text_ += ';';
        text_.append(name).append(":").append(value);
    }
    void addNumber(std::string_view name, std::int64_t value, std::string_view unit = {}) {
        add(name, std::to_string(value).append(unit));
    }
    // Twips as points with six decimals, whatever the locale.
    void addPoints(std::string_view name, std::int64_t twips) {
        // A twip is a twentieth of a point, or 50,000 millionths. The remainder is at most 19,
        // which gives 950,000, so the decimals never need more than six digits.
        std::string decimals = std::to_string(std::abs(twips) % 20 * 50'000);
        // Without leading zeros 1 twip would read as 0.50000 instead of 0.050000.
        decimals.insert(0, 6 - decimals.size(), '0');
        // The sign is written apart because the whole part may be 0: -10 twips give "-0.500000pt",
        // and -30 give "-1.500000pt".
        add(name, (twips < 0 ? "-" : "") + std::to_string(std::abs(twips) / 20) + "." + decimals + "pt");
    }
    // A property of the shape under its own name in a style. Says whether the shape has it.
    bool add(Number RtfShape::*member) {
        // The result of the search is dereferenced unchecked, so a member passed here must have an
        // entry in shapeProperties.
        const ShapeProperty& property = *std::ranges::find(shapeProperties, member, &ShapeProperty::member);
        const Number value = shape_.*member;
        if (!value.has_value()) return false;
        // A scale other than 1 marks a length, which is written as points from twips. Of the rest,
        // those without codes are plain numbers.
        if (property.scale != 1) {
            addPoints(property.style, *value);
        } else if (property.codes.empty()) {
            addNumber(property.style, *value);
        } else if (const std::string_view name = nameOf(property.codes, value); !name.empty()) {
            add(property.style, name);
        }
        // Also true for a code without a name, although nothing was written; addRelation then adds
        // no default either.
        return true;
    }

    std::string take() { return std::move(text_); }

private:
    const RtfShape& shape_;
    std::string text_;
};

bool areSet(std::initializer_list<Number> numbers) {
    return std::ranges::all_of(numbers, [](Number number) { return number.has_value(); });
}

void addPlace(Style& style, const RtfShape& shape) {
    // All four edges are needed, or the next source is tried. Left 720 and Right 2160 give a
    // margin-left of 36 points and a width of 72. A shape in the line gets only its size.
    if (areSet({shape.Left, shape.Top, shape.Right, shape.Bottom})) {
        if (!shape.InLine.isOn()) {
            style.add("position", "absolute");
            style.addPoints("margin-left", *shape.Left);
            style.addPoints("margin-top", *shape.Top);
            style.addPoints("margin-bottom", *shape.Bottom);
            style.addPoints("margin-right", *shape.Right);
        }
        style.addPoints("width", *shape.Right - *shape.Left);
        style.addPoints("height", *shape.Bottom - *shape.Top);
    } else if (areSet({shape.RelativeLeft, shape.RelativeTop, shape.RelativeRight, shape.RelativeBottom})) {
        // In the units of the group.
        style.add("position", "absolute");
        style.addNumber("left", *shape.RelativeLeft);
        style.addNumber("top", *shape.RelativeTop);
        style.addNumber("bottom", *shape.RelativeBottom);
        style.addNumber("right", *shape.RelativeRight);
        style.addNumber("width", *shape.RelativeRight - *shape.RelativeLeft);
        style.addNumber("height", *shape.RelativeBottom - *shape.RelativeTop);
    } else if (shape.Picture) {
        const PictureSize size = shownSize(*shape.Picture);
        // This has to come before the minimum below, which would turn a missing size into 1 point.
        if (size.width == 0 || size.height == 0) return;
        // Whole points, rounded down but at least 1, so a picture of 10 twips does not vanish.
        style.addNumber("width", std::max<std::int64_t>(size.width / 20, 1), "pt");
        style.addNumber("height", std::max<std::int64_t>(size.height / 20, 1), "pt");
    }
}

// Where no relation is given, a position is one in the text column, and an anchor says the rest.
void addRelation(Style& style, Number RtfShape::*relation, std::string_view name, Number position, Number anchor) {
    // The shape's own relation wins over the defaults below.
    if (style.add(relation)) return;
    if (position.has_value()) {
        style.add(name, "text");
    } else if (anchor == RtfShape::PageX) {
        style.add(name, "page");
    } else if (anchor == RtfShape::MarginX) {
        style.add(name, "margin");
    }
}

}  // namespace

std::string shapeStyle(const RtfShape& shape) {
    Style style(shape);
    addPlace(style, shape);
    style.add(&RtfShape::HorizontalPosition);
    style.add(&RtfShape::PercentHorizontalPosition);
    addRelation(style, &RtfShape::HorizontalRelation, "mso-position-horizontal-relative", shape.HorizontalPosition,
                shape.HorizontalAnchor);
    style.add(&RtfShape::VerticalPosition);
    style.add(&RtfShape::PercentVerticalPosition);
    addRelation(style, &RtfShape::VerticalRelation, "mso-position-vertical-relative", shape.VerticalPosition,
                shape.VerticalAnchor);
    style.add(&RtfShape::PercentWidth);
    style.add(&RtfShape::WidthRelation);
    style.add(&RtfShape::PercentHeight);
    style.add(&RtfShape::HeightRelation);

    // The shape's own rotation goes before the one relative to its group.
    const Number rotation = shape.Rotation.has_value() ? shape.Rotation : shape.RelativeRotation;
    // The field holds 65536ths of a degree: 2949120 gives 45. The division drops any part of a
    // degree.
    if (rotation.has_value()) style.addNumber("rotation", *rotation / 65536);
    if (shape.FlipHorizontal.isOn() || shape.FlipVertical.isOn())
        style.add("flip", !shape.FlipVertical.isOn() ? "x" : !shape.FlipHorizontal.isOn() ? "y" : "x y");
    if (shape.Hidden.isOn()) style.add("visibility", "hidden");

    // The place in the stack comes from HeightInStack, else from ZOrder, else it is 100. A
    // negative z-index puts the shape behind the text, so 5 becomes -5 there.
    const std::int64_t height = shape.HeightInStack.value_or(shape.ZOrder.value_or(100));
    style.addNumber("z-index", shape.BelowText == 1 ? -height : height);
    style.add(&RtfShape::WrapDistanceLeft);
    style.add(&RtfShape::WrapDistanceTop);
    style.add(&RtfShape::WrapDistanceRight);
    style.add(&RtfShape::WrapDistanceBottom);
    style.add(&RtfShape::TextWrap);
    style.add(&RtfShape::TextAnchor);
    return style.take();
}

std::string textBoxStyle(const RtfShape& shape) {
    Style style(shape);
    style.add(&RtfShape::TextFlow);
    // Upward text needs this second property besides the flow written from the table.
    if (shape.TextFlow == RtfShape::Upwards) style.add("mso-layout-flow-alt", "bottom-to-top");
    // Neither links between boxes nor smaller letters are written, so the first box must hold all.
    if (shape.FitToText.isOn() || shape.TextGoesOn) style.add("mso-fit-shape-to-text", "t");
    return style.take();
}

}  // namespace folioport::document
