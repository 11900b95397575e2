#pragma once

#include <QSizeF>
#include <memory>
#include <thread>

#include "app/documents/Notices.h"
#include "app/documents/TDocumentInfo.h"

class QPrinter;

namespace folioport::window {

/// Prints pages of a document on a thread of its own, each on a sheet that lies as the page does. At its end it stops
/// after the page in work.
class TDocumentPrint {
public:
    enum Mode { fitToArea = 0, trueSize = 2 };

    /// Pages count from 1, `last` among them.
    TDocumentPrint(Notices& notices, Document document, std::unique_ptr<QPrinter> printer, int first, int last);
    ~TDocumentPrint();

    int documentId() const { return document_->id; }
    const Document& document() const { return document_; }
    /// Comes first. Ends in a notice printChecked: whether a page has something that true size would cut off, since the
    /// printer doesn't reach it.
    void CheckPrintArea();
    /// Ends in a notice printDone, also after a stop. A failure without a text is the printer's.
    void StartPrinting(Mode mode);
    void stop() { thread_.request_stop(); }
    /// Until the check or the printing has ended.
    void wait() {
        if (thread_.joinable()) thread_.join();
    }

private:
    QSizeF sizeOfPage(int page) const;
    bool losesSomething(const std::stop_token& stop) const;
    Notice print(std::stop_token stop, const std::string& settings);
    Notice printPages(std::stop_token stop, const std::string& settings);

    Notices& notices_;
    const Document document_;
    const Ref<IKwOfficeFile> file_;
    const std::unique_ptr<QPrinter> printer_;
    const int first_;
    const int last_;
    std::jthread thread_;  // last: ends first
};

}  // namespace folioport::window
