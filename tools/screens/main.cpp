/*
 * Drives the real main window with made-up clicks, drags and commands and saves a PNG of each
 * state worth showing. Stage owns the window and its data, waits until it stands still and takes
 * the pictures; the functions after it are scenes played on one Stage. Their order matters,
 * because each scene finds the documents, the chosen target and the results folder as the last one
 * left them. The settings are written before a Stage is made, and the samples before the scenes
 * that open them.
 */
#include <QApplication>
#include <QCheckBox>
#include <QDialog>
#include <QDragEnterEvent>
#include <QLineEdit>
#include <QMenu>
#include <QMimeData>
#include <QPainter>
#include <QPushButton>
#include <QScreen>
#include <QTest>
#include <QTimer>

#include "app/controls/applicationSkin.h"
#include "app/conversion/formats.h"
#include "app/frames/dialogs/AcceptPermissions.h"
#include "app/languages/languages.h"
#include "app/shell/TfrmMain.h"
#include "app/util/fileUrls.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "tests/FullDisk.h"
#include "tools/screens/samples.h"

namespace folioport::tools {
namespace {

using namespace window;

/// A window of the program, and the pictures that are taken of it.
class Stage {
public:
    Stage(QString folder, QString ending) : folder_(std::move(folder)), ending_(std::move(ending)) {
        main_.show();
        main_.activateWindow();
        settle();
    }

    TfrmMain& main() { return main_; }
    DocumentDesk& desk() { return workspace_.desk(); }

    template <class Widget = QWidget>
    Widget& find(const char* name) {
        // The result is dereferenced unchecked, so the name has to be that of a child of main_
        // with this very type.
        return *main_.findChild<Widget*>(name);
    }
    QAction& command(const char* name) { return *data_.action(name); }
    void press(const char* name) { QTest::mouseClick(&find(name), Qt::LeftButton); }

    void add(const std::vector<std::filesystem::path>& files) {
        main_.AddFiles(files);
        // The count is that of all open documents, not of new ones. The list should therefore be
        // the whole set that is to be open, as in takeAll, which adds five files first and later
        // all twenty, those five included.
        wait([&] { return desk().documents().count() >= static_cast<int>(files.size()); });
        waitForDocuments();
    }
    void waitForDocuments() {
        const CDocumentList& documents = desk().documents();
        wait([&] {
            return std::ranges::none_of(documents, [](const Document& each) { return each->has(dsPreparing); });
        });
        settle();
    }
    void select(const std::filesystem::path& file) {
        // Tabs stand in the order of the documents, so the index in the list is also that of the
        // tab.
        find<QTabBar>("tabFiles").setCurrentIndex(desk().documents().FindByPath(file));
        settle();
    }

    static void wait(const std::function<bool()>& holds) {
        // A condition that doesn't hold within 30 seconds ends the program, as the later pictures
        // would show the wrong state.
        if (!QTest::qWaitFor(holds, 30000)) qFatal("The window didn't do what it should.");
    }
    /// Until pages are drawn and panels stand still.
    static void settle() { QTest::qWait(700); }

    /// The window with all that is open over it.
    void take(const char* name) {
        // The full disk ends before save is called, so that it can't get in the way of the picture
        // itself.
        disk.reset();
        QPixmap picture = main_.grab();
        QPainter painter(&picture);
        // grab paints a widget and its children, but menus and dialogs are top-level windows and
        // have to be drawn on top. With the main window at (100, 50) and a dialog at (300, 200),
        // the dialog lands at (200, 150) in the picture; what reaches beyond the main window is
        // cut off.
        for (QWidget* over : QApplication::topLevelWidgets()) {
            if (over != &main_ && over->isVisible()) painter.drawPixmap(over->pos() - main_.pos(), over->grab());
        }
        painter.end();
        picture.save(folder_ + '/' + name + '-' + ending_ + ".png");
    }

    /// Takes a picture of the dialog that `open` brings about, now or soon, and answers it.
    void takeDialog(
        const char* name, const std::function<void()>& open,
        const std::function<void(QWidget&)>& answer = [](QWidget& dialog) { dialog.close(); }) {
        bool isTaken = false;
        int ticks = 0;
        QTimer timer;
        // open may not return until its dialog is closed, so picture and answer come from a timer,
        // which also fires in the event loop of the dialog. Ticks count only while a modal dialog
        // is up: at 100 ms each, the eighth gives it about 0.8 seconds to be painted.
        timer.callOnTimeout(&main_, [&] {
            QWidget* dialog = QApplication::activeModalWidget();
            if (!dialog || ++ticks < 8) return;
            // Stopped before the answer, which may run events itself and would otherwise let a
            // second tick take the picture again.
            timer.stop();
            take(name);
            isTaken = true;
            answer(*dialog);
        });
        timer.start(100);
        open();
        // This covers dialogs that come after open has returned, and keeps the captured locals
        // alive until the timer is done with them. The run has to be idle too, so that the next
        // scene doesn't begin in the middle of it.
        wait([&] { return isTaken && workspace_.run().state() == ConversionRun::idle; });
    }

