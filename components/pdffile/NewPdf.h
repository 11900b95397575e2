#pragma once

#include <stop_token>

#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IPDFWriter.h"

namespace folioport::pdffile {

/// A writer with an empty document in which everything is compressed.
class NewPdf {
public:
    NewPdf();

    IPDFWriter* operator->() const { return writer_.get(); }
    /// Throws what the writer has answered, unless that is S_OK; its failures in writing become errorFileAccess.
    void check(HRESULT answer) const;

    /// A failure of the source names the page.
    void addPage(IKwDocumentRenderer& pages, std::int32_t number, std::stop_token stop);

private:
    Ref<IPDFWriter> writer_;
    Ref<IKwRenderer> renderer_;  // the same object
};

}  // namespace folioport::pdffile
