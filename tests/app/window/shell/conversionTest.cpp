/*
 * Conversion as the user sees it: files are dropped, a format is chosen, and the dialogs at the
 * end tell what became of each document. The tests read these dialogs and then look for the files
 * in the output folder, in some cases with qpdf. As a run goes on in the background, a test waits
 * until it is idle before it looks at the window or starts another. Documents keep the order in
 * which they were dropped, and the last one becomes the current tab.
 */
#include <QCheckBox>

#include "app/languages/languages.h"
#include "tests/app/window/shell/MainWindowTest.h"
#include "tests/outputOf.h"

namespace folioport::window {

namespace {

constexpr const char* rtf = R"({\rtf1 Some \b text\b0 .})";
constexpr const char* paper =
    "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj 2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]"
    ">>endobj 3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 99 99]>>endobj trailer<</Root 1 0 R>>";
constexpr const char* html = "<!DOCTYPE html><html><body><p>A <b>web</b> page</p></body></html>";

}  // namespace

TEST_F(MainWindowTest, ConvertsDroppedDocumentsAndTellsWhatBecameOfThem) {
    // "letter" has no ending, so its type has to be found from its content. The folder is refused,
    // which leaves three documents.
    const auto files = {write("letter", rtf), write("page.html", html), write("notes.txt"), folder.path()};
    EXPECT_TRUE(says(answer("btnOK", [&] { drop(files); }), "This is a folder"));
    ASSERT_TRUE(waitForDocuments(3));
    EXPECT_EQ(tabs()->currentIndex(), 2);

    // A second format gives a DOCX, which is a source again.
    press("btnToDOCX");
    EXPECT_TRUE(says(answer("btnCancel", [&] { press("btnConvert"); }), "letter.docx"));
    // Now two sources are called "letter", so the second PDF has to become letter_001.pdf instead
    // of replacing the first.
    drop({output / "letter.docx"});
    ASSERT_TRUE(waitForDocuments(4));

    press("btnToPDF");
    const std::string result = answer("btnCancel", [&] { press("btnConvert"); });
    EXPECT_TRUE(says(result, languages::text("sConvertFinish").toStdString()));
    for (const char* name : {"letter.pdf", "page.pdf", "notes.pdf", "letter_001.pdf"}) {
        EXPECT_TRUE(says(result, name));
        EXPECT_TRUE(says(outputOf("qpdf --check '" + (output / name).string() + "'"), "No syntax"));
    }
    EXPECT_TRUE(waitForIdle());
    EXPECT_EQ(find<QPushButton>("btnConvert")->text(), "Convert Now!");

    // The marks tell of the chosen target.
    EXPECT_EQ(documents().at(0)->lastRun, TDocumentInfo::converted);
    // Choosing the same target again keeps the marks; another target clears them, as nothing was
    // converted to that yet.
    press("btnToPDF");
    EXPECT_EQ(documents().at(0)->lastRun, TDocumentInfo::converted);
    press("btnToRTF");
    EXPECT_EQ(documents().at(0)->lastRun, TDocumentInfo::none);
}

TEST_F(MainWindowTest, IsAfterARunAsItWasBefore) {
    drop({write("a.txt"), write("b.txt")});
    ASSERT_TRUE(waitForDocuments(2));
    press("btnToPDF");
    find<QCheckBox>("chkProtect")->setChecked(true);
    find<QLineEdit>("edtUserPassword")->setText("secret");
    program->window.activateWindow();
    // The first button converts both documents, the second only the current one, which is b.txt as
    // the last one dropped.
    const std::pair<const char*, const char*> runs[] = {{"btnConvert", "a.pdf b.pdf "}, {"btnCurrConvert", "b.pdf "}};
    for (const auto& [name, targets] : runs) {
        auto* button = find<QPushButton>(name);
        button->setFocus();
        // Space presses the button that has the focus, so the test can see whether the focus is
        // back there after the run.
        answer("btnCancel", [&] { QTest::keyClick(button, Qt::Key_Space); });
        ASSERT_TRUE(waitForIdle());
        EXPECT_EQ(program->window.focusWidget(), button) << name;
        EXPECT_TRUE(waitFor([&] { return find("btnCurrConvert")->isEnabled(); })) << name;
        EXPECT_FALSE(find("lblBanner")->isVisible()) << name;
        // Prints the names of the files that can't be opened without a password. The shell sorts
        // them, so the order is fixed.
        const std::string listProtected = "; for f in *; do qpdf --requires-password $f && printf '%s ' $f; done";
        EXPECT_EQ(outputOf("cd " + output.string() + listProtected), targets) << name;
        std::filesystem::remove_all(output);  // else it asks about them
    }
}

TEST_F(MainWindowTest, ShowsAndKeepsNamesLetterForLetter) {
    // The byte E9 alone is not valid UTF-8, so this name can't go through text and back without
    // loss; the output must still carry the same byte.
    const std::string marked = "R&D <b>1 \u6587.txt", noText = "caf\xE9.txt";
    drop({write(marked), write(noText)});
    ASSERT_TRUE(waitForDocuments(2));
    // A single & in a tab's text would mark a shortcut key, so it is doubled there. The dialog
    // shows the name as it is, with <b> as plain letters.
    EXPECT_EQ(tabs()->tabText(0), "R&&D <b>1 \u6587.txt");
    EXPECT_TRUE(says(answer("btnCancel", [&] { press("btnConvert"); }), "R&D <b>1 \u6587.pdf"));
    EXPECT_TRUE(std::filesystem::exists(output / "R&D <b>1 \u6587.pdf"));
    EXPECT_TRUE(std::filesystem::exists(output / "caf\xE9.pdf"));
}

TEST_F(MainWindowTest, TakesOnlyWhatTheTargetAccepts) {
    // Without a document there is something else to do first.
    const Answer add([](QDialog& dialog) {
        EXPECT_EQ(dialog.objectName(), "dlgAddFiles");
        dialog.reject();
    });
    press("btnConvert");

    drop({write("paper.pdf", paper)});
    ASSERT_TRUE(waitForDocuments(1));
    press("btnToTXT");
    // A PDF alone leaves nothing to convert to text, so there is only a message; with text.txt
    // beside it a question comes instead.
    EXPECT_TRUE(says(answer("btnOK", [&] { press("btnConvert"); }), "No document can be converted"));
    press("btnToPDF");
    EXPECT_TRUE(says(answer("btnOK", [&] { press("btnConvert"); }), "paper.pdf: This is a PDF already."));
    press("btnToTXT");

    drop({write("text.txt")});
    ASSERT_TRUE(waitForDocuments(2));
    EXPECT_TRUE(says(find<QLabel>("lblStatus")->text().toStdString(), "2 file(s) opened, 1 file(s)"));
    // Cancel must stop everything, so even the document that could be converted is left alone.
    const std::string question = answer("btnCancel", [&] { press("btnConvert"); });
    EXPECT_TRUE(says(question, "Some documents can't be converted"));
    EXPECT_TRUE(says(question, "Only the command \"./convert\" can convert these files:\n\npaper.pdf"));
    EXPECT_FALSE(says(question, "text.txt"));
    EXPECT_EQ(program->workspace.run().state(), ConversionRun::idle);
    EXPECT_FALSE(std::filesystem::exists(output / "text.txt"));

    // The first tab is the PDF, for which the action has to change the target from TXT to JPEG.
    clickTab(0);
    program->data.action("actSetAvailableFormat")->trigger();
    EXPECT_TRUE(find<QPushButton>("btnToJPEG")->isChecked());
}

TEST_F(MainWindowTest, ChoosesATargetForPdfsUntilSomebodyDoes) {
    const auto isChosen = [&](const char* button) { return find<QPushButton>(button)->isChecked(); };
    const auto pdf = write("paper.pdf", paper);
    drop({pdf});
    ASSERT_TRUE(waitForDocuments(1));
    // The window chose this itself, so it goes back to PDF when the document is gone.
    EXPECT_TRUE(isChosen("btnToJPEG"));
    program->data.action("actDeleteAll")->trigger();
    EXPECT_TRUE(isChosen("btnToPDF"));

    // PDF is chosen already, but the press makes it the user's own choice, which the next PDF file
    // must not change.
    press("btnToPDF");
    drop({pdf});
    ASSERT_TRUE(waitForDocuments(1));
    EXPECT_TRUE(isChosen("btnToPDF"));
}

TEST_F(MainWindowTest, DoesOneCommandAfterTheOther) {
    drop({write("a.txt")});
    ASSERT_TRUE(waitForDocuments(1));
    // All the commands are given before their dialogs are answered. The texts must come in the
    // order of the commands: first the extraction, then the conversion.
    const auto texts = answers({"btnOK", "btnCancel"}, [&] {
        find<QPushButton>("btnExtract")->click();
        press("btnConvert");
        press("btnConvert");
    });
    EXPECT_TRUE(says(texts[0], "No document has images"));
    EXPECT_TRUE(says(texts[1], "a.pdf"));
}

TEST_F(MainWindowTest, NamesTheFirstAndLastOfManyPictures) {
    std::string text;
    // Long enough for at least ten pages, so that the numbers have two digits and the first is
    // "01".
    for (int line = 0; line < 600; ++line) text += "One line\n";
    drop({write("book.txt", text)});
    ASSERT_TRUE(waitForDocuments(1));
    press("btnToGIF");
    const std::string result = answer("btnCancel", [&] { press("btnConvert"); });
    const int pages = documents().at(0)->file->GetPageCount();
    ASSERT_GT(pages, 9);
    EXPECT_TRUE(says(result, "book-01.gif … book-" + std::to_string(pages) + ".gif"));
    EXPECT_TRUE(std::filesystem::exists(output / "book-01.gif"));
}

TEST_F(MainWindowTest, TriesAFailedDocumentAgain) {
    drop({write("good.txt"), write("gone.txt")});
    ASSERT_TRUE(waitForDocuments(2));
    press("btnToRTF");
    // Removed after it was opened, so the failure comes in the run and not when the file is
    // dropped.
    std::filesystem::remove(folder.path() / "gone.txt");
    const std::string result = answer("btnCancel", [&] { press("btnConvert"); });
    EXPECT_TRUE(says(result, "Some documents were not converted."));
    EXPECT_TRUE(says(result, "No such file"));
    ASSERT_TRUE(waitForIdle());
    EXPECT_TRUE(waitFor([&] { return find("btnCurrConvert")->isEnabled(); }));

    write("gone.txt");
    // good.rtf is there from the first run, so the second one asks about it. The answer returns
    // once the button is pressed, and the result comes in a dialog of its own, answered in the
    // next line.
    answer("btnReplace", [&] { press("btnConvert"); });
    EXPECT_TRUE(says(answer("btnCancel"), "gone.rtf"));
}

TEST_F(MainWindowTest, FindsItsOutputFolder) {
    drop({write("a.txt")});
    ASSERT_TRUE(waitForDocuments(1));
    auto* field = find<QLineEdit>("txtOutputPath");
    // /dev/null is no folder, so nothing can be created below it, whatever rights the user has.
    for (const char* impossible : {"", "/dev/null/out"}) {
        field->setText(impossible);
        EXPECT_TRUE(says(answer("btnOK", [&] { press("btnConvert"); }), "Can't create destination folder"));
    }
    // Both a leading "~" and a relative path mean the home folder, not the folder the program was
    // started in.
    for (const char* inHome : {"~/first", "second"}) {
        field->setText(inHome);
        answer("btnCancel", [&] { press("btnConvert"); });
        ASSERT_TRUE(waitForIdle());
    }
    const std::filesystem::path home = std::getenv("HOME");
    EXPECT_TRUE(std::filesystem::exists(home / "first/a.pdf"));
    EXPECT_TRUE(std::filesystem::exists(home / "second/a.pdf"));
}

}  // namespace folioport::window
