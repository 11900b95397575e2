#pragma once

#include <QLabel>
#include <QMainWindow>

#include "app/frames/preview/TFrameDocumentPreview.h"
#include "app/shell/BottomRow.h"
#include "app/shell/DropFrame.h"
#include "app/shell/FileTabs.h"
#include "app/shell/OptionColumn.h"
#include "app/shell/Printing.h"
#include "app/shell/RunControl.h"
#include "app/shell/TAppDataModule.h"
#include "app/shell/Workspace.h"

namespace folioport::window {

/// The main window: arranges its parts and connects them with the workspace.
class TfrmMain : public QMainWindow {
public:
    TfrmMain(TAppDataModule& data, Workspace& workspace);
    ~TfrmMain() override;

    void AddFiles(std::vector<std::filesystem::path> files) { workspace_.desk().open(std::move(files)); }
    /// Nothing happens for a format that can't be a target.
    void SelectTargetFormat(OfficeFileType target);

    /// The window has been closed, for good.
    std::function<void()> OnClose;

protected:
    void changeEvent(QEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

private:
    QWidget* makeTools();
    void arrange();
    void makeMenus();
    void connectCommands();
    void connectDocuments();

    void ShowAddFilesDialog();
    void tellRefused(const std::vector<DocumentDesk::Refusal>& refusals);
    void CloseDocument(const Document& document);
    void CloseAllDocuments();
    bool askToStopRun(const char* question);
    void remove(const Document& document);
    void SelectFile(int step);
    void showCurrent();
    void print(const Document& document);
    /// Chooses the target that suits the documents, as long as nobody has chosen one.
    void suggestTarget();
    void setAvailableFormat();
    void targetChanged(OfficeFileType target);
    void UpdateStatus();

    Document current() const { return documents_.at(tabs_->current()); }

    TAppDataModule& data_;
    Workspace& workspace_;
    CDocumentList& documents_;
    QWidget* tools_;  // the widgets are made in the order in which Tab reaches them
    FileTabs* tabs_;
    TFrameDocumentPreview* preview_;
    OptionColumn* options_;
    BottomRow* bottom_;
    QLabel* status_;
    DropFrame* drop_;
    RunControl control_;
    Printing printing_;
    Document shown_;
    OfficeFileType target_ = fileType::unknown;
    bool isTargetChosen_ = false;
    Document waitingForPrint_;
    QString lastFilter_;
    bool isClosed_ = false;
};

}  // namespace folioport::window
