#include "app/documents/TDocumentPrint.h"

#include <QPrinter>

#include "app/documents/PrinterDevice.h"
#include "interfaces/IKwLastError.h"

namespace folioport::window {

namespace {

std::string settingsOf(TDocumentPrint::Mode mode) {
    return mode == TDocumentPrint::trueSize
               ? R"(<PrintSettings Mode="2"/>)"
               : R"(<PrintSettings Mode="0"><Mode PrintableAreaEnable="true"/></PrintSettings>)";
}

}  // namespace

TDocumentPrint::TDocumentPrint(Notices& notices, Document document, std::unique_ptr<QPrinter> printer, int first,
                               int last)
    : notices_(notices),
      document_(std::move(document)),
      file_(document_->file),
      printer_(std::move(printer)),
      first_(first),
      last_(last) {
    printer_->setDocName(document_->GetShortFileName());
}

TDocumentPrint::~TDocumentPrint() = default;

HRESULT TDocumentPrint::CheckPrintArea(Mode mode) const {
    return file_->PrintPage(-1, Ref<IKwPrintDevice>(new PrinterDevice(*printer_)), settingsOf(mode));
}

void TDocumentPrint::StartPrinting(Mode mode) {
    document_->include(dsPrinting);
    thread_ = std::jthread(
        [this, settings = settingsOf(mode)](std::stop_token stop) { notices_.post(print(std::move(stop), settings)); });
}

Notice TDocumentPrint::print(std::stop_token stop, const std::string& settings) {
    const Notice done{Notice::printDone, document_->id, S_OK};
    const Notice printerFails{Notice::printDone, document_->id, errorUnexpected};
    const Ref<PrinterDevice> device(new PrinterDevice(*printer_));
    if (!device->begin()) return printerFails;
    for (int page = first_; page <= last_ && !stop.stop_requested(); ++page) {
        if (page > first_ && !device->newPage()) return printerFails;
        const HRESULT result = file_->PrintPage(page - 1, device, settings, stop);
        if (result != S_OK && !stop.stop_requested())
            return {Notice::printDone, document_->id, result,
                    QString::fromStdString(file_.as<IKwLastError>()->LastError())};
    }
    return device->end() ? done : printerFails;
}

}  // namespace folioport::window
