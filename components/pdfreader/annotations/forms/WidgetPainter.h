#pragma once

#include <string>

#include "components/pdfreader/annotations/AnnotBorderStyle.h"
#include "components/pdfreader/annotations/forms/WidgetBox.h"

namespace folioport::pdfreader {

/// Writes the shapes of a widget, in the colours of its "MK".
class WidgetPainter {
public:
    WidgetPainter(std::string& content, const WidgetBox& box, const PdfObject& look)
        : content_(content), box_(box), look_(look) {}

    void writeRectangularBackground();
    void writeCircularBackground();
    /// It also clips what follows.
    void writeRectangularBorder(const AnnotBorderStyle& style);
    void writeCircularBorder(const AnnotBorderStyle& style);
    /// The mark of a radio button.
    void writeDot();

private:
    enum class Paint { fill, stroke };
    enum class Shade { darker = -1, plain = 0, lighter = 1 };

    bool hasBackground() const { return look_.dictGet("BG").arrayLength() > 0; }
    const PdfObject& borderColor() const;
    bool hasBorder() const { return box_.border > 0 && borderColor().arrayLength() > 0; }
    void writePen(const AnnotBorderStyle& style, double width);
    void writeBevel(Shade upperLeft, Shade lowerRight);
    void writeRoundBevel(double radius, Shade upperLeft, Shade lowerRight);
    void writeColor(const PdfObject& color, Paint paint, Shade shade = Shade::plain);
    void writeCircle(double radius, Paint paint);
    /// Half a circle: the upper left one, or with a negative radius the lower right one.
    void writeArc(double radius);
    /// The points count from the middle of the box.
    void writeMove(double x, double y);
    void writeCurve(double x1, double y1, double x2, double y2, double x3, double y3);

    std::string& content_;
    WidgetBox box_;
    const PdfObject& look_;
};

}  // namespace folioport::pdfreader
