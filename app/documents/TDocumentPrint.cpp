/*
 * Checks and prints a range of pages on a thread, with the result posted as a notice. The check
 * draws the pages in true size on a PrintReach, which finds what the printer would cut off.
 * Printing works out the order of the sheets, then sends them through a PrinterDevice, either
 * straight to a printer or into a TargetFile that is committed when it is complete. Both use the
 * same `printer_` and turn its sheets, so they must not run at the same time.
 */
#include "app/documents/TDocumentPrint.h"

#include <QFile>
#include <QPrintEngine>
#include <QPrinter>
#include <algorithm>
#include <fstream>
#include <numeric>
#include <vector>

#include "app/documents/PrintReach.h"
#include "app/documents/PrinterDevice.h"
#include "interfaces/IKwLastError.h"
#include "platform/files/TargetFile.h"
#include "platform/object/Failure.h"

namespace folioport::window {

namespace {

std::string settingsOf(TDocumentPrint::Mode mode) {
    return mode == TDocumentPrint::trueSize
               ? R"(<PrintSettings Mode="2"/>)"
               : R"(<PrintSettings Mode="0"><Mode PrintableAreaEnable="true"/></PrintSettings>)";
}

// Compares the last six bytes with the end mark of a PDF. A missing or shorter file yields fewer
// bytes and so counts as not whole.
bool isWholePdf(const std::filesystem::path& file) {
    constexpr std::string_view end = "%%EOF\n";
    std::ifstream stream(file, std::ios::binary);
    stream.seekg(-static_cast<std::streamoff>(end.size()), std::ios::end);
    return std::string(std::istreambuf_iterator(stream), {}) == end;
}

/// A print server that picks some of the pages counts them as they come, so it has to turn their order as well. False
/// when it gets no such wish.
bool letServerReverse(const QPrinter& printer) {
    // Qt keeps names and values there, and has no public name for it.
    constexpr auto serverOptions = static_cast<QPrintEngine::PrintEnginePropertyKey>(0xFE00);
    QStringList options = printer.printEngine()->property(serverOptions).toStringList();
    if (!options.contains("page-set") && !options.contains("page-ranges")) return false;
    // The wish is added to the options already there, and the whole list is written back, so the
    // choice of pages survives.
    options += {"outputorder", "reverse"};
    printer.printEngine()->setProperty(serverOptions, options);
    return true;
}

/// The pages in the order in which the printer is to get them. Qt leaves to the program what a printer can't do by
/// itself, and "Reverse" always.
std::vector<int> pagesFor(const QPrinter& printer, int first, int last) {
    // `last` belongs to the range: 3 to 5 gives 5 - 3 + 1 = 3 pages.
    std::vector<int> pages(last - first + 1);
    std::iota(pages.begin(), pages.end(), first);
    // The server is asked only when the reverse order is wanted. If it turns the pages, they stay
    // ascending here, or they would be turned twice.
    if (printer.pageOrder() == QPrinter::LastPageFirst && !letServerReverse(printer)) std::ranges::reverse(pages);
    // A printer that makes the copies itself gets each page once.
    const std::size_t copies = printer.supportsMultipleCopies() ? 1 : printer.copyCount();
    std::vector<int> sheets(pages.size() * copies);
    // Pages 1 and 2 in two copies become 1, 2, 1, 2 when collated, as sheet % 2 picks the page,
    // and otherwise 1, 1, 2, 2, as sheet / 2 does.
    for (std::size_t sheet = 0; sheet < sheets.size(); ++sheet)
        sheets[sheet] = pages[printer.collateCopies() ? sheet % pages.size() : sheet / copies];
    return sheets;
}

}  // namespace

// The file is held on its own beside the document, because the document gets another one when it
// has been saved again. The job goes on with the file it began with.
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

void TDocumentPrint::CheckPrintArea() {
    document_->include(dsPrinting);
    thread_ = std::jthread([this](const std::stop_token& stop) {
        notices_.post({Notice::printChecked, document_->id, losesSomething(stop)});
    });
}

/// In millimetres.
QSizeF TDocumentPrint::sizeOfPage(int page) const {
    // The file counts its pages from 0, this class from 1.
    double width = 0, height = 0;
    file_->GetPageSize(page - 1, width, height);
    return {width, height};
}

bool TDocumentPrint::losesSomething(const std::stop_token& stop) const {
    const Ref<PrinterDevice> device(new PrinterDevice(*printer_));
    // This call with page -1 decides whether a closer look is needed. With any result but
    // errorPrintableArea, no page is examined.
    if (file_->PrintPage(-1, device, settingsOf(trueSize)) != errorPrintableArea) return false;
    for (int page = first_; page <= last_ && !stop.stop_requested(); ++page) {
        // The sheet has to be turned first, since PrintReach takes its measures from the device
        // when it is constructed.
        device->turnFor(sizeOfPage(page));
        const Ref<PrintReach> reach(new PrintReach(*device, sizeOfPage(page)));
        file_->PrintPage(page - 1, reach, settingsOf(trueSize), stop);
        if (reach->isExceeded()) return true;
    }
    return false;
}

// The new thread starts before the assignment stops and joins a former one, so the check must have
// ended by then, which wait() ensures.
void TDocumentPrint::StartPrinting(Mode mode) {
    thread_ = std::jthread(
        [this, settings = settingsOf(mode)](std::stop_token stop) { notices_.post(print(std::move(stop), settings)); });
}

// Qt doesn't tell when a file can't take all pages, so only a whole one takes its place; none does after a stop.
Notice TDocumentPrint::print(std::stop_token stop, const std::string& settings) try {
    const QString name = printer_->outputFileName();
    // Without a file name the pages go to a real printer, and there is no target to complete.
    if (name.isEmpty()) return printPages(std::move(stop), settings);
    TargetFile target(QFile::encodeName(name).toStdString());
    printer_->setOutputFileName(QFile::decodeName(target.path().c_str()));
    const Notice result = printPages(stop, settings);
    // Returning before commit() leaves the target uncommitted, both after a failure and after a
    // stop.
    if (result.value != S_OK || stop.stop_requested()) return result;
    if (!isWholePdf(target.path())) return {Notice::printDone, document_->id, errorFileAccess};
    target.commit();
    return result;
} catch (const Failure& failure) {
    // The exception ends here as a notice. If it left the thread's function, the program would
    // terminate.
    return {Notice::printDone, document_->id, failure.code(), QString::fromStdString(failure.what())};
}

Notice TDocumentPrint::printPages(std::stop_token stop, const std::string& settings) {
    const Notice done{Notice::printDone, document_->id, S_OK};
    const Notice printerFails{Notice::printDone, document_->id, errorUnexpected};
    const Ref<PrinterDevice> device(new PrinterDevice(*printer_));
    bool hasBegun = false;
    for (const int page : pagesFor(*printer_, first_, last_)) {
        if (stop.stop_requested()) break;
        // Turned before begin() or newPage(), because a sheet that has been started keeps its
        // orientation.
        device->turnFor(sizeOfPage(page));
        // The exchange yields false just once, so the first page begins the job and later ones ask
        // for a new sheet.
        if (!(std::exchange(hasBegun, true) ? device->newPage() : device->begin())) return printerFails;
        const HRESULT result = file_->PrintPage(page - 1, device, settings, stop);
        // After a stop, a result other than S_OK is no failure: the loop ends at its next check
        // instead.
        if (result != S_OK && !stop.stop_requested())
            return {Notice::printDone, document_->id, result,
                    QString::fromStdString(file_.as<IKwLastError>()->LastError())};
    }
    return device->end() ? done : printerFails;
}

}  // namespace folioport::window
