/*
 * Starts the parsing of a document's file and turns the events of the parser into notices that
 * carry the document's id. The constructor subscribes before it starts the parsing, so that no
 * early event is lost, and ends with an error or completion notice by itself where no event would
 * bring one.
 */
#include "app/documents/TDocumentPrepare.h"

#include "interfaces/IKwLastError.h"

namespace folioport::window {

namespace {

constexpr int visibleStep = 5000;  // half a percent

}  // namespace

TDocumentPrepare::TDocumentPrepare(Notices& notices, const Document& document)
    : notices_(notices), id_(document->id), file_(document->file), subscription_(file_->Subscribe(*this)) {
    const HRESULT result = file_->StartParse();
    if (result != S_OK) {
        OnError(result);
    } else if (file_->Status() == IKwOfficeFile::parsed) {  // earlier: no event comes any more
        OnCompleteParseFile();
    }
}

void TDocumentPrepare::OnError(std::int32_t error) {
    const auto lastError = file_.as<IKwLastError>();
    notices_.post({Notice::parseError, id_, error, lastError ? QString::fromStdString(lastError->LastError()) : ""});
}

void TDocumentPrepare::OnCompleteParseFile() { notices_.post({Notice::parseComplete, id_, file_->GetPageCount()}); }

void TDocumentPrepare::OnProgressParseFile(std::int32_t, std::int32_t progress, std::int16_t&) {
    // After 0 was told, 4,999 is passed over and 5,000 is posted. This keeps a parser that reports
    // often from flooding the window with notices.
    if (progress - toldProgress_ < visibleStep) return;
    toldProgress_ = progress;
    notices_.post({Notice::parseProgress, id_, progress});
}

void TDocumentPrepare::OnCompleteParsePage() { notices_.post({Notice::pagesReady, id_, file_->GetPageCount()}); }

}  // namespace folioport::window
