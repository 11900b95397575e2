#pragma once

#include <memory>
#include <thread>

#include "app/documents/Notices.h"
#include "app/documents/TDocumentInfo.h"

class QPrinter;

namespace folioport::window {

/// Prints pages of a document on a thread of its own. At its end it stops after the page in work.
class TDocumentPrint {
public:
    enum Mode { fitToArea = 0, trueSize = 2 };

    /// Pages count from 1, `last` among them.
    TDocumentPrint(Notices& notices, Document document, std::unique_ptr<QPrinter> printer, int first, int last);
    ~TDocumentPrint();

    int documentId() const { return document_->id; }
    const Document& document() const { return document_; }
    /// errorPrintableArea when a page is larger than what the printer can reach.
    HRESULT CheckPrintArea(Mode mode) const;
    /// Ends in a notice printDone, also after a stop. A failure without a text is the printer's.
    void StartPrinting(Mode mode);
    void stop() { thread_.request_stop(); }

private:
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
