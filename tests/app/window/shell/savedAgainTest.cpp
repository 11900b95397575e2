/*
 * Changes a file on disk while it is open and checks when the window takes notice. Coming back to
 * the window makes it look at its files again, and a conversion does so without that. The one test
 * runs through a fixed sequence of contents, and its later checks rely on the page count and the
 * place noted at the start.
 */
#include "tests/app/window/shell/MainWindowTest.h"
#include "tests/outputOf.h"

namespace folioport::window {

namespace {

// Gives 200 lines. A line that ends in a break itself, as "second\n" does, takes up two, so the
// document becomes longer and the new page count shows that it was read anew.
std::string manyLines(const std::string& line) {
    std::string text;
    for (int number = 0; number < 200; ++number) text += line + '\n';
    return text;
}

}  // namespace

TEST_F(MainWindowTest, ReadsDocumentsAnewThatWereSavedAgain) {
    // Another window has to become active first, since activating one that already is would change
    // nothing.
    const auto comeBackFromAnotherProgram = [&] {
        QWidget other;
        other.show();
        other.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&other));
        program->window.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&program->window));
    };
    const auto shows = [&](const char* name, const QString& text) {
        return waitFor([&] {
            auto* label = find<QLabel>(name);
            return label->isVisible() && label->text().contains(text);
        });
    };
    const auto letter = write("letter.txt", manyLines("first"));
    drop({letter, write("other.txt")});
    ASSERT_TRUE(waitForDocuments(2));
    clickTab(0);
    const int pages = documents().at(0)->file->GetPageCount();
    // Moves to page 2, so that a reading which starts over at page 1 would be noticed.
    press("btnNextPage");

    // The place is kept, and nothing is added or selected.
    write("letter.txt", manyLines("second\n"));
    comeBackFromAnotherProgram();
    EXPECT_TRUE(waitFor([&] { return documents().at(0)->file->GetPageCount() > pages; }));
    ASSERT_TRUE(waitForDocuments(2));
    EXPECT_TRUE(waitFor([&] { return find<QLineEdit>("edtPage")->text() == "2"; }));
    EXPECT_EQ(tabs()->currentIndex(), 0);

    // A run looks for itself.
    write("letter.txt", manyLines("third"));
    EXPECT_TRUE(says(answer("btnCancel", [&] { press("btnConvert"); }), "letter.pdf"));
    // Extracts the text of the result, which must come from the file as it is now and not from
    // what the window had read before.
    const std::string text = outputOf("mutool draw -F txt '" + (output / "letter.pdf").string() + "'");
    EXPECT_TRUE(says(text, "third"));
    EXPECT_FALSE(says(text, "second"));

    // What is gone is shown as it was.
    ASSERT_TRUE(waitForDocuments(2));
    std::filesystem::remove(letter);
    comeBackFromAnotherProgram();
    EXPECT_TRUE(shows("lblBanner", "can't be read any more: No such file"));
    // The last content read was "third", again 200 short lines, hence the same number of pages as
    // at first.
    EXPECT_EQ(documents().at(0)->file->GetPageCount(), pages);
    write("letter.txt", manyLines("fourth"));
    comeBackFromAnotherProgram();
    // Once the file is back, the banner goes by itself.
    EXPECT_TRUE(waitFor([&] { return !find("lblBanner")->isVisible(); }));
}

}  // namespace folioport::window
