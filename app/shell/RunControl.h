#pragma once

#include <QObject>
#include <QPointer>
#include <QWidget>
#include <functional>

#include "app/conversion/ConversionRun.h"
#include "app/documents/DocumentDesk.h"
#include "app/frames/dialogs/ShowMessageDlg.h"

namespace folioport::window {

class BottomRow;
class OptionColumn;

/// Starts and stops runs as the window's widgets ask for them, and reports how they ended. A run begins with the
/// documents as their files are then.
class RunControl : public QObject {
public:
    RunControl(DocumentDesk& desk, ConversionRun& run, OptionColumn& options, BottomRow& bottom, QWidget* window);

    /// Another one than before makes the marks of the last run go.
    void SetTargetFormat(OfficeFileType target);
    /// Takes all documents, or only one.
    void convert(const Document& only = {});

    /// A run was asked for without any document.
    std::function<void()> OnNoDocuments;
    /// Told at every change of a run.
    std::function<void(bool isRunning)> OnRun;

private:
    void showRun();
    void startConversion(int selector);
    void extractImages();
    bool CheckCanStart(const tagConversionParams& request);
    bool isIdle(ConversionRun::Kind wanted);
    /// The folder of the next run's results. Says so when it can't be made.
    bool makeFolder(const std::filesystem::path& folder);
    void start(ConversionRun::Kind kind, const std::string& task, std::vector<ConversionRun::Item> items);
    void ShowConversionResult(const ConversionRun::Report& report);
    /// With a link to the help.
    int ask(const QString& text, MessageType type, MessageButtons buttons);

    DocumentDesk& desk_;
    CDocumentList& documents_;
    ConversionRun& run_;
    OptionColumn& options_;
    BottomRow& bottom_;
    QWidget* window_;
    OfficeFileType target_ = fileType::unknown;
    OfficeFileType targetAtStart_ = fileType::unknown;  // of the run
    QPointer<QWidget> focus_, focusMeanwhile_;          // while the button that had it is disabled
    std::filesystem::path folder_;                      // of the run's results
};

}  // namespace folioport::window
