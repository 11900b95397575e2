/*
 * Draws an annotation into its rectangle: first the appearance, if it is a stream, then the border
 * on top of it, if it has a width. Either may be absent without affecting the other.
 */
#include "components/pdfreader/content/forms/drawAnnotation.h"

#include "components/pdfreader/annotations/AnnotBorderStyle.h"
#include "components/pdfreader/content/forms/drawForms.h"
#include "components/pdfreader/document/PdfRect.h"

namespace folioport::pdfreader {
namespace {

void drawAppearance(GrInterpreter& interpreter, const PdfObject& form, const PdfRect& rect) {
    const Matrix own = matrixOfForm(form);
    // The box is measured after the form's own matrix. If it is 50 by 20 and the rectangle 100 by
    // 20, the scales are 2 and 1. A side of no length keeps the scale 1, which avoids a division
    // by zero.
    const Box box = own.around(boxOfForm(form).value_or(Box()));
    const Matrix fitting =
        Matrix::scaling(box.width > 0 ? rect.width() / box.width : 1, box.height > 0 ? rect.height() / box.height : 1);
    drawPlainForm(
        interpreter, form,
        own.then(Matrix::translation(-box.x, -box.y)).then(fitting).then(Matrix::translation(rect.x1, rect.y1)));
}

void drawBorder(GrInterpreter& interpreter, const AnnotBorderStyle& border, const PdfRect& rect) {
    GrState& state = interpreter.state();
    // Puts the whole state back at the end, so the border's paint and line don't reach what is
    // drawn next.
    const Restored saved(state);
    state.stroke = paintOf(border);
    state.line = lineOf(border);
    GrPath path;
    if (border.type() == AnnotBorderStyle::Type::underlined) {
        path.moveTo({rect.x1, rect.y1});
        path.lineTo({rect.x2, rect.y1});
    } else {
        path = GrPath::rectangle({rect.x1, rect.y1, rect.width(), rect.height()});
    }
    interpreter.paintPath(path, std::nullopt, true);
}

}  // namespace

GrPaint paintOf(const AnnotBorderStyle& border) {
    const auto [red, green, blue] = border.color();
    GrPaint paint;
    paint.setColor(GrRgbValue{toFixed(red), toFixed(green), toFixed(blue)}.toBgrValue());
    return paint;
}

GrLineState lineOf(const AnnotBorderStyle& border) {
    GrLineState line{.width = border.width()};
    // Lengths that are all zero give no dash, so such a border comes out solid.
    if (border.type() == AnnotBorderStyle::Type::dashed) line.dash = GrDash::create(border.dash(), 0);
    return line;
}

void drawAnnotation(GrInterpreter& interpreter, const PdfObject& appearance, const AnnotBorderStyle* border,
                    const PdfRect& rect) {
    if (appearance.isStream()) drawAppearance(interpreter, appearance, rect);
    if (border && border->width() > 0) drawBorder(interpreter, *border, rect);
}

}  // namespace folioport::pdfreader