    std::optional<FullDisk> disk;  // until the next picture

private:
    const QString folder_, ending_;
    // main_ refers to data_ and workspace_, so it is declared after them and destroyed before
    // them.
    TAppDataModule data_;
    Workspace workspace_;
    TfrmMain main_{data_, workspace_};
};

// Sends the entering alone, without a drop, so the window stays in its dragged-over look until the
// caller sends a QDragLeaveEvent. sendEvent returns after the event was handled, which is why the
// data may live on the stack.
void drag(QWidget& window, const std::filesystem::path& file) {
    QMimeData data;
    data.setUrls({DorvUTILS::urlOf(file)});
    QDragEnterEvent enter({600, 400}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    QApplication::sendEvent(&window, &enter);
}

void takeMenus(Stage& stage) {
    for (const char* name : {"menuFile", "menuView", "menuHelp", "PopupMenuFiles"}) {
        auto& menu = stage.find<QMenu>(name);
        // A menu without actions is filled when its button is pressed. The others are opened with
        // popup, which returns at once, where exec would wait for a choice. Either way there have
        // to be actions by the time the first one is highlighted.
        if (menu.actions().empty())
            stage.press("btnMenuFiles");
        else
            menu.popup(stage.main().mapToGlobal(QPoint(8, 24)));
        menu.setActiveAction(menu.actions()[0]);
        stage.take(name);
        menu.close();
    }
}

void takeTargets(Stage& stage) {
    for (const TargetFormat& format : targetFormats()) {
        // The label of a format is part of the name of its button: "PDF" gives "btnToPDF". Buttons
        // that are disabled for the open documents are skipped.
        const QByteArray name = "btnTo" + format.label().toLatin1();
        if (!stage.find(name).isEnabled()) continue;
        stage.press(name);
        Stage::settle();
        stage.take(name);
    }
    stage.press("btnToPDF");
    stage.find<QCheckBox>("chkProtect").click();
    // Each picture is taken before the button of its panel is pressed, so what the second press
    // does is first seen in "panels". The protection that was switched on for these pictures is
    // taken back at the end, so that later runs go without it.
    for (const char* panel : {"btnRollPanelRename", "btnRollPanelExtractImages"}) {
        Stage::settle();
        stage.take(panel);
        stage.press(panel);
    }
    Stage::settle();
    stage.take("panels");
    stage.find<QCheckBox>("chkProtect").click();
}

void takeDialogs(Stage& stage, const std::filesystem::path& folder) {
    TfrmMain& main = stage.main();
    stage.takeDialog("add", [&] { stage.press("btnAddFiles"); });
    stage.takeDialog("folder", [&] { stage.press("btnOutputPath"); });
    stage.takeDialog("rights", [&] { AcceptPermissions(&main, folder / "Contract.pdf", 0); });
    stage.takeDialog("about", [&] { stage.command("actAbout").trigger(); });
    stage.takeDialog("damaged", [&] { main.AddFiles({folder / "Damaged.docx"}); });
    stage.takeDialog("refused", [&] {
        // Five kinds of unfit input go into one call, so that one dialog has to tell about all of
        // them: a damaged file, a device, a program, a folder and a path where nothing is.
        main.AddFiles({folder / "Damaged.docx", "/dev/null", "/bin/ls", folder, folder / "no such file.docx"});
    });
    stage.takeDialog("print", [&] { stage.command("actPrint").trigger(); });
    // Taken without takeDialog, which looks for modal dialogs. The window is closed by its name
    // afterwards, or take would draw it over every later picture.
    stage.command("actHelp").trigger();
    Stage::settle();
    stage.take("help");
    for (QWidget* window : QApplication::topLevelWidgets())
        if (window->objectName() == "frmHelp") window->close();
}

/// How runs go and end.
void takeRuns(Stage& stage, const std::filesystem::path& folder) {
    const auto start = [&] { stage.press("btnConvert"); };
    // Returns as soon as one document has a result, while the run may still be at work on the
    // others. That is what the scenes need: "stopped" presses the button a second time during the
    // run, and "run" opens the menu over it.
    const auto startAndWait = [&] {
        stage.press("btnToTXT");
        stage.press("btnToPNG");  // forgets how the last run ended
        start();
        Stage::wait([&] {
            return std::ranges::any_of(stage.desk().documents(),
                                       [](const Document& each) { return each->lastRun != 0; });
        });
    };
    stage.press("btnToTXT");
    stage.takeDialog("question", start);

    stage.select(folder / "Invitation.tiff");  // the only one that can't become a PNG
    stage.command("actDeleteFiles").trigger();
    const std::filesystem::path lost = folder / "Opening hours.txt", away = folder / "away";
    stage.takeDialog("stopped", [&] {
        startAndWait();
        start();
    });
    // The file is moved away while its document stays open, so the run can't read it. Its tab can
    // still be selected by the old path for "gone", and the file is moved back before the next
    // run.
    std::filesystem::rename(lost, away);
    // Without the earlier results nothing has to be replaced in this run. What it writes is left
    // in place on purpose, for the question in "replace".
    std::filesystem::remove_all(folder / "results");
    stage.takeDialog("result", [&] {
        startAndWait();
        stage.press("btnMenuFiles");
        stage.take("run");
        // Closed before the run ends, or the menu would be painted into "result" as well.
        stage.find<QMenu>("PopupMenuFiles").close();
    });
    stage.select(lost);
    stage.take("gone");
    std::filesystem::rename(away, lost);
    stage.takeDialog("replace", start);

    std::filesystem::remove_all(folder / "results");
    stage.disk.emplace(20'000);
    stage.takeDialog("disk", start);
    stage.press("btnToTXT");
    std::filesystem::remove_all(folder / "results");
}

/// For README.md.
void takeExample(const QString& folder, const QString& ending, const std::filesystem::path& example) {
    // This path is only there to be seen in the picture; nothing is converted here, so the folder
    // needn't exist.
    DorvRegistry().WriteString("OutputPath", "/home/ada/Documents");
    Stage stage(folder, ending);
    stage.add({example});
    stage.take("example");
}

/// The way of somebody who comes for the first time.
void takeAll(const QString& pictures, const QString& ending, const std::filesystem::path& folder) {
    DorvRegistry().WriteString("OutputPath", QString::fromStdString(folder / "results"));
    Stage stage(pictures, ending);
    TfrmMain& main = stage.main();
    stage.take("start");
    drag(main, folder);
    stage.take("drag");
    QDragLeaveEvent leave;
    QApplication::sendEvent(&main, &leave);
    main.move(0, 0);
    main.resize(main.screen()->availableSize());

    const std::vector<std::filesystem::path> files = twentySamples(folder);
    stage.add({files.begin(), files.begin() + 5});
    stage.take("documents");
    drag(main, folder);
    stage.take("dragAgain");
    QApplication::sendEvent(&main, &leave);
    takeMenus(stage);
    takeTargets(stage);
    takeDialogs(stage, folder);

    // The default answer would close the dialog, so this one types the password that writeSamples
    // gave Contract.pdf. The document is open before all twenty are added, because add has nobody
    // to answer a question.
    stage.takeDialog(
        "password", [&] { main.AddFiles({folder / "Contract.pdf"}); },
        [](QWidget& dialog) {
            dialog.findChild<QLineEdit*>()->setText("river");
            QTest::keyClick(&dialog, Qt::Key_Return);
        });
    stage.add(files);
    stage.take("twenty");
    writeFile(folder / "Opening hours.txt", "Tuesday to Sunday, 10 to 20");
    stage.select(folder / "Opening hours.txt");
    stage.desk().readChanged();
    // Gives the desk time to begin reading the file again. Without it waitForDocuments could find
    // nothing in preparation yet and return before the change.
    Stage::settle();
    stage.waitForDocuments();
    stage.take("changed");
    takeRuns(stage, folder);
    main.resize(main.minimumSize());
    Stage::settle();
    stage.take("least");
}

}  // namespace
}  // namespace folioport::tools

/// Saves pictures of the window into a folder; tools/screenshots calls it. The other arguments are a text at the end of
/// their names, a language as its file is called, and "light" or "dark".
int main(int argumentCount, char** arguments) {
    using namespace folioport;
    if (argumentCount != 5) return 2;
    const QString pictures = arguments[1], ending = arguments[2], language = arguments[3], skin = arguments[4];
    QApplication application(argumentCount, arguments);
    const auto known = languages::languages();
    const auto place = std::ranges::find(known, language, &languages::Language::file);
    // The setting counts from one: the third language has index 2 and is stored as 3. A language
    // that isn't found is stored as one more than their number.
    DorvRegistry().WriteInteger("CurLang", static_cast<int>(place - known.begin()) + 1);
    // The comparison adds 0 or 1, so "dark" picks the skin after the usual one and any other text
    // the usual one.
    DorvRegistry().WriteInteger("CurSkin", controls::SkinColors::usual + (skin == "dark"));
    const TemporaryFolder folder{std::filesystem::path()};
    tools::writeSamples(folder.path());
    tools::takeAll(pictures, ending, folder.path());
    // The path is relative, so the program has to be started in the folder that holds examples.
    // The window of takeAll is gone by now and can't get into this picture.
    tools::takeExample(pictures, ending, "examples/first-steps.docx");
}
