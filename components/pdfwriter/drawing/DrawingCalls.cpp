#include "components/pdfwriter/drawing/DrawingCalls.h"

#include "components/pdfwriter/calls/descriptions.h"

namespace folioport::pdfwriter {

using graphics::millimetresPerPoint;

namespace {

/// `scale` leads from millimetres to points.
void addFrame(CPdfAnnotation& link, const graphics::CPen& pen, double scale, bool isLineBelow) {
    constexpr std::int32_t underlined = 4;
    const double width = std::round(pen.width() * scale * 100) / 100;
    std::array<std::uint16_t, 2> dash{};
    if (const std::vector<double> lengths = pen.dashes(); lengths.size() >= dash.size()) {
        for (std::size_t part = 0; part < dash.size(); ++part)
            dash[part] = std::clamp(std::round(lengths[part] * millimetresPerPoint * scale), 1.0, 1000.0);
    }
    link.SetLinkBorderStyle(width, dash[0], dash[1]);
    if (isLineBelow) link.SetArbBorderStyle(underlined, width, 0, 0);
    link.SetColor(pen.rgba());
}

}  // namespace

double DrawingCalls::Width() const {
    return currentPageIfAny() ? currentPageIfAny()->GetWidth() * millimetresPerPoint : RendererBase::Width();
}

double DrawingCalls::Height() const {
    return currentPageIfAny() ? currentPageIfAny()->GetHeight() * millimetresPerPoint : RendererBase::Height();
}

std::string DrawingCalls::LastError() const {
    const std::string ofCall = WriterCore::LastError();
    return ofCall.empty() ? RendererBase::LastError() : ofCall;
}

void DrawingCalls::onPageSize(double width, double height) {
    pages().GetCurrentPage().resize(width / millimetresPerPoint, height / millimetresPerPoint);
}

void DrawingCalls::onLink(const std::string& target, const graphics::Box& box, LinkFrame frame) {
    const CPdfPage& current = document().pages().GetCurrentPage();
    const graphics::Matrix toContent = state().transform.then(contentMatrixOf(current));
    const graphics::Box area = toContent.around(box);
    CPdfAnnotation& link =
        document().navigation().addLink(current, {area.x, area.y, area.right(), area.bottom()}, target);
    if (frame != noFrame) addFrame(link, state().pen, toContent.scale(), frame == lineBelow);
}

void DrawingCalls::onAnchor(const std::string& name, graphics::Point place) {
    const CPdfPage& current = document().pages().GetCurrentPage();
    const auto [x, y] = contentMatrixOf(current)(state().transform(place));
    document().navigation().addAnchor(current, name, {x, y});
}

void DrawingCalls::onAnnotation(const std::string& xml) { addLinksFromXml(open(), xml); }

void DrawingCalls::finishDrawing() {
    if (drawing_) drawing_->finish();
    drawing_.reset();
}

void DrawingCalls::forgetDocument() {
    drawing_.reset();
    resetState();
}

PageDrawing& DrawingCalls::drawing() {
    CPdfDocument& intact = document();
    if (drawing_) return *drawing_;
    require(hasPage(), CPdfError::invalidObject);
    return drawing_.emplace(intact, pages().GetCurrentPage());
}

}  // namespace folioport::pdfwriter
