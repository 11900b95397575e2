/*
 * Drives the program's dialogs as a user would and checks their texts and answers. For modal ones
 * an Answer is created first, then the blocking call is made, and the Answer presses a button or
 * key from within the dialog's event loop. The about box, help window and splash window don't
 * block, so they are inspected directly, the latter two by searching the top-level widgets for
 * their object names.
 */
#include <QClipboard>
#include <QLabel>
#include <QLineEdit>
#include <QProgressBar>
#include <QTextBrowser>

#include "app/frames/dialogs/AcceptPermissions.h"
#include "app/frames/dialogs/AskPassword.h"
#include "app/frames/dialogs/CHelpViewer.h"
#include "app/frames/dialogs/ShowMessageDlg.h"
#include "app/frames/dialogs/ShowRunResult.h"
#include "app/frames/dialogs/TFormAbout.h"
#include "app/frames/dialogs/splash.h"
#include "app/languages/languages.h"
#include "tests/app/window/Answer.h"

namespace folioport::window {
namespace {

// SOURCE_DIRECTORY has to be a string literal, since it is joined to the rest at compile time.
const std::filesystem::path pages = SOURCE_DIRECTORY "/app/frames/dialogs/pages";

// Gives the text as it is displayed, without markup, so a comparison shows whether special
// characters were kept literally. The name must belong to a text field of the dialog.
QString textOf(QDialog& dialog, const char* name) { return dialog.findChild<QTextEdit*>(name)->toPlainText(); }

// Hidden windows are found too, so null means that the window doesn't exist, not merely that it
// isn't visible.
QWidget* topLevel(const char* name) {
    for (QWidget* widget : QApplication::topLevelWidgets()) {
        if (widget->objectName() == name) return widget;
    }
    return nullptr;
}

TEST(MessageBox, AnswersWithTheNumberOfItsButton) {
    // Escape answers with the refusing button where there is one: 7 for the set with No, 2 for the
    // set with Cancel. With OK alone it gives 1, the same as pressing OK.
    const struct {
        MessageButtons buttons;
        const char* press;  // null: Escape
        int answer;
    } cases[] = {
        {mbYes | mbNo | mbYesToAll, "btnYes", 6},
        {mbYes | mbNo | mbYesToAll, "btnYesToAll", 10},
        {mbYes | mbNo | mbYesToAll, nullptr, 7},
        {mbOK | mbCancel, "btnOK", 1},
        {mbOK | mbCancel, nullptr, 2},
        {mbOpenFolder | mbCancel, "btnOpenFolder", 17},
        {mbOK, nullptr, 1},
        {mbOK, "lnk2", 21},
    };
    // The tag and the entity have to appear literally and not be read as markup. The 300 letters
    // without a blank would stretch the dialog past the width checked below if they weren't
    // broken.
    const QString text = "R&D <b>1 文.docx</b> &amp; " + QString(300, 'm');
    for (const auto& expected : cases) {
        // Made anew in each round, so its destructor confirms that this round's dialog came before
        // the next one starts.
        Answer answer([&](QDialog& dialog) {
            EXPECT_EQ(textOf(dialog, "lblMessage"), text);
            EXPECT_LT(dialog.width(), 800);
            QTest::keyClick(&dialog, Qt::Key_C, Qt::ControlModifier);
            // Copying by keyboard has to yield the raw message, not an escaped form of it.
            EXPECT_EQ(QGuiApplication::clipboard()->text(), text);
            if (expected.press)
                Answer::press(dialog, expected.press);
            else
                QTest::keyClick(&dialog, Qt::Key_Escape);
        });
        EXPECT_EQ(ShowMessageDlgEx(nullptr, text, MessageType::warning, expected.buttons, {{"Help", "More"}}),
                  expected.answer);
    }
}

TEST(PasswordPrompt, TakesAPassword) {
    const std::filesystem::path file = "/x/R&D.pdf";
    {
        // The inner block ends this Answer before the next one is created for the second prompt.
        Answer answer([](QDialog& dialog) {
            EXPECT_TRUE(textOf(dialog, "lblMessage").contains("R&D.pdf"));
            auto* field = dialog.findChild<QLineEdit*>("edtPassword");
            // The field must have the focus from the start, so that one can type at once.
            EXPECT_EQ(dialog.focusWidget(), field);
            QTest::keyClicks(field, "a&<b");
            // The characters shown are masked, while the result still holds the typed text.
            EXPECT_FALSE(field->displayText().contains('a'));
            QTest::keyClick(field, Qt::Key_Return);
        });
        EXPECT_EQ(AskPassword(nullptr, file, false), "a&<b");
    }
    Answer answer([](QDialog& dialog) {
        EXPECT_TRUE(textOf(dialog, "lblMessage").contains("wrong"));
        Answer::press(dialog, "btnCancel");
    });
    // Cancelling gives no value at all, which keeps it distinct from an empty password.
    EXPECT_EQ(AskPassword(nullptr, file, true), std::nullopt);
}

TEST(Permissions, ListWhatIsWithheld) {
    for (const bool accepts : {true, false}) {
        Answer answer([&](QDialog& dialog) {
            const QString rights = textOf(dialog, "lstRights");
            // The list names only what is withheld: for the value 8 that is printing and copying,
            // but not changing.
            EXPECT_TRUE(rights.contains("printing") && rights.contains("copying") && !rights.contains("changing"));
            Answer::press(dialog, accepts ? "btnOK" : "btnCancel");
        });
        EXPECT_EQ(AcceptPermissions(nullptr, "/x/a.pdf", 8), accepts);
    }
}

TEST(RunResult, TellsWhatBecameOfEachFile) {
    using Item = ConversionRun::Item;
    // Builds one result of a run. The reference to the office file stays empty, as only the name,
    // target, outcome and reason are needed here.
    auto item = [](const char* name, auto outcome, const char* reason = "") {
        const auto document = std::make_shared<TDocumentInfo>(1, name, fileType::txt, Ref<IKwOfficeFile>());
        return Item{document, std::filesystem::path("/out/target.pdf"), outcome, reason};
    };
    const Item good = item("a.txt", Item::converted), bad = item("b <b>1.txt", Item::failed, "the disk is <full>");
    // Files with trouble are listed before the good ones: in the second case the failed file was
    // given last but comes first, with its reason on the next line. U+FFFC is the character with
    // which Qt's plain text stands for an embedded object, here between two entries. An outdated
    // document counts as converted, but with a note that it was used as last read.
    const struct {
        ConversionRun::Report report;
        const char *text, *lines, *press;
        int answer;
    } cases[] = {
        {{ConversionRun::conversion, false, {good}}, "successfully", "target.pdf", "btnOpenFolder", mrOpenFolder},
        {{ConversionRun::conversion, false, {good, bad}},
         "Some",
         "b <b>1.txt\nthe disk is <full>\n\uFFFC\na.txt",
         "btnCancel",
         mrCancel},
        {{ConversionRun::conversion, false, {good, item("old.txt", Item::outdated, "it is damaged")}},
         "as they were last read",
         "can't be read any more: it is damaged\n\uFFFC\na.txt",
         "btnCancel",
         mrCancel},
        {{ConversionRun::extraction, false, {bad}}, "No document", "the disk is <full>", "btnHelp", mrLink},
        {{ConversionRun::extraction, false, {item("a.pdf", Item::withoutImages)}},
         "extracted",
         "no images",
         "btnCancel",
         mrCancel},
        {{ConversionRun::conversion, true, {bad, item("c.txt", Item::stopped)}},
         "stopped",
         "stopped",
         "btnCancel",
         mrCancel},
    };
    for (const auto& expected : cases) {
        Answer answer([&](QDialog& dialog) {
            EXPECT_TRUE(textOf(dialog, "lblMessage").contains(expected.text))
                << textOf(dialog, "lblMessage").toStdString();
            EXPECT_TRUE(textOf(dialog, "lstFiles").contains(expected.lines))
                << textOf(dialog, "lstFiles").toStdString();
            Answer::press(dialog, expected.press);
        });
        EXPECT_EQ(ShowRunResult(nullptr, expected.report), expected.answer);
    }
}

TEST(About, ShowsThePagesOfItsDocuments) {
    TFormAbout box(nullptr);
    // The second document is missing on purpose; the pages of the first must appear all the same.
    box.SetDocuments(pages / "About.rtf", pages / "missing.rtf");
    box.show();
    auto hasPage = [&] {
        // The labels are looked up afresh at each poll, since pages may be added while the event
        // loop runs. A label counts only once it holds a picture.
        return std::ranges::any_of(box.findChildren<QLabel*>(), [](const QLabel* label) {
            return label->parentWidget()->objectName() == "DocumentPages" && !label->pixmap().isNull();
        });
    };
    EXPECT_TRUE(QTest::qWaitFor(hasPage, 30000));
}

TEST(Help, ShowsAPageOrNothing) {
    CHelpViewer help;
    // Neither an unset file nor a missing one may bring up a window, which is checked after both
    // calls.
    help.ShowTopic({});
    help.file = pages / "missing.html";
    help.ShowTopic({});
    EXPECT_FALSE(topLevel("frmHelp"));
    help.file = pages / "Folioport.html";
    help.ShowTopic("keys");
    ASSERT_TRUE(topLevel("frmHelp"));
    const auto* page = topLevel("frmHelp")->findChild<QTextBrowser*>();
    EXPECT_TRUE(page->toPlainText().contains("Ctrl+Shift+Tab"));

    // The open page has to follow each change of language, so the same page object is read again
    // without another ShowTopic. Counting down leaves language 1 in force at the end, because the
    // setting outlives this test.
    for (int language = static_cast<int>(languages::languages().size()); language > 0; --language) {
        languages::setLanguage(language);
        for (const char* named :
             {"btnStartConvert", "actAddFiles", "actCurrConvert", "PanelFormats", "btnExtractImage"})
            EXPECT_TRUE(page->toPlainText().contains(languages::text(named).remove('&'))) << language << ' ' << named;
    }
}

TEST(Splash, ComesWhenTheStartTakesLong) {
    ShowSplash();
    SetSplashProgress(20);
    // The window already exists here but stays hidden, as the start hasn't taken long yet.
    EXPECT_FALSE(topLevel("frmSplash")->isVisible());
    // qSleep handles no events, so it is the next progress call that has to show the window.
    QTest::qSleep(500);
    SetSplashProgress(30, true);
    EXPECT_TRUE(topLevel("frmSplash")->isVisible());
    SetSplashProgress(10);
    // With true the number is added, 20 + 30 = 50, and the later 10 doesn't move the bar back.
    EXPECT_EQ(topLevel("frmSplash")->findChild<QProgressBar*>()->value(), 50);
    HideSplash();
    // Hiding destroys the window, so even the search that finds hidden ones comes back empty.
    EXPECT_FALSE(topLevel("frmSplash"));
}

}  // namespace
}  // namespace folioport::window
