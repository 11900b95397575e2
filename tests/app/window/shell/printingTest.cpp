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
        const FullDisk disk(500);
        print();
        EXPECT_TRUE(says(answer("btnOK"), "card.pdf was not printed"));
    }
    EXPECT_EQ(readFile(printed), "older");
    print();
    ASSERT_TRUE(waitFor([&] { return !documents().at(0)->has(dsPrinting); }));
    EXPECT_TRUE(readFile(printed).starts_with("%PDF"));
}

TEST_F(MainWindowTest, KeepsAnOlderFileWhenPrintingIsStopped) {
    const std::filesystem::path printed = write("printed.pdf", "older");
    DorvRegistry().WriteString("PrintToFile", QString::fromStdString(printed));
    std::string text;
    for (int line = 0; line < 3000; ++line) text += "One line\n";
    for (const char* command : {"actDeleteFiles", "actAppClose"}) {
        start();
        drop({write("long.txt", text)});
        ASSERT_TRUE(waitForDocuments(1));
        {
            const Answer dialog([](QDialog& dialog) { dialog.accept(); });
            press("btnPrint");
        }
        const auto countFiles = [&] {
            return std::ranges::distance(std::filesystem::directory_iterator(folder.path()));
        };
        const auto before = countFiles();
        ASSERT_TRUE(waitFor([&] { return countFiles() > before; }));  // the new one grows beside it
        ASSERT_TRUE(documents().at(0)->has(dsPrinting));
        const auto stop = [&] { program->data.action(command)->trigger(); };
        command == std::string("actDeleteFiles") ? (void)answer("btnYes", stop) : stop();
        program.reset();
        EXPECT_EQ(readFile(printed), "older") << command;
    }
}

}  // namespace folioport::window
