#include <QDesktopServices>
#include <QTextBrowser>
#include <QUrlQuery>

#include "app/languages/languages.h"
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {

namespace {

/// Takes what the window would have the desktop open.
class OpenedAddresses {
public:
    OpenedAddresses() {
        QObject::connect(&relay_, &QTextBrowser::anchorClicked, [this](const QUrl& address) { last_ = address; });
        for (const char* scheme : schemes) QDesktopServices::setUrlHandler(scheme, &relay_, "anchorClicked");
    }
    ~OpenedAddresses() {
        for (const char* scheme : schemes) QDesktopServices::unsetUrlHandler(scheme);
    }

    QUrl take() { return std::exchange(last_, {}); }

private:
    static constexpr const char* schemes[] = {"http", "mailto", "file"};

    QTextBrowser relay_;  // a handler must be a signal or slot
    QUrl last_;
};

}  // namespace

TEST_F(MainWindowTest, OpensPagesAndFoldersAndBeginsAMail) {
    const char* const commands[] = {"actHomePage", "actSupport", "actEmail"};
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
    EXPECT_EQ(openedBy("actHomePage").toString().toStdString(), "http://site.example/de/");
    EXPECT_EQ(openedBy("actSupport").toString().toStdString(), "http://site.example/de/help");
    const QUrl mail = openedBy("actEmail");
    EXPECT_EQ(mail.path().toStdString(), "help@site.example");
    const QUrlQuery parts(mail);
    EXPECT_TRUE(says(parts.queryItemValue("subject", QUrl::FullyDecoded).toStdString(), "Lumitra (Folioport 1."));
    EXPECT_EQ(parts.queryItemValue("body", QUrl::FullyDecoded), languages::text("IDS_8"));

    drop({write("100% new/a.txt")});
    ASSERT_TRUE(waitForDocuments(1));
    EXPECT_EQ(DorvUTILS::localPath(openedBy("actFindTarget")), folder.path() / "100% new");
    answer("btnOpenFolder", [&] { press("btnConvert"); });
    EXPECT_EQ(DorvUTILS::localPath(opened.take()), output);
    languages::setLanguage(1);
}

TEST_F(MainWindowTest, ShowsHelpAndWhatItIs) {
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
