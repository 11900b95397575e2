#include "components/pdfwriter/drawing/DrawingCalls.h"

#include "components/pdfwriter/calls/descriptions.h"

namespace folioport::pdfwriter {

using graphics::millimetresPerPoint;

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

void DrawingCalls::onLink(const std::string& target, const graphics::Box& box) {
    const CPdfPage& current = document().pages().GetCurrentPage();
    const graphics::Box area = state().transform.then(contentMatrixOf(current)).around(box);
    document().navigation().addLink(current, {area.x, area.y, area.right(), area.bottom()}, target);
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
