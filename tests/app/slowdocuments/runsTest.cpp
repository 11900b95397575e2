/*
 * Drives the main window while documents are being prepared or converted, and checks what the user
 * may do meanwhile. The tests drop scripts as files, wait for the documents, press buttons and
 * wait again for a state, since the work goes on beside the test. A script with "hold" keeps a run
 * busy for as long as a test needs it, while a plain text finishes by itself. Dialogs are closed
 * through answer(), answers() or an Answer object.
 */
#include "app/languages/languages.h"
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {

// Documents here are scripts of the fake formats: "hold" in one lasts until somebody stops it.

namespace {

int countOf(const CDocumentList& documents, unsigned marks) {
    return static_cast<int>(
        std::ranges::count_if(documents, [&](const Document& document) { return document->has(marks); }));
}

}  // namespace

// Closing tabs 3 and 0 takes away documents 4 and 1. Document 4 was still waiting, so nothing
// starts in its stead; the end of 1 frees a place, which goes to 5 because 4 is gone. That leaves
// 2, 3 and 5 in work.
TEST_F(MainWindowTest, PreparesThreeAtATime) {
    std::vector<std::filesystem::path> files;
    for (int number = 1; number <= 5; ++number) files.push_back(write(std::to_string(number) + ".txt", "hold"));
    drop(files);
    ASSERT_TRUE(waitFor([&] { return documents().count() == 5; }));
    // Compares the whole list, so one document too many fails it just as a missing one does.
    auto areInWork = [&](std::initializer_list<int> wanted) {
        return waitFor([&] {
            std::vector<int> ids;
            for (const Document& document : documents())
                if (document->file->Status() == IKwOfficeFile::parsing) ids.push_back(document->id);
            return std::ranges::equal(ids, wanted);
        });
    };
    EXPECT_TRUE(areInWork({1, 2, 3}));
    // The higher tab goes first: after closing tab 0, index 3 would mean document 5.
    QTest::mouseClick(tabs()->tabButton(3, QTabBar::RightSide), Qt::LeftButton);
    QTest::mouseClick(tabs()->tabButton(0, QTabBar::RightSide), Qt::LeftButton);
    EXPECT_TRUE(areInWork({2, 3, 5}));
}

TEST_F(MainWindowTest, StopsWhenTheUserSaysSo) {
    drop({write("quick.txt", "text"), write("endless.txt", "hold")});
    ASSERT_TRUE(waitFor([&] { return documents().count() == 2; }));
    press("btnToRTF");
    // The changed text of the button is the sign that the run is on; from then on the same button
    // stops it.
    const auto begin = [&] {
        std::filesystem::remove_all(output);  // else it asks about them
        press("btnConvert");
        EXPECT_TRUE(waitFor([&] { return find<QPushButton>("btnConvert")->text() == "Stop Convert!"; }));
    };
    begin();
    QTest::mouseDClick(find("btnConvert"), Qt::LeftButton);  // as the end of an impatient start
    QTest::mouseRelease(find("btnConvert"), Qt::LeftButton);
    // The double click must not have stopped the run: this button stays disabled, and btnExtract
    // only brings up a message.
    EXPECT_FALSE(find("btnCurrConvert")->isEnabled());
    EXPECT_TRUE(
        says(answer("btnOK", [&] { find<QPushButton>("btnExtract")->click(); }), "Documents are being converted"));
    // This press, unlike the hasty clicks above, does stop the run, and the button is disabled
    // while the run comes to its end.
    press("btnConvert");
    EXPECT_FALSE(find("btnConvert")->isEnabled());
    const std::string report = answer("btnCancel");
    EXPECT_TRUE(says(report, "The conversion was stopped."));
    // The held document never got as far as a result, so the report must not name one.
    EXPECT_FALSE(says(report, "endless.rtf"));
    ASSERT_TRUE(waitForIdle());
    EXPECT_EQ(countOf(documents(), dsQueued | dsConverting), 0);

    // To close a document of the run is to stop it too.
    begin();
    auto close = [&] { program->data.action("actDeleteFiles")->trigger(); };
    EXPECT_TRUE(says(answer("btnNo", close), languages::text("wrnFileClose3").toStdString()));
    EXPECT_EQ(documents().count(), 2);
    // The run may still be starting at this moment, so both states count as going on.
    const ConversionRun::State state = program->workspace.run().state();
    EXPECT_TRUE(state == ConversionRun::starting || state == ConversionRun::running) << state;
    // Two dialogs come in turn, the question and then the report of the stopped run, whose text is
    // therefore at index 1.
    EXPECT_TRUE(says(answers({"btnYes", "btnCancel"}, close)[1], "The conversion was stopped."));
    EXPECT_EQ(documents().count(), 1);

    // Replaces the closed document, so that the next run again has two, one of which holds for
    // certain.
    drop({write("other.txt", "hold")});
    ASSERT_TRUE(waitFor([&] { return documents().count() == 2; }));
    ASSERT_TRUE(waitForIdle());
    begin();
    auto closeAll = [&] { program->data.action("actDeleteAll")->trigger(); };
    EXPECT_TRUE(says(answer("btnNo", closeAll), languages::text("wrnFileClose2").toStdString()));
    EXPECT_EQ(documents().count(), 2);
    answers({"btnYes", "btnCancel"}, closeAll);
    EXPECT_EQ(documents().count(), 0);
}

// No dialog is answered here: closing the window has to end the run by itself, without a report
// that waits for somebody.
TEST_F(MainWindowTest, ReportsNoRunOnceItIsClosed) {
    drop({write("quick.txt", "text"), write("endless.txt", "hold")});
    ASSERT_TRUE(waitFor([&] { return documents().count() == 2; }));
    press("btnConvert");
    ASSERT_TRUE(waitFor([&] { return program->workspace.run().state() == ConversionRun::running; }));
    program->window.close();
    EXPECT_TRUE(waitForIdle());
}

// Two pages become two pictures, quick-1.gif to quick-2.gif. While endless.txt keeps the run
// going, the finished document can be closed, and the report still names its files.
TEST_F(MainWindowTest, LetsGoOfADocumentOnceItIsConverted) {
    drop({write("quick.txt", "first page\nsecond page"), write("endless.txt", "hold")});
    ASSERT_TRUE(waitFor([&] { return documents().count() == 2 && !documents().at(0)->has(dsPreparing); }));
    press("btnToGIF");
    clickTab(0);
    press("btnConvert");
    ASSERT_TRUE(waitFor([&] { return documents().at(0)->lastRun == TDocumentInfo::converted; }));
    EXPECT_TRUE(waitFor([&] { return !find("lblBanner")->isVisible(); }));
    program->data.action("actDeleteFiles")->trigger();  // without a question
    ASSERT_EQ(documents().count(), 1);
    // The run is still going, so btnConvert stops it here and brings up the report.
    EXPECT_TRUE(says(answer("btnCancel", [&] { press("btnConvert"); }), "quick-1.gif … quick-2.gif"));
}

TEST_F(MainWindowTest, TellsProgressAboveTheLettersOfTheIcon) {
    drop({write("quick.txt", "text"), write("endless.txt", "hold")});
    ASSERT_TRUE(waitFor([&] { return documents().count() == 2 && !documents().at(0)->has(dsPreparing); }));
    press("btnToRTF");
    const QRect tab = tabs()->tabRect(0);
    const int middle = tab.height() / 2;
    struct Looks {
        QImage marks, letters, inMenu;
    };
    // Takes the tab in two parts. With a tab 30 pixels high, the marks are rows 0 to 14 and the
    // letters rows 15 to 25; the lowest four rows are left out.
    const auto looks = [&] {
        press("btnMenuFiles");
        auto* menu = find<QMenu>("PopupMenuFiles");
        const QImage icon = menu->actions()[0]->icon().pixmap(24).toImage();
        menu->close();
        return Looks{tabs()->grab(tab.adjusted(0, 0, 0, -middle)).toImage(),
                     tabs()->grab(tab.adjusted(0, middle, 0, -4)).toImage(), icon};
    };
    const Looks before = looks();
    press("btnConvert");
    EXPECT_TRUE(waitFor([&] { return documents().at(0)->lastRun == TDocumentInfo::converted; }));
    const Looks after = looks();
    EXPECT_NE(after.marks, before.marks);
    EXPECT_NE(after.inMenu, before.inMenu);
    EXPECT_EQ(after.letters, before.letters);
    // endless.txt still holds the run, so it is stopped here and its report closed.
    press("btnConvert");
    answer("btnCancel");
}

// The new content fails to load, so the document keeps the page it had and is marked as outdated,
// not as failed.
TEST_F(MainWindowTest, KeepsWhatWasLoadedWhenTheNewFileIsDamaged) {
    drop({write("letter.txt", "text")});
    ASSERT_TRUE(waitForDocuments(1));
    const Document letter = documents().at(0);
    write("letter.txt", "fail 80040304");
    program->workspace.desk().readChanged();
    ASSERT_TRUE(waitFor([&] { return letter->has(dsOutdated); }));
    EXPECT_FALSE(letter->has(dsError | dsPreparing));
    EXPECT_EQ(letter->file->GetPageCount(), 1);
    EXPECT_TRUE(letter->outdatedReason.contains("ends in a failure"));
}

TEST_F(MainWindowTest, GoesOnBeneathAReport) {
    drop({write("first.txt", "text"), write("second.txt", "text")});
    ASSERT_TRUE(waitForDocuments(2));
    press("btnToRTF");
    {
        // Has to stand ready before btnConvert is pressed. While the report is open, it changes
        // the tab and drops a third file, and only then closes the report.
        const Answer report([&](QDialog& dialog) {
            clickTab(0);
            drop({write("third.txt", "text")});
            Answer::press(dialog, "btnCancel");
        });
        press("btnConvert");
    }
    ASSERT_TRUE(waitForIdle());
    EXPECT_TRUE(waitForDocuments(3));
    EXPECT_TRUE(find("btnConvert")->isEnabled());
}

}  // namespace folioport::window
