/*
 * Writes the path and colour operators for a widget's background, its border and the dot of a
 * radio button. Colours come from "BG" and "BC", and the length of a colour's array picks grey,
 * RGB or CMYK; without a colour the shape is left out. Later operators paint over earlier ones, so
 * the background has to be written before the border. Round shapes are centred in the box and
 * sized by its shorter side.
 */
#include "components/pdfreader/annotations/forms/WidgetPainter.h"

#include <algorithm>
#include <numbers>

#include "components/pdfreader/objects/format.h"

namespace folioport::pdfreader {

namespace {

/// How far the control points of a quarter circle lie from its ends, as a share of the radius.
constexpr double quarterCircleHandle = 0.55228475;
constexpr double radioDotRadius = 0.2;  // as a share of the shorter side

}  // namespace

void WidgetPainter::writeRectangularBackground() {
    if (!hasBackground()) return;
    writeColor(look_.dictGet("BG"), Paint::fill);
    appendFormat(content_, "0 0 {0:.2f} {1:.2f} re f\n", box_.width, box_.height);
}

void WidgetPainter::writeCircularBackground() {
    if (!hasBackground()) return;
    writeColor(look_.dictGet("BG"), Paint::fill);
    writeCircle(std::min(box_.width, box_.height) / 2, Paint::fill);
}

void WidgetPainter::writeRectangularBorder(const AnnotBorderStyle& style) {
    using enum AnnotBorderStyle::Type;
    if (!hasBorder()) return;
    const double width = box_.border;
    switch (style.type()) {
        case solid:
        case dashed:
            writePen(style, width);
            // A pen paints half its width on either side of the path, so the path lies half a
            // width inside. With a border of 2 in a box of 100 by 20 it is "1 1 98 18", and the
            // stroke reaches exactly to the edge.
            appendFormat(content_, "{0:.2f} {0:.2f} {1:.2f} {2:.2f} re s\n", width / 2, box_.width - width,
                         box_.height - width);
            break;
        case beveled: writeBevel(Shade::lighter, Shade::darker); break;
        case inset: writeBevel(Shade::darker, Shade::lighter); break;
        case underlined:
            writePen(style, width);
            appendFormat(content_, "0 0 m {0:.2f} 0 l s\n", box_.width);
            break;
    }
    // Narrows the clip to the space inside the border, so that a text that is too long can't cover
    // it. It lasts until the graphics state is restored, and isn't set when there is no border.
    appendFormat(content_, "{0:.2f} {0:.2f} {1:.2f} {2:.2f} re W n\n", width, box_.innerWidth(), box_.innerHeight());
}

void WidgetPainter::writeCircularBorder(const AnnotBorderStyle& style) {
    using enum AnnotBorderStyle::Type;
    if (!hasBorder()) return;
    const double radius = std::min(box_.width, box_.height) / 2;
    // A bevel splits the border into a plain outer ring and a shaded inner one. With a radius of
    // 20 and a border of 4, both are 2 wide: the outer stroke runs at 19 and covers 18 to 20, the
    // inner one runs at 17 and covers 16 to 18.
    const double width = style.type() == beveled || style.type() == inset ? box_.border / 2 : box_.border;
    writePen(style, width);
    writeCircle(radius - width / 2, Paint::stroke);
    const double innerRadius = radius - 3 * width / 2;
    if (style.type() == beveled) writeRoundBevel(innerRadius, Shade::lighter, Shade::darker);
    if (style.type() == inset) writeRoundBevel(innerRadius, Shade::darker, Shade::lighter);
}

void WidgetPainter::writeDot() {
    const PdfObject& color = look_.dictGet("BC");
    if (color.arrayLength() == 0) return;
    writeColor(color, Paint::fill);
    writeCircle(radioDotRadius * std::min(box_.width, box_.height), Paint::fill);
}

const PdfObject& WidgetPainter::borderColor() const {
    const PdfObject& color = look_.dictGet("BC");
    // A widget that has only a background colour gets its border in that colour, which still shows
    // when it is shaded as a bevel.
    return color.arrayLength() > 0 ? color : look_.dictGet("BG");
}

void WidgetPainter::writePen(const AnnotBorderStyle& style, double width) {
    if (style.type() == AnnotBorderStyle::Type::dashed) {
        content_ += "[";
        for (const double length : style.dash()) appendFormat(content_, " {0:.2f}", length);
        // The dash pattern is part of the graphics state, so it applies to every later stroke
        // until it is replaced or restored.
        content_ += "] 0 d\n";
    }
    appendFormat(content_, "{0:.2f} w\n", width);
    writeColor(borderColor(), Paint::stroke);
}

// Fills two L-shaped pieces that meet at the lower left and upper right corners. In a box of 100
// by 20 with a border of 2, the upper left one runs through 0 0, 0 20, 100 20, 98 18, 2 18 and 2
// 2.
void WidgetPainter::writeBevel(Shade upperLeft, Shade lowerRight) {
    const double width = box_.width;
    const double height = box_.height;
    const double border = box_.border;
    // The part that both pieces share: across the upper right corner, then back along the inside
    // to the lower left. Only the inner corner between them differs.
    const auto writeSide = [&](double innerX, double innerY) {
        appendFormat(content_, "{0:.2f} {1:.2f} l\n", width, height);
        appendFormat(content_, "{0:.2f} {1:.2f} l\n", width - border, height - border);
        appendFormat(content_, "{0:.2f} {1:.2f} l\n{2:.2f} {2:.2f} l\nf\n", innerX, innerY, border);
    };
    writeColor(borderColor(), Paint::fill, upperLeft);
    appendFormat(content_, "0 0 m\n0 {0:.2f} l\n", height);
    writeSide(border, height - border);
    writeColor(borderColor(), Paint::fill, lowerRight);
    appendFormat(content_, "0 0 m\n{0:.2f} 0 l\n", width);
    writeSide(width - border, border);
}

// Sets colours only; the strokes keep the pen width that the caller has written.
void WidgetPainter::writeRoundBevel(double radius, Shade upperLeft, Shade lowerRight) {
    writeColor(borderColor(), Paint::stroke, upperLeft);
    writeArc(radius);
    writeColor(borderColor(), Paint::stroke, lowerRight);
    writeArc(-radius);
}

void WidgetPainter::writeColor(const PdfObject& color, Paint paint, Shade shade) {
    const bool isCmyk = color.arrayLength() >= 4;
    const bool isRgb = color.arrayLength() == 3;
    // A shade lies halfway to white or black. CMYK counts ink, so there lighter means towards 0: a
    // value of 0.4 becomes 0.7 when lightened in RGB, but 0.2 in CMYK.
    const double towards = (shade == Shade::lighter) != isCmyk ? 1 : 0;
    for (std::size_t i = 0; i < (isCmyk ? 4 : isRgb ? 3 : 1); ++i) {
        const double value = color.arrayElement(i).asNumber();
        appendFormat(content_, "{0:.2f} ", shade == Shade::plain ? value : (value + towards) / 2);
    }
    // Lower-case operators set the colour for fills, upper-case ones that for strokes.
    if (paint == Paint::fill)
        content_ += isCmyk ? "k\n" : isRgb ? "rg\n" : "g\n";
    else
        content_ += isCmyk ? "K\n" : isRgb ? "RG\n" : "G\n";
}

void WidgetPainter::writeCircle(double radius, Paint paint) {
    const double handle = quarterCircleHandle * radius;
    // Four quarter curves, counterclockwise from the rightmost point.
    writeMove(radius, 0);
    writeCurve(radius, handle, handle, radius, 0, radius);
    writeCurve(-handle, radius, -radius, handle, -radius, 0);
    writeCurve(-radius, -handle, -handle, -radius, 0, -radius);
    writeCurve(handle, -radius, radius, -handle, radius, 0);
    content_ += paint == Paint::fill ? "f\n" : "s\n";
}

void WidgetPainter::writeArc(double radius) {
    // The arc starts on the diagonal, where the handle splits evenly between x and y. For a radius
    // of 10 the corner is 7.07, and the first control point lies at 3.17 and 10.98.
    const double corner = radius / std::numbers::sqrt2;
    const double near = (1 - quarterCircleHandle) * corner;
    const double far = (1 + quarterCircleHandle) * corner;
    writeMove(corner, corner);
    writeCurve(near, far, -near, far, -corner, corner);
    writeCurve(-far, near, -far, -near, -corner, -corner);
    // Strokes without closing the path; closing it would draw a line across the circle.
    content_ += "S\n";
}

void WidgetPainter::writeMove(double x, double y) {
    appendFormat(content_, "{0:.2f} {1:.2f} m\n", box_.width / 2 + x, box_.height / 2 + y);
}

void WidgetPainter::writeCurve(double x1, double y1, double x2, double y2, double x3, double y3) {
    const double x = box_.width / 2;
    const double y = box_.height / 2;
    appendFormat(content_, "{0:.2f} {1:.2f} {2:.2f} {3:.2f} {4:.2f} {5:.2f} c\n", x + x1, y + y1, x + x2, y + y2,
                 x + x3, y + y3);
}

}  // namespace folioport::pdfreader
