/*
 * Takes drawing commands in millimetres and passes them to a PageDrawing for the current page,
 * made when the first command needs it. Between BeginKept and EndKept they go to a separate sheet
 * instead, which then becomes a form that DrawKept can draw again by its name. Links and anchors
 * bypass the drawing and go to the document's navigation. A page's drawing has to be finished
 * before another page's can begin, because drawing() returns the open one.
 */
#include "components/pdfwriter/drawing/DrawingCalls.h"

#include "components/pdfwriter/calls/descriptions.h"

namespace folioport::pdfwriter {

using graphics::millimetresPerPoint;

namespace {

/// `scale` leads from millimetres to points.
void addFrame(CPdfAnnotation& link, IKwRenderer::LinkFrame frame, const graphics::CPen& pen, double scale) {
    constexpr std::int32_t underlined = 4;
    // Rounded to hundredths of a point: a pen of 0.5 mm at 2.8346 points per millimetre gives
    // 1.42.
    const double width = std::round(pen.width() * scale * 100) / 100;
    std::array<std::uint16_t, 2> dash{};
    if (const std::vector<double> lengths = pen.dashes(); lengths.size() >= dash.size()) {
        // Just the first two lengths are used. The limits keep a short dash from rounding to 0 and
        // a long one within 16 bits.
        for (std::size_t part = 0; part < dash.size(); ++part)
            dash[part] = std::clamp(std::round(lengths[part] * millimetresPerPoint * scale), 1.0, 1000.0);
    }
    link.SetLinkBorderStyle(width, dash[0], dash[1]);
    if (frame & IKwRenderer::lineBelow) link.SetArbBorderStyle(underlined, width, 0, 0);
    link.SetColor(pen.rgba());
    if (frame & IKwRenderer::printedFrame) link.SetPrinted();
}

CPdfPage& asLargeAs(const CPdfPage& page, CPdfPage& sheet) {
    // The size has to be there before the PageDrawing is made, since its constructor derives the
    // matrix from it.
    sheet.resize(page.GetWidth(), page.GetHeight());
    return sheet;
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

DrawingCalls::Keeping::Keeping(CPdfDocument& document, const CPdfPage& page, const std::string& name)
    : name(name), sheet(document.objects()), drawing(document, asLargeAs(page, sheet)) {}

/// A form has the state of its page, and in one on a page with a larger unit patterns would lie elsewhere.
bool DrawingCalls::isPlainPage() const {
    const CPdfPage* page = currentPageIfAny();
    return page && page->userUnit() == 1 && page->state() == CPdfGState();
}

HRESULT DrawingCalls::DrawKept(const std::string& name) {
    const auto kept = forms_.find(name);
    // S_FALSE tells that nothing was drawn: the name is unknown or the page isn't plain.
    return kept == forms_.end() || !isPlainPage() ? S_FALSE
                                                  : RendererBase::answer([&] { drawing().drawForm(kept->second); });
}

HRESULT DrawingCalls::BeginKept(const std::string& name) {
    if (keeping_ || !isPlainPage()) return S_FALSE;
    return RendererBase::answer([&] { keeping_.emplace(document(), document().pages().GetCurrentPage(), name); });
}

HRESULT DrawingCalls::EndKept() {
    return RendererBase::answer([&] {
        require(keeping_.has_value(), CPdfError::invalidObject);
        // Closes the open "q" before the sheet's text is taken.
        keeping_->drawing.finish();
        CPdfXref& objects = document().objects();
        CPdfPage& sheet = keeping_->sheet;
        const Reference form =
            objects.addStream({{"Type", Name{"XObject"}},
                               {"Subtype", Name{"Form"}},
                               {"BBox", CPdfArray{0, 0, sheet.GetWidth(), sheet.GetHeight()}},
                               {"Resources", sheet.resources().dictionary()}},
                              sheet.directContent().text(), objects.compressionOf(StreamKind::content));
        forms_[keeping_->name] = form;
        // Reset before drawing() is called, which would else return the sheet's own drawing and
        // put the form there instead of on the page.
        keeping_.reset();
        drawing().drawForm(form);
    });
}

void DrawingCalls::onPageSize(double width, double height) {
    pages().GetCurrentPage().resize(width / millimetresPerPoint, height / millimetresPerPoint);
}

void DrawingCalls::onLink(const std::string& target, const graphics::Box& box, LinkFrame frame) {
    const CPdfPage& current = document().pages().GetCurrentPage();
    const graphics::Matrix toContent = state().transform.then(contentMatrixOf(current));
    // A turned box becomes the upright rectangle around it.
    const graphics::Box area = toContent.around(box);
    CPdfAnnotation& link =
        document().navigation().addLink(current, {area.x, area.y, area.right(), area.bottom()}, target);
    if (frame != noFrame) addFrame(link, frame, state().pen, toContent.scale());
}

void DrawingCalls::onAnchor(const std::string& name, graphics::Point place) {
    const CPdfPage& current = document().pages().GetCurrentPage();
    const auto [x, y] = contentMatrixOf(current)(state().transform(place));
    document().navigation().addAnchor(current, name, {x, y});
}

void DrawingCalls::onAnnotation(const std::string& xml) { addLinksFromXml(open(), xml); }

void DrawingCalls::finishDrawing() {
    // A kept drawing that wasn't ended is dropped; its commands don't reach the page.
    keeping_.reset();
    if (drawing_) drawing_->finish();
    drawing_.reset();
}

void DrawingCalls::forgetDocument() {
    keeping_.reset();
    // The references belong to the document that goes, and would mean nothing in the next.
    forms_.clear();
    drawing_.reset();
    resetState();
}

PageDrawing& DrawingCalls::drawing() {
    CPdfDocument& intact = document();
    if (keeping_) return keeping_->drawing;
    if (drawing_) return *drawing_;
    require(hasPage(), CPdfError::invalidObject);
    return drawing_.emplace(intact, pages().GetCurrentPage());
}

}  // namespace folioport::pdfwriter
