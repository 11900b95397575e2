#include <QLabel>
#include <QRadioButton>

#include "tests/app/window/frames/FramesTest.h"

namespace folioport::window {
namespace {

struct NamesTest : FramesTest {
    const tagConversionParams request{.folder = folder, .target = fileType::pdf};

    std::vector<std::string> outputNames() {
        std::vector<std::string> all;
        for (const Document& document : desk.documents()) all.push_back(document->outputName);
        return all;
    }
};

using List = std::vector<std::string>;

TEST_F(NamesTest, KeepTargetsApartAndAskAboutExistingFiles) {
    open({text("x/report.txt"), text("y/report.txt")});
    EXPECT_TRUE(names.MakeOutputNames(desk.documents(), request));
    EXPECT_EQ(outputNames(), (List{"report.pdf", "report_001.pdf"}));

    text("report.pdf");
    const struct {
        const char* button;
        bool starts;
        List names;
    } cases[] = {
        {"btnKeepBoth", true, {"report_001.pdf", "report_002.pdf"}},
        {"btnReplace", true, {"report.pdf", "report_001.pdf"}},
        {"btnCancel", false, {}},
    };
    for (const auto& expected : cases) {
        Answer answer(expected.button);
        EXPECT_EQ(names.MakeOutputNames(desk.documents(), request), expected.starts) << expected.button;
        if (!expected.starts) continue;
        EXPECT_EQ(outputNames(), expected.names) << expected.button;
    }

    QTest::mouseClick(names.findChild<QRadioButton*>("rbtNumbered"), Qt::LeftButton, {}, {8, 8});
    EXPECT_TRUE(names.findChild<QLabel*>("lblExample")->text().endsWith("_001.pdf"));
    EXPECT_TRUE(names.MakeOutputNames(desk.documents(), request));
    EXPECT_EQ(outputNames(), (List{"report_001.pdf", "report_002.pdf"}));
}

TEST_F(NamesTest, AskAgainAboutWhatComesMeanwhile) {
    open({text("x/a.txt")});
    text("a.pdf");
    text("b.pdf");
    std::optional<Answer> second;
    Answer first([&](QDialog& dialog) {
        open({text("x/b.txt")});
        second.emplace("btnReplace");
        Answer::press(dialog, "btnReplace");
    });
    EXPECT_TRUE(names.MakeOutputNames(desk.documents(), request));
    EXPECT_EQ(outputNames(), (List{"a.pdf", "b.pdf"}));
}

TEST_F(NamesTest, ReplaceNothingWhenTheProgramEnds) {
    open({text("x/a.txt")});
    text("a.pdf");
    bool mayStart = true;
    QTimer::singleShot(0, &names, [&] {
        Answer answer([](QDialog&) { QApplication::exit(); });
        mayStart = names.MakeOutputNames(desk.documents(), request);
    });
    QApplication::exec();
    EXPECT_FALSE(mayStart);
}

TEST_F(NamesTest, NeverReplaceOpenDocuments) {
    open({text("a.txt"), text("x/a.txt")});
    EXPECT_TRUE(names.MakeOutputNames(desk.documents(), {.folder = folder, .target = fileType::txt}));
    EXPECT_EQ(outputNames(), (List{"a_001.txt", "a_002.txt"}));
}

TEST_F(NamesTest, AskAboutPagesOfPicturesAndFoldersOfWebPages) {
    open({text("a.txt")});
    text("a-2.png");
    text("a_files/image1.png");
    for (const OfficeFileType target : {fileType::png, fileType::html}) {
        Answer answer("btnKeepBoth");
        EXPECT_TRUE(names.MakeOutputNames(desk.documents(), {.folder = folder, .target = target}));
        EXPECT_TRUE(outputNames()[0].starts_with("a_001.")) << outputNames()[0];
    }
}

}  // namespace
}  // namespace folioport::window
