/*
 * Triggers window commands and checks what reaches the desktop. Web and mail addresses are caught
 * inside the process by a URL handler, while folders go to a small xdg-open script that is put
 * first in PATH and leaves its argument in a file. The addresses come from settings, which are
 * written before start() brings the program up with them. Handlers, PATH and language outlive a
 * single test, so each is put back after use.
 */
#include <QDesktopServices>
#include <QTextBrowser>
#include <QUrlQuery>
#include <cstdlib>

#include "app/languages/languages.h"
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {

namespace {

/// Takes what the window would have the desktop open.
class OpenedAddresses {
public:
    // The desktop services call the handler by its method name. Invoking the signal anchorClicked
    // emits it, and the lambda then keeps the address in last_.
    OpenedAddresses() {
        QObject::connect(&relay_, &QTextBrowser::anchorClicked, [this](const QUrl& address) { last_ = address; });
        for (const char* scheme : schemes) QDesktopServices::setUrlHandler(scheme, &relay_, "anchorClicked");
    }
    // The handlers are registered for the whole process and point to relay_, so they must go
    // before it does.
    ~OpenedAddresses() {
        for (const char* scheme : schemes) QDesktopServices::unsetUrlHandler(scheme);
    }

    // Leaves an empty address behind, so that a command which opens nothing is not credited with
    // the one before it.
    QUrl take() { return std::exchange(last_, {}); }

private:
    static constexpr const char* schemes[] = {"http", "mailto"};

    QTextBrowser relay_;  // a handler must be a signal or slot
    QUrl last_;
};

}  // namespace

TEST_F(MainWindowTest, OpensPagesAndBeginsAMail) {
    const char* const commands[] = {"actHomePage", "actSupport", "actEmail"};
    // Without addresses in the settings the commands have nothing to open and stay hidden.
    for (const char* command : commands) EXPECT_FALSE(program->data.action(command)->isVisible()) << command;
    DorvRegistry settings;
    settings.WriteString("Site", "site.example");
    settings.WriteString("HomePage", "http://site.example/");
    settings.WriteString("SupportPage", "http://site.example/help");
    settings.WriteString("SupportEmail", "help@site.example");
    settings.WriteInteger("CurLang", 3);
    start();
    for (const char* command : commands) EXPECT_TRUE(program->data.action(command)->isVisible()) << command;

    OpenedAddresses opened;
    auto openedBy = [&](const char* command) {
        program->data.action(command)->trigger();
        return opened.take();
    };
    // The language, here 3, becomes the first part of the path: /help turns into /de/help.
    EXPECT_EQ(openedBy("actHomePage").toString().toStdString(), "http://site.example/de/");
    EXPECT_EQ(openedBy("actSupport").toString().toStdString(), "http://site.example/de/help");
    // In a mailto address the path is the recipient, and the subject and body are query items.
    const QUrl mail = openedBy("actEmail");
    EXPECT_EQ(mail.path().toStdString(), "help@site.example");
    const QUrlQuery parts(mail);
    EXPECT_TRUE(says(parts.queryItemValue("subject", QUrl::FullyDecoded).toStdString(), "Lumitra (Folioport 1."));
    EXPECT_EQ(parts.queryItemValue("body", QUrl::FullyDecoded), languages::text("IDS_8"));

    // The language is not held by the fixture, so it is set back for the tests that follow.
    languages::setLanguage(1);
}

TEST_F(MainWindowTest, OpensFoldersOrTellsTheirPaths) {
    // Copied into a string, since setenv below may invalidate what getenv returned.
    const std::string path = std::getenv("PATH");
    const std::filesystem::path opened = folder.path() / "opened", opener = write("bin/xdg-open");
    const auto setStatus = [&](const char* status) {
        writeFile(opener, "#!/bin/sh\necho $1 >'" + opened.string() + "'; exit " + status);
    };
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    setenv("PATH", (opener.parent_path().string() + ':' + path).c_str(), 1);
    const auto isOpened = [&](const std::filesystem::path& wanted) {
        // The script runs as another process. Its file may be missing, still empty or left from an
        // earlier command, so it is read again until it names the wanted folder.
        return waitFor([&] {
            std::error_code error;
            return std::filesystem::exists(opened, error) &&
                   DorvUTILS::localPath(QUrl(QString::fromStdString(readFile(opened)).trimmed())) == wanted;
        });
    };
    // The percent sign and the space must survive the way into a URL and back, where they are
    // written %25 and %20.
    drop({write("100% new/a.txt")});
    ASSERT_TRUE(waitForDocuments(1));
    setStatus("0");
    program->data.action("actFindTarget")->trigger();
    EXPECT_TRUE(isOpened(folder.path() / "100% new"));
    answer("btnOpenFolder", [&] { press("btnConvert"); });
    EXPECT_TRUE(isOpened(output));

    setStatus("3");  // there is no program for it
    EXPECT_TRUE(says(answer("btnOK", [&] { program->data.action("actFindTarget")->trigger(); }),
                     (folder.path() / "100% new").string()));
    setenv("PATH", path.c_str(), 1);
}

TEST_F(MainWindowTest, ShowsHelpAndWhatItIs) {
    // Must exist before the command is triggered, as it is what closes the dialog.
    const Answer about([](QDialog& dialog) {
        EXPECT_EQ(dialog.objectName(), "FormAbout");
        Answer::press(dialog, "btnClose");
    });
    program->data.action("actAbout")->trigger();

    program->data.action("actHelp")->trigger();
    const auto windows = QApplication::topLevelWidgets();
    const auto help = std::ranges::find(windows, "frmHelp", &QWidget::objectName);
    ASSERT_NE(help, windows.end());
    EXPECT_TRUE((*help)->isVisible());
    (*help)->close();
}

}  // namespace folioport::window
