/*
 * Takes a document from the print command to the printer. print() refuses, or asks for printer and
 * pages, then puts a job in jobs_ and has it check the print area. The job answers through
 * notices_: hear() finds it by its document's id, lets begin() start the printing after the check,
 * and drops the job when it is done or isn't wanted. finish() goes the same way without the event
 * loop, by delivering the notices itself.
 */
#include "app/shell/Printing.h"

#include <QCoreApplication>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <algorithm>

#include "app/frames/dialogs/ShowMessageDlg.h"
#include "app/languages/languages.h"
#include "app/shell/settings.h"

namespace folioport::window {

namespace {

constexpr int printingAllowed = 4;  // of IKwOfficeFile::Permissions

}  // namespace

Printing::Printing(const DorvRegistry& settings, QWidget* window) : settings_(settings), window_(window) {
    notices_.listen(this, {Notice::printChecked, Notice::printDone}, [this](const Notice& notice) { hear(notice); });
}

QString Printing::refusal(const TDocumentInfo& document) const {
    // A print file in the settings makes a printer needless. The first reason that holds is the
    // one told; an empty string means that printing may go ahead.
    if (settings_.Read(settings::printFile).isEmpty() && QPrinterInfo::availablePrinterNames().isEmpty())
        return languages::text("errPrint4");
    if (document.has(dsPreparing)) return languages::text("errPrint2", document.GetShortFileName());
    if (!(document.file->Permissions() & printingAllowed))
        return languages::text("errPrint3", document.GetShortFileName());
    return {};
}

void Printing::print(const Document& document, int currentPage) {
    const int pages = document->file->GetPageCount();
    if (const QString reason = refusal(*document); !reason.isEmpty())
        return (void)ShowMessageDlg(window_, reason, MessageType::information);
    if (pages < 1 || document->has(dsPrinting)) return;

    auto printer = std::make_unique<QPrinter>(QPrinter::HighResolution);
    if (const QString file = settings_.Read(settings::printFile); !file.isEmpty()) printer->setOutputFileName(file);
    QPrintDialog dialog(printer.get(), window_);
    dialog.setObjectName("siPrintDialog");
    dialog.setOptions(QPrintDialog::PrintToFile | QPrintDialog::PrintPageRange | QPrintDialog::PrintCurrentPage |
                      QPrintDialog::PrintCollateCopies);
    dialog.setMinMax(1, pages);
    dialog.setFromTo(1, pages);
    if (dialog.exec() != QDialog::Accepted) return;

    int first = 1, last = pages;
    // The dialog counts pages from 1 and currentPage from 0, so currentPage 4 prints page 5 alone.
    // A range is cut to the document: 3 to 99 of 10 pages becomes 3 to 10.
    if (dialog.printRange() == QPrintDialog::CurrentPage)
        first = last = currentPage + 1;
    else if (dialog.printRange() == QPrintDialog::PageRange)
        std::tie(first, last) = std::pair(std::max(1, dialog.fromPage()), std::min(pages, dialog.toPage()));

    // The job is in the list before its check begins, since hear() ignores a notice whose job it
    // can't find there.
    jobs_.push_back(std::make_unique<TDocumentPrint>(notices_, document, std::move(printer), first, last));
    jobs_.back()->CheckPrintArea();
}

bool Printing::begin(TDocumentPrint& job, bool losesSomething) {
    // Stays mrNo when nothing would be lost, which prints in true size without a question.
    int answer = mrNo;
    if (losesSomething && window_->isVisible())
        answer = ShowMessageDlg(window_, languages::text("askFitToArea"), MessageType::confirmation,
                                mbYes | mbNo | mbCancel);
    // The window has gone, perhaps during the question: nobody can be asked, and nothing may be lost.
    if (losesSomething && !window_->isVisible()) answer = mrYes;
    if (job.document()->has(dsClosing) || (answer != mrYes && answer != mrNo)) return false;
    job.StartPrinting(answer == mrYes ? TDocumentPrint::fitToArea : TDocumentPrint::trueSize);
    return true;
}

void Printing::stop(const Document& document) {
    for (const auto& job : jobs_) {
        if (job->documentId() == document->id) job->stop();
    }
}

void Printing::finish() {
    // A job still in its check takes two rounds: the first delivers printChecked, on which the
    // printing begins, the second printDone, on which hear() erases the job and so lets the loop
    // end.
    while (!jobs_.empty()) {
        jobs_.front()->wait();
        QCoreApplication::sendPostedEvents(&notices_);
    }
}

void Printing::hear(const Notice& notice) {
    const auto isOfDocument = [id = notice.document](const auto& job) { return job->documentId() == id; };
    const auto job = std::ranges::find_if(jobs_, isOfDocument);
    if (job == jobs_.end()) return;
    // A copy, because the job it comes from is destroyed before the document is last used below.
    const Document document = (*job)->document();
    const bool isChecked = notice.kind == Notice::printChecked;
    if (isChecked && begin(**job, notice.value != 0)) return;
    // By id and not by the iterator, which is no longer valid if jobs_ has grown during the
    // question in begin().
    std::erase_if(jobs_, isOfDocument);
    document->exclude(dsPrinting);
    if (isChecked || notice.value == S_OK) return;
    const QString reason = notice.text.isEmpty() ? languages::text("errPrinter") : languages::reason(notice.text);
    ShowMessageDlg(window_, languages::text("errPrintFailed", document->GetShortFileName(), reason),
                   MessageType::error);
}

}  // namespace folioport::window
