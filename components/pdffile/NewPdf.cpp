#include "components/pdffile/NewPdf.h"

#include "components/common/createOrFail.h"
#include "components/common/pageFailure.h"
#include "components/common/requireSuccess.h"

namespace folioport::pdffile {

namespace {

constexpr std::int32_t compressAll = 15;
constexpr HRESULT writerCannotWrite = result(0x80040616), writerCannotMakeFile = result(0x80040618);

}  // namespace

NewPdf::NewPdf() : writer_(common::createOrFail<IPDFWriter>("CPDFWriter")), renderer_(writer_.as<IKwRenderer>()) {
    check(writer_->CreatePDF());
    check(writer_->SetPDFCompressionMode(compressAll));
}

void NewPdf::check(HRESULT answer) const {
    const bool isOfFile = answer == writerCannotWrite || answer == writerCannotMakeFile;
    common::requireSuccess(answer, *writer_, "the PDF file can't be made", isOfFile ? errorFileAccess : S_OK);
}

void NewPdf::addPage(IKwDocumentRenderer& pages, std::int32_t number, std::stop_token stop) {
    check(renderer_->NewPage());
    const HRESULT answer = pages.DrawPage(number, *renderer_, 0, 0, std::move(stop));
    if (answer == S_OK) return;
    // A writer that has lost data refuses every call: then that is the reason, whatever the source has made of it.
    std::int32_t count = 0;
    check(writer_->GetPagesCount(count));
    try {
        common::requireSuccess(answer, pages, "it can't be drawn");
    } catch (const Failure& failure) {
        throw common::pageFailure(number, failure);
    }
}

}  // namespace folioport::pdffile
