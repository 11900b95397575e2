#pragma once

#include <QLabel>
#include <QMainWindow>

#include "app/frames/preview/TFrameDocumentPreview.h"
#include "app/shell/BottomRow.h"
#include "app/shell/FileTabs.h"
#include "app/shell/OptionColumn.h"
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
    void SelectTargetFormat(OfficeFileType target);

protected:
    void closeEvent(QCloseEvent* event) override;

private:
    void arrange();
    void makeMenus();
    void connectCommands();
    void connectDocuments();
    void ShowAddFilesDialog();
    void closeDocument(int index);
    void SelectFile(int step);
    void showDocument(int index);
    void UpdateStatus();

    TAppDataModule& data_;
    Workspace& workspace_;
    CDocumentList& documents_;
    FileTabs* tabs_;
    TFrameDocumentPreview* preview_;
    OptionColumn* options_;
    BottomRow* bottom_;
    QLabel* status_;
    RunControl control_;
    OfficeFileType target_ = fileType::unknown;
};

}  // namespace folioport::window
