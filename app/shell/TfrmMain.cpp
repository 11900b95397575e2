#include "app/shell/TfrmMain.h"

#include <QFileDialog>
#include <QHBoxLayout>
#include <QMenuBar>
#include <QVBoxLayout>

#include "app/conversion/formats.h"
#include "app/languages/languages.h"
#include "app/util/shellFolders.h"

namespace folioport::window {

TfrmMain::TfrmMain(TAppDataModule& data, Workspace& workspace)
    : data_(data),
      workspace_(workspace),
      documents_(workspace.desk().documents()),
      tabs_(new FileTabs(data, documents_, this)),
      preview_(new TFrameDocumentPreview(workspace.notices(), this)),
      options_(new OptionColumn(data, this)),
      bottom_(new BottomRow(this)),
      status_(new QLabel(this)),
      control_(documents_, workspace.run(), *options_, *bottom_, this) {
    setObjectName("frmMain");
    arrange();
    makeMenus();
    connectCommands();
    connectDocuments();
    bottom_->setOutputFolder(CN_Useful::AxGetShellFolder("Personal") / "Lumitra" / "Folioport");
    data_.action("actToPDF")->trigger();
    preview_->ClearView(TFrameDocumentPreview::noDocument);
    languages::keepTranslated(this, [this] { UpdateStatus(); });
    resize(1200, 860);
}

TfrmMain::~TfrmMain() = default;

void TfrmMain::arrange() {
    auto* page = new QWidget(this);
    auto* document = new QVBoxLayout;
    document->addWidget(tabs_);
    document->addWidget(preview_, 1);
    auto* middle = new QHBoxLayout;
    middle->addLayout(document, 1);
    middle->addWidget(options_);
    auto* all = new QVBoxLayout(page);
    all->setContentsMargins({});
    all->addLayout(middle, 1);
    all->addWidget(bottom_);
    all->addWidget(status_);
    setCentralWidget(page);
    setMinimumSize(950, 720);
}

void TfrmMain::makeMenus() {
    auto add = [this](const char* name, std::initializer_list<const char*> commands) {
        QMenu* menu = menuBar()->addMenu(QString());
        menu->setObjectName(name);
        languages::keepTranslated(menu, [menu, name] { menu->setTitle(languages::text(name)); });
        for (const char* command : commands) {
            if (*command)
                menu->addAction(data_.action(command));
            else
                menu->addSeparator();
        }
    };
    add("menuFile", {"actAddFiles", "", "actDeleteFiles", "actDeleteAll", "", "actPrint", "", "actAppClose"});
    add("menuView", {"actNextPage", "actPrevPage", "", "actZoomIn", "actZoomOut", "actZoomToPage", "actZoomToWidth", "",
                     "ChangeSkin", "actChangeLanguage"});
    add("menuHelp", {"actHelp", "actHomePage", "actSupport", "actEmail", "", "actAbout"});
}

void TfrmMain::connectCommands() {
    data_.on("actAddFiles", this, [this] { ShowAddFilesDialog(); });
    data_.on("actDeleteFiles", this, [this] { closeDocument(tabs_->current()); });
    data_.on("actPrevFile", this, [this] { SelectFile(-1); });
    data_.on("actNextFile", this, [this] { SelectFile(1); });
    data_.on("actCurrConvert", this, [this] { control_.ConvertCurrent(tabs_->current()); });
    data_.on("actAppClose", this, [this] { close(); });
    for (const TargetFormat& format : targetFormats())
        data_.on("actTo" + QString(format.label), this, [this, &format] { SelectTargetFormat(format.type); });
    bottom_->OnConvert = [this] { control_.convertAll(); };
    bottom_->OnStop = [this] { control_.StopConversion(); };
    control_.OnNoDocuments = [this] { ShowAddFilesDialog(); };
}

void TfrmMain::connectDocuments() {
    DocumentDesk& desk = workspace_.desk();
    desk.OnPassword = [this](const auto& path, bool wasWrong) { return AskPassword(this, path, wasWrong); };
    desk.OnPermissions = [this](const auto& path, int rights) { return AcceptPermissions(this, path, rights); };
    desk.OnAdded = [this](const Document&) {
        tabs_->addDocument();
        data_.setHasDocuments(true);
        UpdateStatus();
    };
    desk.OnSelect = [this](const Document& document) { tabs_->select(documents_.IndexOf(document)); };
    tabs_->OnChange = [this](int index) { showDocument(index); };
    tabs_->OnClose = [this](int index) { closeDocument(index); };
    workspace_.notices().listen(this, [this](const Notice&) {
        tabs_->refresh();
        UpdateStatus();
    });
}

void TfrmMain::ShowAddFilesDialog() {
    const QStringList names = QFileDialog::getOpenFileNames(this);
    std::vector<std::filesystem::path> files;
    for (const QString& name : names) files.emplace_back(name.toStdString());
    AddFiles(std::move(files));
}

void TfrmMain::closeDocument(int index) {
    const Document document = documents_.at(index);
    if (!document) return;
    preview_->ReleaseDocument();
    workspace_.desk().close(document);
    tabs_->remove(index);
    data_.setHasDocuments(tabs_->count() > 0);
}

void TfrmMain::SelectFile(int step) {
    if (tabs_->count() > 0) tabs_->select((tabs_->current() + step + tabs_->count()) % tabs_->count());
}

void TfrmMain::showDocument(int index) {
    preview_->ReleaseDocument();
    if (const Document document = documents_.at(index))
        preview_->SetDocument(document);
    else
        preview_->ClearView(TFrameDocumentPreview::noDocument);
}

void TfrmMain::SelectTargetFormat(OfficeFileType target) {
    target_ = target;
    tabs_->SetTargetFormat(target);
    options_->SetTargetFormat(target);
    preview_->SetTargetFormat(target);
    control_.SetTargetFormat(target);
    UpdateStatus();
}

void TfrmMain::UpdateStatus() {
    const auto ready = documents_.takingPart({.target = target_}).size();
    status_->setText(documents_.count() == 0
                         ? languages::text("capNoteStatus2")
                         : languages::text("capNoteStatus1", documents_.count(), static_cast<int>(ready)));
}

void TfrmMain::closeEvent(QCloseEvent* event) { QMainWindow::closeEvent(event); }

}  // namespace folioport::window
