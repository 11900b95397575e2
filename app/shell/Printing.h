#pragma once

#include <QObject>
#include <memory>
#include <vector>

#include "app/documents/Notices.h"
#include "app/documents/TDocumentPrint.h"
#include "app/util/DorvRegistry.h"

class QWidget;

namespace folioport::window {

/// The print command: asks for printer and pages, and prints in the background.
class Printing : public QObject {
public:
    Printing(const DorvRegistry& settings, QWidget* window);

    /// `currentPage` counts from 0.
    void print(const Document& document, int currentPage);
    /// After the page in work nothing more of the document is printed.
    void stop(const Document& document);
    /// Prints what was begun to its end, and returns then.
    void finish();

private:
    QString refusal(const TDocumentInfo& document) const;
    void hear(const Notice& notice);
    /// False when the user would rather not print.
    bool begin(TDocumentPrint& job, bool losesSomething);

    Notices notices_;  // of its own, so that nothing else goes on while it finishes
    const DorvRegistry& settings_;
    QWidget* window_;
    std::vector<std::unique_ptr<TDocumentPrint>> jobs_;
};

}  // namespace folioport::window
