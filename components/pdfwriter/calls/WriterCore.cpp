/*
 * Owns the open document and gives checked access to it, its pages and the current graphics state.
 * Work that goes through call() replaces the last code, while the two calls that report that code
 * leave it as it is.
 */
#include "components/pdfwriter/calls/WriterCore.h"

namespace folioport::pdfwriter {

// The old document goes first, so if making the new one fails, the writer is left without any. The
// result is that of the second step alone.
HRESULT WriterCore::CreatePDF() {
    DeletePDF();
    return call([&] { open_ = std::make_unique<OpenDocument>(); });
}

HRESULT WriterCore::DeletePDF() {
    return call([&] {
        forgetDocument();
        open_.reset();
    });
}

HRESULT WriterCore::GetLastErrorCode(HRESULT& code) {
    code = lastCode_;
    return S_OK;
}

HRESULT WriterCore::GetLastErrorString(std::string& text) {
    text = messageOf(lastCode_);
    return S_OK;
}

OpenDocument& WriterCore::open() {
    present(open_.get(), CPdfError::invalidDocument).document.requireIntact();
    return *open_;
}

const CPdfPage* WriterCore::currentPageIfAny() const {
    return open_ && open_->document.pages().count() > 0 ? &open_->document.pages().GetCurrentPage() : nullptr;
}

PageTree& WriterCore::pages() {
    PageTree& pages = document().pages();
    // Comes after document(), so drawing is finished only once the document is known to be there
    // and intact.
    finishDrawing();
    return pages;
}

CheckedPage WriterCore::page() {
    require(hasPage(), CPdfError::invalidObject);
    return sheet();
}

const CPdfGState& WriterCore::graphicsState() {
    static const CPdfGState initial;
    return hasPage() ? page().state() : initial;
}

HRESULT WriterCore::readPoint(Point (CheckedPage::*getter)() const, double& x, double& y) {
    Point point;
    // Uses sheet(), so a missing page gives invalidPage and not the invalidObject of page().
    const HRESULT code = call([&] { point = (sheet().*getter)(); });
    x = point.x;
    y = point.y;
    return code;
}

}  // namespace folioport::pdfwriter
