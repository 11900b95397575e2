#include <QApplication>
#include <QCheckBox>
#include <QDialog>
#include <QDragEnterEvent>
#include <QLineEdit>
#include <QMenu>
#include <QMimeData>
#include <QPainter>
#include <QPushButton>
#include <QTest>
#include <QTimer>

#include "app/controls/applicationSkin.h"
#include "app/frames/dialogs/AcceptPermissions.h"
#include "app/frames/dialogs/AskPassword.h"
#include "app/languages/languages.h"
#include "app/shell/TfrmMain.h"
#include "app/util/fileUrls.h"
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
    CDocumentList& documents() { return workspace_.desk().documents(); }

    template <class Widget = QWidget>
    Widget& find(const char* name) {
        return *main_.findChild<Widget*>(name);
    }
    QAction& command(const char* name) { return *data_.action(name); }
    void press(const char* name) { QTest::mouseClick(&find(name), Qt::LeftButton); }

    void add(const std::vector<std::filesystem::path>& files) {
        main_.AddFiles(files);
        wait([&] {
            return documents().count() >= static_cast<int>(files.size()) &&
                   std::ranges::none_of(documents(), [](const Document& each) { return each->has(dsPreparing); });
        });
        settle();
    }

    static void wait(const std::function<bool()>& holds) {
        if (!QTest::qWaitFor(holds, 30000)) qFatal("The window didn't do what it should.");
    }
    /// Until pages are drawn and panels stand still.
    static void settle() { QTest::qWait(700); }

    /// The window with all that is open over it.
    void take(const char* name) {
        QPixmap picture = main_.grab();
        QPainter painter(&picture);
        for (QWidget* over : QApplication::topLevelWidgets()) {
            if (over != &main_ && over->isVisible()) painter.drawPixmap(over->pos() - main_.pos(), over->grab());
        }
        painter.end();
        picture.save(folder_ + '/' + name + '-' + ending_ + ".png");
    }

    /// Takes a picture of the dialog that `open` brings about, now or soon, and closes it.
    void takeDialog(const char* name, const std::function<void()>& open) {
        bool isTaken = false;
        int ticks = 0;
        QTimer timer;
        timer.callOnTimeout(&main_, [&] {
            QWidget* dialog = QApplication::activeModalWidget();
            if (!dialog || ++ticks < 8) return;
            timer.stop();
            take(name);
            isTaken = true;
            dialog->close();
        });
        timer.start(100);
        open();
        wait([&] { return isTaken; });
    }

private:
    const QString folder_, ending_;
    TAppDataModule data_;
    Workspace workspace_;
    TfrmMain main_{data_, workspace_};
};

void drag(QWidget& window, const std::filesystem::path& file) {
    QMimeData data;
    data.setUrls({DorvUTILS::urlOf(file)});
    QDragEnterEvent enter({600, 400}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
    QApplication::sendEvent(&window, &enter);
}

void takeAll(const QString& folder, const QString& ending, const std::vector<std::filesystem::path>& files) {
    Stage stage(folder, ending);
    TfrmMain& main = stage.main();
    stage.take("start");
    drag(main, files[0]);
    stage.take("drag");
    QDragLeaveEvent leave;
    QApplication::sendEvent(&main, &leave);

    stage.add({files.begin(), files.begin() + 5});
    stage.take("documents");
    for (const char* name : {"menuFile", "menuView", "PopupMenuFiles"}) {
        auto& menu = stage.find<QMenu>(name);
        if (menu.actions().empty())
            stage.press("btnMenuFiles");
        else
            menu.popup(main.mapToGlobal(QPoint(8, 24)));
        menu.setActiveAction(menu.actions()[0]);
        stage.take(name);
        menu.close();
    }
    for (const char* format : {"btnToTIFF", "btnToJPEG", "btnToTXT", "btnToDOCX"}) {
        stage.press(format);
        Stage::settle();
        stage.take(format);
    }
    stage.press("btnToPDF");
    stage.find<QCheckBox>("chkProtect").click();
    for (const char* panel : {"btnRollPanelRename", "btnRollPanelExtractImages"}) {
        Stage::settle();
        stage.take(panel);
        stage.press(panel);
    }
    Stage::settle();
    stage.take("panels");
    stage.find<QCheckBox>("chkProtect").click();

    stage.press("btnToTXT");
    stage.takeDialog("question", [&] { stage.press("btnConvert"); });
    stage.takeDialog("add", [&] { stage.press("btnAddFiles"); });
    stage.takeDialog("password", [&] { AskPassword(&main, files[4], true); });
    stage.takeDialog("rights", [&] { AcceptPermissions(&main, files[4], 0); });
    stage.takeDialog("about", [&] { stage.command("actAbout").trigger(); });
    stage.takeDialog("refused", [&] { main.AddFiles({"/dev/null", "/bin/ls", "/work/no such file.docx"}); });
    stage.takeDialog("print", [&] { stage.command("actPrint").trigger(); });

    stage.press("btnToPNG");
    stage.find<QTabBar>("tabFiles").setCurrentIndex(3);
    stage.command("actDeleteFiles").trigger();
    std::filesystem::rename(files[2], files[2].string() + ".away");
    stage.takeDialog("result", [&] {
        stage.press("btnConvert");
        Stage::wait([&] { return stage.find<QProgressBar>("prgConvert").value() > 20; });
        stage.take("run");
    });
    stage.find<QTabBar>("tabFiles").setCurrentIndex(2);
    Stage::settle();
    stage.take("gone");
    std::filesystem::rename(files[2].string() + ".away", files[2]);
    stage.takeDialog("replace", [&] { stage.press("btnConvert"); });

    for (const int language : {3, 7}) {
        languages::setLanguage(language);
        Stage::settle();
        stage.take(languages::languages()[language - 1].file);
    }
    languages::setLanguage(1);
    main.resize(main.minimumSize());
    std::vector<std::filesystem::path> many;
    for (int copy = 1; copy <= 6; ++copy) {
        many.push_back(files[0].parent_path() / ("Chapter " + std::to_string(copy) + ".html"));
        std::filesystem::copy_file(files[6], many.back(), std::filesystem::copy_options::overwrite_existing);
    }
    stage.add(many);
    stage.take("least");
}

/// For README.md.
void takeExample(const QString& folder, const QString& ending, const std::filesystem::path& example) {
    DorvRegistry().WriteString("OutputPath", "/home/ada/Documents");
    Stage stage(folder, ending);
    stage.add({example});
    stage.take("example");
}

}  // namespace
}  // namespace folioport::tools

/// Saves pictures of the window into a folder, with a text at the end of their names; tools/screenshots calls it.
int main(int argumentCount, char** arguments) {
    using namespace folioport;
    if (argumentCount != 3) return 2;
    QApplication application(argumentCount, arguments);
    const TemporaryFolder folder{std::filesystem::path()};
    const auto files = tools::writeSamples(folder.path());
    for (const bool isDark : {false, true}) {
        DorvRegistry().WriteInteger("CurSkin", controls::SkinColors::usual + isDark);
        DorvRegistry().WriteInteger("CurLang", 1);
        std::filesystem::remove_all(folder.path() / "results");
        DorvRegistry().WriteString("OutputPath", QString::fromStdString(folder.path() / "results"));
        const QString ending = QString(isDark ? "dark-" : "light-") + arguments[2];
        tools::takeAll(arguments[1], ending, files);
        tools::takeExample(arguments[1], ending, "examples/first-steps.docx");
    }
}
