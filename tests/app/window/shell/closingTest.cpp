/*
 * Checks the questions asked before printing documents are closed, and which documents then
 * remain. It also checks what closing the window stores for the next start.
 */
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {

TEST_F(MainWindowTest, AsksBeforeItClosesWhatIsPrinted) {
    drop({write("a.txt"), write("b.txt"), write("c.txt"), write("d.txt")});
    ASSERT_TRUE(waitForDocuments(4));
    for (const int printed : {0, 1, 3}) documents().at(printed)->include(dsPrinting);

    auto closeAll = [&] { program->data.action("actDeleteAll")->trigger(); };
    // "No" keeps a.txt. "Yes to all" at b.txt closes it and also c.txt and d.txt, though d.txt is
    // printing too.
    const auto questions = answers({"btnNo", "btnYesToAll"}, closeAll);  // after that nothing more is asked
    EXPECT_TRUE(says(questions[0], "a.txt is printing"));
    EXPECT_TRUE(says(questions[1], "b.txt is printing"));
    ASSERT_EQ(documents().count(), 1);
    EXPECT_EQ(tabs()->tabText(0), "a.txt");

    auto close = [&] { program->data.action("actDeleteFiles")->trigger(); };
    answer("btnNo", close);
    EXPECT_EQ(documents().count(), 1);
    program->window.close();
    // Each default is the opposite of what is expected, so a value that was never stored fails.
    EXPECT_FALSE(DorvRegistry().ReadBool("ShowWelcomePage", true));
    start();
    program->window.close();
    EXPECT_TRUE(DorvRegistry().ReadBool("ShowWelcomePage", false));
}

}  // namespace folioport::window
