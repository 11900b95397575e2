#pragma once

#include <functional>
#include <memory>

#include "components/common/ResultKeeper.h"
#include "components/pdfwriter/calls/OpenDocument.h"
#include "components/pdfwriter/calls/operators/CheckedPage.h"
#include "interfaces/IPDFWriter.h"

namespace folioport::pdfwriter {

/// What all calls of IPDFWriter share: the document's life, the way to it, and the result of the last call.
class WriterCore : public virtual IPDFWriter, public common::ResultKeeper {
public:
    HRESULT CreatePDF() override;
    HRESULT DeletePDF() override;
    HRESULT GetLastErrorCode(HRESULT& code) override;
    HRESULT GetLastErrorString(std::string& text) override;

protected:
    /// Closes what drawing commands hold open in the current page. It runs before that page is used, left or saved.
    virtual void finishDrawing() {}
    /// Runs before the document is destroyed.
    virtual void forgetDocument() {}

    HRESULT call(const std::function<void()>& work) { return lastCode_ = answer(work); }

    /// Throws invalidDocument when there is none, and the failure by which it lost data.
    OpenDocument& open();
    CPdfDocument& document() { return open().document; }
    bool hasPage() { return document().pages().count() > 0; }
    /// Null without a document or a page; it never throws.
    const CPdfPage* currentPageIfAny() const;

    // These three finish the drawing.
    PageTree& pages();
    /// The current page, for its attributes; throws invalidPage without one.
    CheckedPage sheet() { return CheckedPage(pages().GetCurrentPage()); }
    /// The same for its operators; throws invalidObject.
    CheckedPage page();

    /// That of a new page while there is none.
    const CPdfGState& graphicsState();
    HRESULT readPoint(Point (CheckedPage::*getter)() const, double& x, double& y);

private:
    std::unique_ptr<OpenDocument> open_;
    HRESULT lastCode_ = S_OK;
};

}  // namespace folioport::pdfwriter
