/*
 * Writes the colour, opacity and line operators of a page's content, and skips those that would
 * change nothing. Each setter compares the wanted value with a member that mirrors what the
 * content has set, writes the operator on a difference, and only then updates the member. Fill and
 * stroke share setColor() through two sets of operators, and share setAlphas() because one
 * graphics state dictionary holds both opacities. A "Q" in the content takes settings back without
 * these members learning of it, so they fit only while the content stays at the level at which
 * they were written.
 */
#include "components/pdfwriter/drawing/PaintWriter.h"

#include <numeric>

namespace folioport::pdfwriter {

namespace {

// Neighbouring byte values lie 1/255, about 0.0039, apart, so four decimals keep all 256 of them
// distinct.
constexpr int colorDecimals = 4;

double shareOf(std::uint8_t byte) { return byte / 255.0; }

double toThousandths(double length) { return std::round(length * 1000) / 1000; }

// Opacity is left out by giving both the same alpha, since setAlphas() compares it separately.
// Under a pattern the colour does not count either.
bool hasSameColor(const Paint& one, Paint other) {
    other.color.alpha = one.color.alpha;
    return one.pattern == other.pattern && (one.pattern || one.color == other.color);
}

// PDF has the two shapes that follow the plain one in the other order.

std::int32_t lineCapOf(const graphics::CPen& pen) {
    // PDF has one cap for both ends of a line, so the pen's start cap decides.
    return pen.startCap == IKwRenderer::roundCap ? 1 : pen.startCap == IKwRenderer::squareCap ? 2 : 0;
}

std::int32_t lineJoinOf(const graphics::CPen& pen) {
    return pen.join == IKwRenderer::roundJoin ? 1 : pen.join == IKwRenderer::bevelJoin ? 2 : 0;
}

}  // namespace

struct PaintWriter::Operators {
    std::string_view gray, rgb, space, pattern;
};

// The line settings start as a copy of the page's state. The paints start unknown, so the first
// fill and the first stroke write their colour. Both alphas start at 255, which requires content
// that is still opaque here.
PaintWriter::PaintWriter(CPdfPage& page, CPdfXref& objects)
    : content_(page.directContent()), resources_(page.resources()), objects_(objects), line_(page.state()) {}

void PaintWriter::setFill(const Paint& paint) {
    setColor(fill_, paint, {"g", "rg", "cs", "scn"});
    setAlphas(paint.color.alpha, strokeAlpha_);
}

void PaintWriter::setStroke(const Paint& paint) {
    setColor(stroke_, paint, {"G", "RG", "CS", "SCN"});
    setAlphas(fillAlpha_, paint.color.alpha);
}

void PaintWriter::setColor(std::optional<Paint>& written, const Paint& paint, const Operators& operators) {
    if (written && hasSameColor(*written, paint)) return;
    const graphics::Rgba color = paint.color;
    if (paint.pattern) {
        // "g" and "rg" also select their colour space, so after a plain colour the pattern space
        // must be chosen anew. From one pattern to the next it still holds.
        if (!written || !written->pattern) content_.name("Pattern").write(operators.space);
        content_.name(resources_.nameOf(ResourceKind::pattern, paint.pattern)).write(operators.pattern);
    } else if (color.red == color.green && color.green == color.blue) {
        content_.real(shareOf(color.red), colorDecimals).write(operators.gray);
    } else {
        for (const std::uint8_t part : {color.red, color.green, color.blue})
            content_.real(shareOf(part), colorDecimals);
        content_.write(operators.rgb);
    }
    written = paint;
}

void PaintWriter::setAlphas(std::uint8_t fill, std::uint8_t stroke) {
    if (fill == fillAlpha_ && stroke == strokeAlpha_) return;
    // Some pages change them for each path, so they are found by less than the dictionary's text.
    const std::string alphas = {'g', 's', static_cast<char>(fill), static_cast<char>(stroke)};
    const Reference state = objects_.findOrAdd(alphas, [&] {
        objects_.requireVersion(Version::pdf14);
        return objects_.findOrAdd(
            CPdfDict{{"Type", Name{"ExtGState"}}, {"CA", shareOf(stroke)}, {"ca", shareOf(fill)}});
    });
    content_.name(resources_.nameOf(ResourceKind::extGState, state)).write("gs");
    fillAlpha_ = fill;
    strokeAlpha_ = stroke;
}

template <class Number>
void PaintWriter::setNumber(Number& written, Number value, std::string_view operatorName) {
    if (value == written) return;
    content_.real(value).write(operatorName);
    written = value;
}

void PaintWriter::setLine(const graphics::CPen& pen, double scale) {
    constexpr double largestMiterLimit = 1e6;
    setNumber(line_.lineWidth, toThousandths(pen.width() * scale), "w");
    setNumber(line_.lineCap, lineCapOf(pen), "J");
    setNumber(line_.lineJoin, lineJoinOf(pen), "j");
    setNumber(line_.miterLimit, std::min(pen.miter(), largestMiterLimit), "M");
    // The width is in millimetres but the dashes are in points, hence the second factor: at 2.8346
    // points per millimetre it comes to 1, and a dash of 3 stays 3.
    setDashes(pen, scale * graphics::millimetresPerPoint);
}

void PaintWriter::setDashes(const graphics::CPen& pen, double scale) {
    constexpr double shortestPeriod = 0.01;  // finer dashes look solid, and would keep a viewer busy
    std::vector<double> dashes = pen.dashes();
    for (double& length : dashes) length = toThousandths(length * scale);
    // Viewers disagree on the phase of an odd number of lengths.
    for (std::size_t index = 0, count = dashes.size(); count % 2 == 1 && index < count; ++index) {
        dashes.push_back(dashes[index]);
    }
    const double period = std::accumulate(dashes.begin(), dashes.end(), 0.0);
    double phase = 0;
    // This also catches a pen without dashes, whose period of 0 would make fmod() return NaN.
    if (period < shortestPeriod) {
        dashes.clear();
    } else {
        phase = std::fmod(pen.dashOffset * scale, period);
        // fmod() keeps the sign of the offset: -1 in a period of 6 gives -1, which becomes the
        // equivalent phase 5.
        phase = toThousandths(phase < 0 ? phase + period : phase);
    }
    if (dashes == line_.dash && phase == line_.dashPhase) return;
    content_.allOrNothing([&] {
        content_.text() += '[';
        for (const double length : dashes) content_.real(length);
        content_.text() += ']';
        content_.real(phase).write("d");
    });
    line_.dash = std::move(dashes);
    line_.dashPhase = phase;
}

}  // namespace folioport::pdfwriter
