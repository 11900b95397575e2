#pragma once

#include <optional>
#include <variant>

#include "components/pdfwriter/page/CPdfPage.h"
#include "graphics/drawing/DrawingState.h"

namespace folioport::pdfwriter {

/// What fills or strokes: a colour or a pattern, and how opaque it is.
struct Paint {
    graphics::Rgba color;
    Reference pattern;
};

/// Sets paints and lines in a page's content, and writes an operator only when its value changes.
class PaintWriter {
public:
    PaintWriter(CPdfPage& page, CPdfXref& objects);

    void setFill(const Paint& paint);
    void setStroke(const Paint& paint);
    /// For pictures, which bring their own colours.
    void setFillAlpha(std::uint8_t alpha) { setAlphas(alpha, strokeAlpha_); }
    /// `scale` is how long a millimetre of the pen is in the content.
    void setLine(const graphics::CPen& pen, double scale);

private:
    struct Operators;

    void setColor(std::optional<Paint>& written, const Paint& paint, const Operators& operators);
    void setAlphas(std::uint8_t fill, std::uint8_t stroke);
    template <class Number>
    void setNumber(Number& written, Number value, std::string_view operatorName);
    void setDashes(const graphics::CPen& pen, double scale);

    ContentStream& content_;
    PageResources& resources_;
    CPdfXref& objects_;
    std::optional<Paint> fill_, stroke_;
    std::uint8_t fillAlpha_ = 255, strokeAlpha_ = 255;
    CPdfGState line_;
};

}  // namespace folioport::pdfwriter
