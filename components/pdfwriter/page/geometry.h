#pragma once

// Places on a page, in points from its lower left corner.

namespace folioport::pdfwriter {

struct PdfPoint {
    double x = 0;
    double y = 0;
};

struct PdfBox {
    double left = 0;
    double bottom = 0;
    double right = 0;
    double top = 0;
};

/// The operands of "cm" and "Tm".
struct PdfMatrix {
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    PdfPoint apply(PdfPoint point) const { return {point.x * a + point.y * c + e, point.x * b + point.y * d + f}; }

    /// First this matrix, then `next`.
    PdfMatrix then(const PdfMatrix& next) const {
        const PdfPoint origin = next.apply({e, f});
        return {a * next.a + b * next.c,
                a * next.b + b * next.d,
                c * next.a + d * next.c,
                c * next.b + d * next.d,
                origin.x,
                origin.y};
    }
};

}  // namespace folioport::pdfwriter
