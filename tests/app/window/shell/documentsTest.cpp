/*
 * Opens, lists and closes documents in the main window and checks what is refused, which tab is
 * selected and how tabs share the room. The tests drop files from the fixture's folder and wait
 * for the document count, because opening goes on after the drop. Where a message box is due, the
 * action is handed to answer or answers, which press the named button and return the text. Many
 * expected indexes rest on tabs standing in the order of the drop.
 */
#include <QFileDialog>
#include <QMenu>

#include "app/util/shellFolders.h"
#include "interfaces/IOfficeUtils.h"
#include "platform/object/create.h"
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {

TEST_F(MainWindowTest, HasRoomForTwentyDocuments) {
    std::vector<std::filesystem::path> files;
    for (int number = 1; number <= 25; ++number) files.push_back(write(std::to_string(number) + ".txt"));
    // The length is given because the content starts with a zero byte, which would otherwise end
    // it at once.
    files.insert(files.begin(), write("unknown", std::string_view("\0\1\2", 3)));
    // Puts 2.txt in twice. The list now runs unknown, 1, 2, 2, 3, 4 and so on, and neither the
    // unknown file nor the repeated one may use up one of the 20 places.
    files.insert(files.begin() + 3, files[2]);
    // Two boxes come one after the other: first the limit, then the files that can't be opened.
    const auto texts = answers({"btnOK", "btnOK"}, [&] { drop(files); });
    EXPECT_TRUE(says(texts[0], "At most 20 documents"));
    EXPECT_TRUE(says(texts[1], "unknown"));
    ASSERT_TRUE(waitForDocuments(20));
    EXPECT_EQ(tabs()->count(), 20);
    EXPECT_EQ(tabs()->currentIndex(), 19);

    // files[5] is 4.txt, which is already open as the fourth document. Dropping it again selects
    // tab 3 and adds nothing.
    drop({files[5]});
    ASSERT_TRUE(waitFor([&] { return tabs()->currentIndex() == 3; }));
    EXPECT_EQ(documents().count(), 20);
}

TEST_F(MainWindowTest, NamesWhatItCantOpenInOneBox) {
    const auto book = write("book.fb2",
                            "<?xml version=\"1.0\"?><FictionBook xmlns=\"http://www.gribuser.ru/xml/fictionbook/2.0\">"
                            "<body><section><p>Text</p></section></body></FictionBook>");
    const std::string text = answer("btnOK", [&] {
        // Three of these fail in different ways: the book by its format, the second by being
        // empty, the last by not existing. good.txt must open all the same and stay out of the
        // message.
        drop({book, write("good.txt"), write("empty.docx", ""), folder.path() / "gone.rtf"});
    });
    EXPECT_TRUE(says(text, "book.fb2"));
    EXPECT_TRUE(says(text, "./convert"));
    EXPECT_TRUE(says(text, "empty.docx: "));
    EXPECT_TRUE(says(text, "gone.rtf: "));
    EXPECT_FALSE(says(text, "good.txt"));
    EXPECT_TRUE(waitForDocuments(1));
    EXPECT_TRUE(
        says(answer("btnOK", [&] { drop({folder.path() / "gone.rtf"}); }), "gone.rtf can't be opened: No such file"));
}

// Each case is an archive with a single part, which is enough for the format to be recognised and
// named although nothing can open it.
TEST_F(MainWindowTest, SaysWhenAFormatHasNoComponent) {
    const struct {
        const char *file, *part, *content, *format;
    } cases[] = {
        {"sheet.xlsx", "xl/workbook.xml", "", "XLSX"},
        {"letter.odt", "mimetype", "application/vnd.oasis.opendocument.text", "ODT"},
    };
    for (const auto& expected : cases) {
        const auto file = folder.path() / expected.file;
        bool isDone = false;
        // Called for one part after another until it returns false. The first call supplies the
        // part and returns true, the second ends the archive. isDone lives inside the loop, so
        // each archive starts afresh.
        const auto onePart = [&](std::string& name, std::string& content) {
            name = expected.part;
            content = expected.content;
            return !std::exchange(isDone, true);
        };
        ASSERT_EQ(create<IOfficeUtils2>("COfficeUtils")->CompressFilesFromMemory(file, onePart, -1), S_OK);
        // The whole text is compared, so the box may hold no further line.
        EXPECT_EQ(
            answer("btnOK", [&] { drop({file}); }),
            std::string(expected.file) + " can't be opened: No component for " + expected.format + " is installed.\n");
    }
}

TEST_F(MainWindowTest, AddsDocumentsFromWhereTheLastCameFrom) {
    const auto file = write("a folder/a.txt");
    // Looks at the dialog or changes it through act and then closes it without choosing a file.
    // The cast throws if some other dialog comes up.
    const auto add = [&](const std::function<void(QFileDialog&)>& act) {
        const Answer answer([&](QDialog& dialog) {
            act(dynamic_cast<QFileDialog&>(dialog));
            dialog.close();
        });
        press("btnAddFiles");
    };
    // The folder has to exist for the dialog to be able to start in it.
    std::filesystem::create_directories(CN_Useful::AxGetShellFolder("Personal"));
    add([&](QFileDialog& dialog) {
        EXPECT_EQ(dialog.windowTitle(), "Add documents");
        EXPECT_EQ(dialog.directory().absolutePath().toStdString(), CN_Useful::AxGetShellFolder("Personal"));
        EXPECT_FALSE(dialog.nameFilters().join(' ').contains("*.odt"));
        // No file is chosen here, yet the folder must be remembered, even by the program that
        // start() brings up next.
        dialog.setDirectory(QString::fromStdString(file.parent_path()));
    });
    start();
    add([&](QFileDialog& dialog) { EXPECT_EQ(dialog.directory().absolutePath().toStdString(), file.parent_path()); });
}

// Closing c at index 2 selects b at 1, and closing b selects a at 0, which leaves a and d. A
// QTabBar left to itself would select the tab to the right instead.
TEST_F(MainWindowTest, ClosesDocumentsAndSelectsTheOneBefore) {
    drop({write("a.txt"), write("b.txt"), write("c.txt"), write("d.txt")});
    ASSERT_TRUE(waitForDocuments(4));
    clickTab(2);
    QTest::mouseClick(tabs()->tabButton(2, QTabBar::RightSide), Qt::LeftButton);
    EXPECT_EQ(tabs()->currentIndex(), 1);
    QTest::keyClick(&program->window, Qt::Key_W, Qt::ControlModifier);
    EXPECT_EQ(tabs()->currentIndex(), 0);
    ASSERT_EQ(documents().count(), 2);
    EXPECT_EQ(documents().at(1)->GetShortFileName(), "d.txt");

    program->data.action("actDeleteAll")->trigger();
    EXPECT_EQ(documents().count(), 0);
    EXPECT_TRUE(find("PanelStart")->isVisible());
    EXPECT_FALSE(program->data.action("actPrint")->isEnabled());
}

TEST_F(MainWindowTest, FramesWhereFilesCanBeDropped) {
    // Sends the drag events straight to the window, so no real mouse is needed. The leave event
    // ends the drag, and the frame keeps its geometry after that, so it can still be read.
    const auto frame = [&] {
        QMimeData data;
        data.setUrls({DorvUTILS::urlOf(folder.path())});
        QDragEnterEvent enter({300, 300}, Qt::CopyAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&program->window, &enter);
        QDragLeaveEvent leave;
        QApplication::sendEvent(&program->window, &leave);
        return find("DropFrame")->geometry();
    };
    const QRect page = program->window.centralWidget()->geometry();
    const auto isFramed = [&](const char* name) {
        return frame().contains(find(name)->mapTo(&program->window, QPoint(1, 1)));
    };
    // Without documents the frame surrounds the start area and leaves out the convert button; with
    // one it covers the whole central widget.
    EXPECT_TRUE(isFramed("btnStartAdd"));
    EXPECT_FALSE(isFramed("btnConvert"));
    drop({write("a.txt")});
    ASSERT_TRUE(waitForDocuments(1));
    EXPECT_EQ(frame(), page);
}

TEST_F(MainWindowTest, NarrowTabsTellDocumentsApart) {
    program->window.resize(program->window.minimumSize());
    std::vector<std::filesystem::path> files;
    // Five names with two endings give ten files. Some differ in the last digits and some in the
    // ending alone, which is what a shortened title loses most easily.
    for (const char* name : {"Invoice 2026-01", "Invoice 2026-12", "Scan20260105", "Scan20260106", "Scan"})
        for (const char* ending : {".txt", ".html"}) files.push_back(write(std::string(name) + ending));
    drop(files);
    ASSERT_TRUE(waitForDocuments(10));
    ASSERT_LT(tabs()->tabRect(0).width(), 100);
    // Compares each pair among the first nine tabs as pictures, 36 in all, since the full names
    // would not show what is left of them on screen.
    for (int tab = 0; tab < 9; ++tab) {  // the line below the last one tells that it is current
        const QImage picture = tabs()->grab(tabs()->tabRect(tab)).toImage();
        for (int other = 0; other < tab; ++other)
            EXPECT_NE(picture, tabs()->grab(tabs()->tabRect(other)).toImage()) << files[tab] << ' ' << files[other];
    }
}

TEST_F(MainWindowTest, FitsTabsToTheRoom) {
    program->window.resize(program->window.minimumSize());
    std::vector<std::filesystem::path> files{write(std::string(120, 'x') + ".txt")};
    drop(files);
    ASSERT_TRUE(waitForDocuments(1));
    // A name of 120 letters would need more, so 300 is the widest a tab gets.
    EXPECT_EQ(tabs()->tabRect(0).width(), 300);

    files.clear();
    for (int number = 1; number <= 10; ++number) files.push_back(write(std::to_string(number) + ".txt"));
    // The first of the ten new files goes in alone: two tabs get 182 each, and no arrow is needed.
    // Dropping all ten then adds nine, which makes eleven.
    drop({files[0]});
    ASSERT_TRUE(waitForDocuments(2));
    EXPECT_EQ(tabs()->tabRect(0).width(), 182);
    EXPECT_FALSE(find("btnFileNext")->isVisible());
    drop(files);
    ASSERT_TRUE(waitForDocuments(11));
    EXPECT_EQ(tabs()->tabRect(0).width(), 69);

    // The current tab is in sight, and the arrows go round.
    auto isInSight = [&] {
        // The tab bar can be longer than the widget that holds it. Adding its position to the
        // middle of the tab gives a point in that widget's coordinates.
        const QRect window = tabs()->parentWidget()->rect();
        return window.contains(tabs()->geometry().topLeft() + tabs()->tabRect(tabs()->currentIndex()).center());
    };
    EXPECT_TRUE(isInSight());
    // The last tab, at index 10, is current after the drop, so the next one is the first, and
    // going back from there leads to the last again.
    press("btnFileNext");
    EXPECT_EQ(tabs()->currentIndex(), 0);
    EXPECT_TRUE(isInSight());
    press("btnFilePrev");
    EXPECT_EQ(tabs()->currentIndex(), 10);

    QWidget* close = tabs()->tabButton(10, QTabBar::RightSide);
    EXPECT_FALSE(close->isVisible());
    // The close button shows while the mouse is over its tab, so moving to the neighbour must hide
    // it.
    QTest::mouseMove(tabs(), tabs()->tabRect(10).center());
    EXPECT_TRUE(close->isVisible());
    QTest::mouseMove(tabs(), tabs()->tabRect(9).center());
    EXPECT_FALSE(close->isVisible());

    press("btnMenuFiles");
    auto* menu = find<QMenu>("PopupMenuFiles");
    ASSERT_EQ(menu->actions().size(), 11);
    menu->actions()[4]->trigger();
    // Triggering an action from code does not close the menu, so that is done here.
    menu->close();
    EXPECT_EQ(tabs()->currentIndex(), 4);
}

}  // namespace folioport::window
