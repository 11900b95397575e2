/*
 * Builds the main window and ties its parts together, so that they needn't know each other.
 * Commands arrive as actions, go to the desk, the preview, control_ or printing_, and come back as
 * callbacks and notices that refresh tabs and status. Which document is shown follows from the
 * tabs: a change there calls showCurrent(), which hands the document to the preview. The target
 * format follows from its action: triggering it leads to targetChanged(), which passes it on to
 * every part that depends on it. Closing a document goes through remove(), which takes it from
 * preview, printing, desk and tabs in that order.
 */
#include "app/shell/TfrmMain.h"

#include <QFileDialog>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QMenuBar>
#include <QScreen>
#include <QTreeView>
#include <QVBoxLayout>
#include <algorithm>

#include "app/conversion/formats.h"
#include "app/frames/dialogs/AcceptPermissions.h"
#include "app/frames/dialogs/AskPassword.h"
#include "app/frames/dialogs/RefusedFiles.h"
#include "app/frames/dialogs/ShowMessageDlg.h"
#include "app/frames/dialogs/openFolder.h"
#include "app/languages/languages.h"
#include "app/shell/settings.h"
#include "app/util/shellFolders.h"

namespace folioport::window {

namespace {

constexpr QSize firstSize(1200, 860), leastSize(950, 720);
// Taken off the screen's size in arrange(), because the frame isn't known before the window is
// shown.
constexpr QSize windowFrame(8, 48);  // at most, of what the desktop adds once the window is shown

/// A thin line between two parts of the window.
QWidget* makeLine(QWidget* parent, bool isUpright) {
    auto* line = new QWidget(parent);
    line->setBackgroundRole(QPalette::Mid);
    line->setAutoFillBackground(true);
    if (isUpright)
        line->setFixedWidth(1);
    else
        line->setFixedHeight(1);
    return line;
}

QStringList nameFilters(IKwOfficeFormatChecker& checker) {
    QStringList filters, all;
    for (const SourceFormat& format : sourceFormats()) {
        // Formats whose component isn't there are offered neither singly nor among all the
        // supported ones.
        if (!checker.HasComponent(format.type)) continue;
        all += format.patterns();
        filters += languages::text(format.description, languages::text(format.word)) + " (" + format.patterns() + ')';
    }
    // Put in front only now, as its patterns are complete after the loop. The filter for all files
    // comes last.
    filters.prepend(languages::text("sAllSupported") + " (" + all.join(' ') + ')');
    filters += languages::text("sAllFiles") + " (*)";
    return filters;
}

/// Where the last documents came from, else where the user keeps them.
QString folderToAddFrom(const DorvRegistry& settings) {
    const QString documents = QString::fromStdString(CN_Useful::AxGetShellFolder("Personal"));
    // A folder that has been removed since, or a drive that isn't there now, is passed over; the
    // home folder is the last resort.
    for (const QString& folder : {settings.Read(settings::addFolder), documents}) {
        if (!folder.isEmpty() && QFileInfo(folder).isDir()) return folder;
    }
    return QDir::homePath();
}

/// In Qt's own dialog, which stands in where there is none of the desktop's.
void fitColumns(const QFileDialog& dialog) {
    const auto* files = dialog.findChild<QTreeView*>("treeView");
    // The desktop's own dialog has no such child, and there is nothing to fit then.
    if (!files) return;
    files->header()->setStretchLastSection(false);
    files->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    // After the setting for all columns, which would otherwise undo it: the names take the room
    // that the others leave.
    files->header()->setSectionResizeMode(0, QHeaderView::Stretch);
}

}  // namespace

TfrmMain::TfrmMain(TAppDataModule& data, Workspace& workspace)
    : data_(data),
      workspace_(workspace),
      documents_(workspace.desk().documents()),
      tools_(makeTools()),
      tabs_(new FileTabs(data, documents_, this)),
      preview_(new TFrameDocumentPreview(workspace.notices(), this)),
      options_(new OptionColumn(data, this)),
      bottom_(new BottomRow(this)),
      status_(new QLabel(this)),
      drop_(new DropFrame(this)),
      control_(workspace.desk(), workspace.run(), *options_, *bottom_, this),
      printing_(data.settings(), this) {
    setObjectName("frmMain");
    setWindowTitle("Lumitra Folio Port");
    // The commands have to be connected before suggestTarget() below, which triggers the action of
    // a format and relies on its handler to spread the choice.
    arrange();
    makeMenus();
    connectCommands();
    connectDocuments();
    const std::filesystem::path folder = data_.settings().Read(settings::outputFolder).toStdString();
    // An empty or relative path isn't used, since it would depend on the folder the program was
    // started from.
    bottom_->setOutputFolder(folder.is_absolute() ? folder
                                                  : CN_Useful::AxGetShellFolder("Personal") / "Lumitra" / "Folioport");
    suggestTarget();
    preview_->ClearView(TFrameDocumentPreview::noDocument);
    languages::keepTranslated(this, [this] { UpdateStatus(); });
}

TfrmMain::~TfrmMain() {
    // What was begun is printed to its end while the window's members still exist; only then is
    // the preview shut down.
    printing_.finish();
    preview_->Shutdown();
}

QWidget* TfrmMain::makeTools() {
    auto* tools = new QWidget(this);
    auto* layout = new QHBoxLayout(tools);
    layout->setContentsMargins(16, 4, 16, 4);
    layout->setSpacing(8);
    for (const char* name : {"AddFiles", "Print"}) {
        auto* button = new QToolButton(tools);
        button->setObjectName(QString("btn") + name);
        // The button takes text, icon and enabled state from the action and follows its changes,
        // so nothing of that is set here. AddFiles gives btnAddFiles with actAddFiles.
        button->setDefaultAction(data_.action(QString("act") + name));
        button->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
        button->setIconSize({20, 20});
        button->setFixedHeight(36);
        button->setFocusPolicy(Qt::TabFocus);
        layout->addWidget(button);
    }
    layout->addStretch();
    return tools;
}

// Nests the layouts from the inside out: tools, tabs and preview stand in a column, the options to
// the right of it, the bottom row and the status below both. The preview has the stretch and so
// takes the room that is left over.
void TfrmMain::arrange() {
    auto* page = new QWidget(this);
    page->setBackgroundRole(QPalette::Base);
    page->setAutoFillBackground(true);

    auto* tabs = new QHBoxLayout;
    tabs->setContentsMargins(16, 0, 16, 0);
    tabs->addWidget(tabs_);

    auto* document = new QVBoxLayout;
    document->setSpacing(0);
    document->addWidget(tools_);
    document->addLayout(tabs);
    document->addWidget(makeLine(page, false));
    document->addWidget(preview_, 1);

    auto* middle = new QHBoxLayout;
    middle->setSpacing(0);
    middle->addLayout(document, 1);
    middle->addWidget(makeLine(page, true));
    middle->addWidget(options_);

    status_->setObjectName("lblStatus");
    status_->setForegroundRole(QPalette::PlaceholderText);
    status_->setContentsMargins(16, 0, 16, 8);
    auto* all = new QVBoxLayout(page);
    all->setContentsMargins({});
    all->setSpacing(0);
    all->addLayout(middle, 1);
    all->addWidget(makeLine(page, false));
    all->addWidget(bottom_);
    all->addWidget(status_);
    setCentralWidget(page);
    page->setFocus();  // nothing is marked until somebody uses the keyboard

    // On a small screen even the least size gives way. With 1024 x 740 available, 1016 x 692
    // remain: the window opens at that size, and its minimum is 950 x 692.
    const QSize screen = QGuiApplication::primaryScreen()->availableSize() - windowFrame;
    setMinimumSize(leastSize.boundedTo(screen));
    resize(firstSize.boundedTo(screen));
}

void TfrmMain::makeMenus() {
    // An empty name among the commands stands for a separator. The menu's name is also the key of
    // its title.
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
    add("menuFile", {"actAddFiles", "", "actDeleteFiles", "actDeleteAll", "", "actPrevFile", "actNextFile", "",
                     "actPrint", "", "actAppClose"});
    add("menuView", {"actPrevPage", "actNextPage", "", "actZoomIn", "actZoomOut", "actZoomToPage", "actZoomToWidth", "",
                     "ChangeSkin", "actChangeLanguage"});
    add("menuHelp", {"actHelp", "actHomePage", "actSupport", "actEmail", "", "actAbout"});
}

void TfrmMain::connectCommands() {
    data_.on("actAddFiles", this, [this] { ShowAddFilesDialog(); });
    data_.on("actDeleteFiles", this, [this] { CloseDocument(current()); });
    data_.on("actDeleteAll", this, [this] { CloseAllDocuments(); });
    data_.on("actPrevFile", this, [this] { SelectFile(-1); });
    data_.on("actNextFile", this, [this] { SelectFile(1); });
    data_.on("actFindTarget", this, [this] {
        if (current()) openFolder(this, current()->path.parent_path());
    });
    // The document is the one current when the command was given. It is held while changed files
    // are read again, and print() checks afterwards whether it is still open.
    data_.on("actPrint", this,
             [this] { workspace_.desk().readChanged("actPrint", [this, document = current()] { print(document); }); });
    const std::pair<const char*, int> pages[] = {{"actPrevPage", TFrameDocumentPreview::previousPage},
                                                 {"actNextPage", TFrameDocumentPreview::nextPage}};
    for (const auto& [name, code] : pages) data_.on(name, this, [this, code = code] { preview_->GoToPage(code); });
    const std::pair<const char*, int> zooms[] = {{"actZoomIn", TFrameDocumentPreview::zoomIn},
                                                 {"actZoomOut", TFrameDocumentPreview::zoomOut},
                                                 {"actZoomToPage", tagDcmPreview::fitPage},
                                                 {"actZoomToWidth", tagDcmPreview::fitWidth}};
    for (const auto& [name, code] : zooms)
        data_.on(name, this, [this, code = code] { preview_->ApplyZoomCommand(code); });
    data_.on("actCurrConvert", this, [this] {
        if (current()) control_.convert(current());
    });
    data_.on("actSetAvailableFormat", this, [this] { setAvailableFormat(); });
    data_.on("actAppClose", this, [this] { close(); });
    // Pictures have several formats; the command starts with JPEG.
    data_.on("actToImage", this, [this] { SelectTargetFormat(fileType::jpeg); });
    for (const TargetFormat& format : targetFormats()) {
        const QString name = "actTo" + format.label();
        data_.on(name, this, [this, &format] { targetChanged(format.type); });
        // A format without its component keeps its action, but disabled and with a hint that says
        // why. SelectTargetFormat() then can't reach it either, as a disabled action doesn't
        // trigger.
        if (workspace_.checker().HasComponent(format.type)) continue;
        data_.action(name)->setEnabled(false);
        languages::keepTranslated(data_.action(name), [action = data_.action(name), label = format.label()] {
            action->setToolTip(languages::text("hintNoComponent", label));
        });
    }
    // The widgets trigger the actions instead of calling the handlers, so a command has one way
    // in, and one that is disabled stays without effect from here too.
    preview_->OnAddFiles = [this] { data_.action("actAddFiles")->trigger(); };
    preview_->OnSetAvailableFormat = [this] { data_.action("actSetAvailableFormat")->trigger(); };
    preview_->OnConvertCurrent = [this] { data_.action("actCurrConvert")->trigger(); };
    control_.OnRun = [this](bool isRunning) { preview_->SetRunning(isRunning); };
    control_.OnNoDocuments = [this] { data_.action("actAddFiles")->trigger(); };
    // Asked anew each time, because the preview doesn't always have a drop area; the whole page
    // serves instead.
    drop_->field = [this] { return preview_->dropArea() ? preview_->dropArea() : centralWidget(); };
    drop_->OnDrop = [this](auto files) { AddFiles(std::move(files)); };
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
    desk.OnSelect = [this](const Document& document) {
        tabs_->select(documents_.IndexOf(document));
        suggestTarget();
        // Who goes through the tabs with the keyboard keeps the focus there; otherwise it goes to
        // the page, ready for scrolling.
        if (!tabs_->isAncestorOf(focusWidget())) preview_->focusPage();
    };
    desk.OnRenewed = [this](const Document& document) { preview_->Renew(document); };
    desk.OnLimit = [this] { ShowMessageDlg(this, languages::text("warnFilesLimit"), MessageType::warning); };
    desk.OnRefused = [this](const auto& refusals) { tellRefused(refusals); };
    tabs_->OnChange = [this] { showCurrent(); };
    tabs_->OnClose = [this](int index) { CloseDocument(documents_.at(index)); };
    workspace_.notices().listen(
        this, {Notice::parseProgress, Notice::convertProgress, Notice::convertComplete, Notice::stateChanged},
        [this](const Notice&) {
            tabs_->refresh();
            UpdateStatus();
            // The exchange empties waitingForPrint_ before print() runs. Its dialog lets further
            // notices in, and each of them would otherwise print the document again.
            if (waitingForPrint_ && !waitingForPrint_->has(dsPreparing)) print(std::exchange(waitingForPrint_, {}));
        });
}

void TfrmMain::ShowAddFilesDialog() {
    QFileDialog dialog(this);
    dialog.setObjectName("dlgAddFiles");
    dialog.setWindowTitle(languages::text("hintAddFiles"));
    dialog.resize(800, 560);
    dialog.setFileMode(QFileDialog::ExistingFiles);
    dialog.setDirectory(folderToAddFrom(data_.settings()));
    dialog.setNameFilters(nameFilters(workspace_.checker()));
    dialog.selectNameFilter(lastFilter_);
    fitColumns(dialog);
    if (dialog.exec() == QDialog::Accepted) {
        std::vector<std::filesystem::path> files;
        for (const QString& name : dialog.selectedFiles()) files.emplace_back(name.toStdString());
        if (files.empty()) ShowMessageDlg(this, languages::text("msgFormatUnsupport"), MessageType::information);
        AddFiles(std::move(files));
    }
    // Filter and folder are kept after a cancelled dialog too, so the next one opens where the
    // user last looked.
    lastFilter_ = dialog.selectedNameFilter();
    data_.settings().Write(settings::addFolder, dialog.directory().absolutePath());
    tabs_->setFocus();
}

void TfrmMain::tellRefused(const std::vector<DocumentDesk::Refusal>& refusals) {
    // The list must not be empty, as front() is read at once. A single file with a known reason
    // gets a message of its own; all else goes into one list.
    if (const auto& first = refusals.front(); refusals.size() == 1 && !first.reason.isEmpty()) {
        const QString name = DorvUTILS::DisplayNameABS(first.path);
        ShowMessageDlg(this, languages::text("errOpenFile", name, languages::reason(first.reason)), MessageType::error);
        return;
    }
    RefusedFiles files;
    for (const auto& [path, format, reason] : refusals) {
        const QString name = DorvUTILS::DisplayNameABS(path);
        // The format was recognised and nothing went wrong, but files of this kind can't be opened
        // here; they are listed apart from the unsupported ones.
        const bool isForCommand = reason.isEmpty() && format != fileType::unknown && !canBeOpened(format);
        isForCommand ? files.addForCommand(name) : files.add(name, reason);
    }
    const QString heading = files.areForCommand() ? QString() : languages::text("errFilesUnsupported");
    ShowMessageDlg(this, files.below(heading), MessageType::error);
}

bool TfrmMain::askToStopRun(const char* question) {
    if (ShowMessageDlg(this, languages::text(question), MessageType::confirmation, mbYes | mbNo) != mrYes) return false;
    // Ends the whole run, not just the part of it that concerns the document being closed.
    workspace_.run().StopConversion();
    return true;
}

void TfrmMain::CloseDocument(const Document& document) {
    if (!document) return;
    if (document->has(dsPrinting)) {
        const QString question = languages::text("wrnFileClose1", document->GetShortFileName());
        if (ShowMessageDlg(this, question, MessageType::confirmation, mbYes | mbNo) != mrYes) return;
    } else if (document->has(dsQueued | dsConverting) && !askToStopRun("wrnFileClose3")) {
        return;
    }
    // Looked up after the questions, since the list may have changed while they were open.
    const int index = documents_.IndexOf(document);
    if (index < 0) return;  // closed during the question
    remove(document);
    // The tab to the left comes next: after closing 3 it is 2. After closing 0 it is 0 again, now
    // the former second one.
    tabs_->select(std::max(0, index - 1));
}

void TfrmMain::CloseAllDocuments() {
    // A copy, because remove() takes documents out of the list while the loop is running.
    const std::vector<Document> all(documents_.begin(), documents_.end());
    const bool isInRun =
        std::ranges::any_of(all, [](const Document& each) { return each->has(dsQueued | dsConverting); });
    // Asked once for all before anything is closed. A no leaves every document open.
    if (isInRun && !askToStopRun("wrnFileClose2")) return;
    bool closesAll = false;
    for (const Document& document : all) {
        if (document->has(dsPrinting) && !closesAll) {
            const int answer = ShowMessageDlg(this, languages::text("wrnFileClose1", document->GetShortFileName()),
                                              MessageType::confirmation, mbYes | mbNo | mbYesToAll);
            closesAll = answer == mrYesToAll;
            // No keeps this one document and goes on with the next; yes to all spares the
            // questions that would follow.
            if (!closesAll && answer != mrYes) continue;
        }
        remove(document);
    }
    // Selects the last of those that were kept, or -1 when none is left.
    tabs_->select(documents_.count() - 1);
}

void TfrmMain::remove(const Document& document) {
    // Taken before the desk closes the document, which is no longer in the list afterwards. The
    // tabs stand in the order of the documents, so the same index serves both.
    const int index = documents_.IndexOf(document);
    if (index < 0) return;
    // The preview lets go of the document before the desk closes it. With shown_ empty,
    // showCurrent() will load whichever comes next.
    if (shown_ == document) {
        preview_->ReleaseDocument();
        shown_.reset();
    }
    printing_.stop(document);
    workspace_.desk().close(document);
    tabs_->remove(index);
    data_.setHasDocuments(documents_.count() > 0);
    // The documents that are left may not go with the format suggested so far.
    suggestTarget();
    UpdateStatus();
}

void TfrmMain::SelectFile(int step) {
    // The count is added because % keeps the sign in C++: from tab 0 of 3, a step of -1 gives (0 -
    // 1 + 3) % 3 = 2, the last one.
    if (tabs_->count() > 0) tabs_->select((tabs_->current() + step + tabs_->count()) % tabs_->count());
}

void TfrmMain::showCurrent() {
    if (documents_.count() == 0) return preview_->ClearView(TFrameDocumentPreview::noDocument);
    // The tabs may report a change although the document is the same; loading it again would be
    // needless.
    if (!current() || shown_ == current()) return;
    preview_->ReleaseDocument();
    shown_ = current();
    preview_->SetDocument(shown_);
}

void TfrmMain::print(const Document& document) {
    // The document may have been closed while it was waiting or while files were read again.
    if (documents_.IndexOf(document) < 0) return;
    if (document->formerFile) {  // until the one that was saved again is prepared
        waitingForPrint_ = document;
    } else {
        // The preview knows the page of the document it shows; for another one the page kept with
        // the document is taken.
        printing_.print(document, document == current() ? preview_->GetCurrentPage() : document->preview.page);
    }
}

void TfrmMain::suggestTarget() {
    // Once the user has chosen a format, no suggestion replaces it.
    if (isTargetChosen_) return;
    if (documents_.count() == 0)
        SelectTargetFormat(fileType::pdf);
    else if (documents_.takingPart({.target = target_}).empty())
        setAvailableFormat();
    // The suggestion went through the action, as a choice does, and so targetChanged() has set the
    // flag. It is taken back here, else the first suggestion would be the last.
    isTargetChosen_ = false;
}

void TfrmMain::setAvailableFormat() {
    // A format that suits the current document is left alone, so the command changes nothing
    // needlessly.
    if (current() && !acceptsSource(target_, current()->sourceFormat))
        SelectTargetFormat(availableTarget(current()->sourceFormat));
}

void TfrmMain::SelectTargetFormat(OfficeFileType target) {
    // Through the action, so that its check mark and the handlers follow. A format that
    // findTarget() doesn't know changes nothing.
    if (const TargetFormat* format = findTarget(target)) data_.action("actTo" + format->label())->trigger();
}

void TfrmMain::targetChanged(OfficeFileType target) {
    // Set before the others are told, as UpdateStatus() counts the documents that take part by it.
    target_ = target;
    isTargetChosen_ = true;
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

void TfrmMain::changeEvent(QEvent* event) {
    QMainWindow::changeEvent(event);
    // The user may have saved a document in another program meanwhile, so the files are looked at
    // again whenever the window becomes active.
    if (event->type() == QEvent::ActivationChange && isActiveWindow()) workspace_.desk().readChanged();
}

void TfrmMain::closeEvent(QCloseEvent* event) {
    QMainWindow::closeEvent(event);
    // A close event can come more than once; settings, run and OnClose are dealt with at the first
    // one only.
    if (std::exchange(isClosed_, true)) return;
    data_.settings().Write(settings::outputFolder, QString::fromStdString(bottom_->outputFolder()));
    // Only for those who read the settings: the start page comes whenever no document is open.
    data_.settings().Write(settings::closedEmpty, documents_.count() == 0);
    workspace_.run().OnFinish = {};  // who closes the window wants no report
    // After OnFinish has been emptied, since stopping makes the run finish and would bring up its
    // report.
    workspace_.run().StopConversion();
    if (OnClose) OnClose();
}

}  // namespace folioport::window
