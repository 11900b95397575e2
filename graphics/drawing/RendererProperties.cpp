/*
 * Holds the setters that do more than store one value. Descriptions in XML are read into the
 * records of the drawing state, and gradients are checked before they are kept. The transform
 * comes either from a matrix or from an angle, flips and a box; both ways write the same matrix,
 * and the flags remember which one was used last.
 */
#include "graphics/drawing/RendererProperties.h"

#include "graphics/drawing/descriptors.h"

namespace folioport::graphics {
namespace {

// Bits that can be combined: 3 flips both ways.
enum CommandFlags : std::uint32_t { flipHorizontally = 1, flipVertically = 2, matrixGoverns = 16 };

template <class Record>
HRESULT describe(Record& record, const std::string& xml) {
    readDescriptor(xml, record);
    return S_OK;
}

}  // namespace

HRESULT RendererProperties::SetPen(const std::string& xml) { return describe(state_.pen, xml); }
HRESULT RendererProperties::SetBrush(const std::string& xml) { return describe(state_.brush, xml); }
HRESULT RendererProperties::SetFont(const std::string& xml) { return describe(state_.font, xml); }
HRESULT RendererProperties::SetShadow(const std::string& xml) { return describe(state_.shadow, xml); }
HRESULT RendererProperties::SetEdgeText(const std::string& xml) { return describe(state_.edge, xml); }

HRESULT RendererProperties::PenDashPattern(std::span<const double> pattern) {
    // Copies the numbers, so the giver's memory may go afterwards. An empty span clears the
    // pattern.
    state_.pen.dashPattern.assign(pattern.begin(), pattern.end());
    return S_OK;
}

HRESULT RendererProperties::BrushRect(std::int32_t enabled, double left, double top, double width, double height) {
    state_.brush.hasRectangle = enabled;
    return set(state_.brush.rectangle, Box{left, top, width, height});
}

HRESULT RendererProperties::SetBrushGradient(std::shared_ptr<const Gradient> gradient) {
    if (!gradient || gradient->stops.empty()) return E_INVALIDARG;
    const Gradient& g = *gradient;
    // NaN fails both comparisons and is refused.
    const auto inRange = [](const GradientStop& stop) { return stop.position >= 0 && stop.position <= 1; };
    // Stops must be in order, but equal positions pass: 0, 0.5, 0.5, 1 is fine, while 0, 0.6, 0.5
    // is not. A refusal leaves the former gradient and brush type.
    if (!std::isfinite(g.x0 + g.y0 + g.r0 + g.x1 + g.y1 + g.r1) || !Matrix::from(g.matrix).isFinite() ||
        !std::ranges::all_of(g.stops, inRange) || !std::ranges::is_sorted(g.stops, {}, &GradientStop::position)) {
        return E_INVALIDARG;
    }
    state_.brush.lastGradient = std::move(gradient);
    return SetBrushType(gradientBrush);
}

HRESULT RendererProperties::GetCommandParams(double& angle, double& left, double& top, double& width, double& height,
                                             std::uint32_t& flags) {
    angle = commandParams_.angle;
    left = commandParams_.box.x;
    top = commandParams_.box.y;
    width = commandParams_.box.width;
    height = commandParams_.box.height;
    flags = commandParams_.flags;
    return S_OK;
}

HRESULT RendererProperties::SetCommandParams(double angle, double left, double top, double width, double height,
                                             std::uint32_t flags) {
    commandParams_ = {angle, {left, top, width, height}, flags};
    // The box and angle are stored, but the matrix stays, so parameters read after SetTransform
    // can be set again without undoing it. Only exactly 16 does this; 17 flips horizontally.
    if (flags == matrixGoverns) return S_OK;
    const Matrix flips = Matrix::scaling(flags & flipHorizontally ? -1 : 1, flags & flipVertically ? -1 : 1);
    // The turn comes first, then the flips, both about the centre: for a box at 10, 20 of 100 by
    // 40 the point (60, 40) stays in place.
    const Matrix turn = Matrix::rotation(angle * radiansPerDegree).then(flips);
    return set(state_.transform, turn.about(commandParams_.box.centre()));
}

HRESULT RendererProperties::SetTransform(double a, double b, double c, double d, double e, double f) {
    // The angle and box keep their old values; the flag tells that they no longer describe the
    // transform.
    commandParams_.flags = matrixGoverns;
    return set(state_.transform, Matrix{a, b, c, d, e, f});
}

HRESULT RendererProperties::GetTransform(double& a, double& b, double& c, double& d, double& e, double& f) {
    const Matrix& m = state_.transform;
    std::tie(a, b, c, d, e, f) = std::tie(m.a, m.b, m.c, m.d, m.e, m.f);
    return S_OK;
}

}  // namespace folioport::graphics
