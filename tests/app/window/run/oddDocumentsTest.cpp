#include <QLabel>
#include <QLineEdit>

#include "interfaces/IOfficeUtils.h"
#include "platform/object/create.h"
#include "tests/FullDisk.h"
#include "tests/Magick.h"
#include "tests/app/window/run/paper.h"
#include "tests/app/window/shell/MainWindowTest.h"

namespace folioport::window {
namespace {

struct OddDocuments : MainWindowTest {
    std::filesystem::path zip(const std::string& name, std::string entryName, std::string content) {
        const auto next = [&](std::string& nextName, std::string& bytes) {
            nextName = std::exchange(entryName, {});
            bytes = content;
            return !nextName.empty();
        };
        const auto path = folder.path() / name;
        EXPECT_EQ(create<IOfficeUtils2>("COfficeUtils")->CompressFilesFromMemory(path, next, -1), S_OK);
        return path;
    }
};

TEST_F(OddDocuments, AreAskedForTheirPassword) {
    const auto plain = write("plain.pdf", paper);
    const auto locked = folder.path() / "locked.pdf";
    outputOf("qpdf --allow-weak-crypto --encrypt 'a&<b' owner 128 --use-aes=y --extract=n -- '" + plain.string() +
             "' '" + locked.string() + "'");
    const char* password = "wrong";
    QTimer typing;
    typing.callOnTimeout(&typing, [&] {
        auto* dialog = QApplication::activeModalWidget();
        if (auto* field = dialog ? dialog->findChild<QLineEdit*>("edtPassword") : nullptr) field->setText(password);
    });
    typing.start(0);
    EXPECT_TRUE(says(answer("btnOK", [&] { drop({locked}); }), "locked.pdf is protected"));
    password = "a&<b";
    const auto texts = answers({"btnOK", "btnOK"});
    EXPECT_TRUE(says(texts[0], "That was the wrong password"));
    EXPECT_TRUE(says(texts[1], "copying"));
    EXPECT_TRUE(waitForDocuments(1));

    // Saved again, it is read with the same one.
    std::filesystem::last_write_time(locked, std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
    press("btnToPNG");
    EXPECT_TRUE(says(answer("btnCancel", [&] { press("btnConvert"); }), "locked-1.png"));

    program->data.action("actDeleteAll")->trigger();
    answer("btnCancel", [&] { drop({locked, write("after.txt")}); });
    ASSERT_TRUE(waitForDocuments(1));
    EXPECT_EQ(tabs()->tabText(0), "after.txt");
}

TEST_F(OddDocuments, AreLeftOutWhenTheyCannotBePrepared) {
    drop({zip("damaged.docx", "word/document.xml", "<w:document"), write("good.txt")});
    ASSERT_TRUE(waitForDocuments(2));
    EXPECT_TRUE(waitFor([&] { return find<QLabel>("lblStatus")->text().contains("2 file(s) opened, 1 file(s)"); }));
    EXPECT_TRUE(documents().at(0)->has(dsError));
    clickTab(0);
    EXPECT_TRUE(waitFor([&] { return find("PanelBanner")->isVisible(); }));
    const auto texts = answers({"btnOK", "btnCancel"}, [&] { press("btnConvert"); });
    ASSERT_FALSE(documents().at(0)->reason.isEmpty());
    EXPECT_TRUE(says(texts[0], "damaged.docx: " + documents().at(0)->reason.toStdString()));
    EXPECT_TRUE(says(texts[1], "good.pdf"));
    EXPECT_FALSE(says(texts[1], "damaged"));
}

TEST_F(OddDocuments, LeaveOlderTargetsWholeOnAFullDisk) {
    const Magick magick;
    magick.run("-size 300x300 xc: +noise Random noise.tif");
    drop({magick / "noise.tif", write("short.txt"), write("out/noise.pdf", "older")});
    answer("btnOK");  // the last isn't a PDF
    ASSERT_TRUE(waitForDocuments(2));
    std::vector<std::string> texts;
    {
        const FullDisk disk(100'000);
        texts = answers({"btnReplace", "btnCancel"}, [&] { press("btnConvert"); });
    }
    EXPECT_TRUE(says(texts[1], "Some documents were not converted."));
    EXPECT_TRUE(says(texts[1], "File too large"));
    EXPECT_TRUE(says(texts[1], "short.pdf"));
    EXPECT_EQ(readFile(output / "noise.pdf"), "older");
}

TEST_F(OddDocuments, AreConvertedWholeWhileTheyAreLaidOut) {
    std::string text;
    for (int line = 0; line < 3000; ++line) text += "Line " + std::to_string(line) + '\n';
    drop({write("long.txt", text)});
    ASSERT_TRUE(waitFor([&] { return documents().count() == 1; }));
    EXPECT_TRUE(documents().at(0)->has(dsPreparing));
    answer("btnCancel", [&] { press("btnConvert"); });
    ASSERT_TRUE(waitForDocuments(1));
    const int pages = documents().at(0)->file->GetPageCount();
    EXPECT_GT(pages, 40);
    EXPECT_EQ(outputOf("qpdf --show-npages '" + (output / "long.pdf").string() + "'"), std::to_string(pages) + '\n');
}

TEST_F(OddDocuments, GiveTheirPictures) {
    const Magick magick;
    magick.run("rose: rose.tif");
    drop({magick / "rose.tif"});
    ASSERT_TRUE(waitForDocuments(1));
    EXPECT_TRUE(says(answer("btnOK", [&] { find<QPushButton>("btnExtract")->click(); }), "No document has images"));
    press("btnToDOCX");
    answer("btnCancel", [&] { press("btnConvert"); });
    drop({output / "rose.docx"});
    ASSERT_TRUE(waitForDocuments(2));
    const auto now = std::filesystem::file_time_type::clock::now();
    for (const char* results : {"rose_images", "rose_images_001"}) {
        const std::string text = answer("btnCancel", [&] { find<QPushButton>("btnExtract")->click(); });
        EXPECT_TRUE(says(text, "The images have been extracted."));
        EXPECT_FALSE(std::filesystem::is_empty(output / results));
        std::filesystem::last_write_time(output / "rose.docx", now + std::chrono::hours(1));  // saved again
        ASSERT_TRUE(waitForIdle());
    }
}

}  // namespace
}  // namespace folioport::window
