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
    thread_ = std::jthread([this, settings = settingsOf(mode)](std::stop_token stop) { run(stop, settings); });
}

void TDocumentPrint::run(std::stop_token stop, const std::string& settings) {
    const QString reason = print(stop, settings);
    notices_.post({Notice::printDone, document_->id, reason.isEmpty() ? S_OK : errorUnexpected, reason});
}

QString TDocumentPrint::print(std::stop_token stop, const std::string& settings) {
    const Ref<PrinterDevice> device(new PrinterDevice(*printer_));
    const QString printerFails = QStringLiteral("The printer doesn't take the pages.");
    if (!device->begin()) return printerFails;
    for (int page = first_; page <= last_ && !stop.stop_requested(); ++page) {
        if (page > first_ && !device->newPage()) return printerFails;
        if (file_->PrintPage(page - 1, device, settings, stop) != S_OK && !stop.stop_requested())
            return QString::fromStdString(file_.as<IKwLastError>()->LastError());
    }
    return device->end() ? QString() : printerFails;
}

}  // namespace folioport::window
