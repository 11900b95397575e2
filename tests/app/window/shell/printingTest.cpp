/*
 * Prints documents into a file and checks that an older file survives a print that fails or is
 * stopped, and that a started print is finished after the window has closed. The setting
 * PrintToFile names the target and is written before the print begins. Each print dialog is
 * answered by an Answer that has to exist before btnPrint is pressed and ends with its scope. The
 * PDF sources are written by hand to keep page sizes known.
 */
#include <QCheckBox>
#include <QRegularExpression>
#include <QSpinBox>

#include "tests/FullDisk.h"
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {

TEST_F(MainWindowTest, KeepsAnOlderFileThatWasNotPrintedWhole) {
    const std::filesystem::path printed = write("printed.pdf", "older");
    DorvRegistry().WriteString("PrintToFile", QString::fromStdString(printed));
    drop({write("card.pdf",
                "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj 2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]"
                ">>endobj 3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]>>endobj trailer<</Root 1 0 R>>")});
    ASSERT_TRUE(waitForDocuments(1));
    auto print = [&] {
        const Answer dialog([](QDialog& dialog) { dialog.accept(); });
        press("btnPrint");
    };
    {
        // The limit holds until the end of this block, so the second print below has the room it
        // needs.
        const FullDisk disk(500);
        print();
        EXPECT_TRUE(says(answer("btnOK"), "card.pdf was not printed"));
    }
    EXPECT_EQ(readFile(printed), "older");
    print();
    // The print goes on after the dialog, so the file is read once the document's printing flag
    // has been cleared.
    ASSERT_TRUE(waitFor([&] { return !documents().at(0)->has(dsPrinting); }));
    EXPECT_TRUE(readFile(printed).starts_with("%PDF"));
}

TEST_F(MainWindowTest, KeepsAnOlderFileWhenPrintingIsStopped) {
    const std::filesystem::path printed = write("printed.pdf", "older");
    DorvRegistry().WriteString("PrintToFile", QString::fromStdString(printed));
    std::string text;
    // Long enough for the print to be still running when it is stopped below.
    for (int line = 0; line < 3000; ++line) text += "One line\n";
    drop({write("long.txt", text)});
    ASSERT_TRUE(waitForDocuments(1));
    {
        const Answer dialog([](QDialog& dialog) { dialog.accept(); });
        press("btnPrint");
    }
    const auto countFiles = [&] { return std::ranges::distance(std::filesystem::directory_iterator(folder.path())); };
    const auto before = countFiles();
    // An additional entry in the folder shows that output has begun without touching the older
    // file. Stopping earlier than this would prove nothing.
    ASSERT_TRUE(waitFor([&] { return countFiles() > before; }));  // the new one grows beside it
    ASSERT_TRUE(documents().at(0)->has(dsPrinting));
    answer("btnYes", [&] { program->data.action("actDeleteFiles")->trigger(); });
    // Ends the program before the check, so that a late write to the target would be noticed too.
    program.reset();
    EXPECT_EQ(readFile(printed), "older");
}

TEST_F(MainWindowTest, PrintsWhatTheDialogSaysAfterTheWindowHasGone) {
    const std::filesystem::path printed = folder.path() / "printed.pdf";
    DorvRegistry().WriteString("PrintToFile", QString::fromStdString(printed));
    // The first page is upright, 595 by 842, and the second is wide, 842 by 595, so the order of
    // sheets can be told from their sizes.
    const auto cards = write(
        "cards.pdf",
        "%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj 2 0 obj<</Type/Pages/Count 2/Kids[3 0 R 4 0 R]>>"
        "endobj 3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 5 0 R>>endobj 4 0 obj<</Type/Page"
        "/Parent 2 0 R/MediaBox[0 0 842 595]/Contents 5 0 R>>endobj 5 0 obj<</Length 16>>stream\n0 0 999 999 re f\n"
        "endstream endobj trailer<</Root 1 0 R>>");  // black to the edges, where no printer reaches
    const struct {
        int copies;
        bool isCollated, isReversed;
        const char* sheets;  // upright or wide
    } cases[] = {{1, true, false, "uw"}, {2, true, true, "wuwu"}, {2, false, false, "uuww"}};
    for (const auto& [copies, isCollated, isReversed, sheets] : cases) {
        start();
        drop({cards});
        ASSERT_TRUE(waitForDocuments(1));
        {
            const Answer dialog([&](QDialog& dialog) {
                dialog.findChild<QSpinBox*>("copies")->setValue(copies);
                dialog.findChild<QCheckBox*>("collate")->setChecked(isCollated);
                dialog.findChild<QCheckBox*>("reverse")->setChecked(isReversed);
                dialog.accept();
            });
            press("btnPrint");
        }
        if (isReversed) {  // during the question whether the pages are to fit
            // The question comes up while exec() runs. Its answer closes the window, and OnClose
            // then leaves the event loop.
            program->window.OnClose = [] { QApplication::exit(); };
            const Answer fits([&](QDialog&) { program->window.close(); });
            QApplication::exec();
        } else {
            program->window.close();
        }
        // After this the file must be complete, although the window was closed while the print was
        // under way.
        program.reset();
        std::string found;
        const QRegularExpression box("/MediaBox \\[0 0 (\\d+)[.\\d]* (\\d+)");
        // Latin-1 maps each byte to one character, so the binary parts of the PDF can't upset the
        // search. A sheet is wide if the whole points of its width exceed those of its height.
        for (const auto& match : box.globalMatch(QString::fromLatin1(readFile(printed))))
            found += match.captured(1).toInt() > match.captured(2).toInt() ? 'w' : 'u';
        EXPECT_EQ(found, sheets);
        // Otherwise the next case could pass or fail on this one's output.
        std::filesystem::remove(printed);
    }
}

}  // namespace folioport::window
