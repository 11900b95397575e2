#include <ctime>

#include "components/rtf/CRtfFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/object/Ref.h"
#include "tests/components/rtf/reader/ReaderTest.h"

namespace folioport::rtf {
namespace {

std::string repeated(std::string_view text, int count) {
    std::string result;
    for (int i = 0; i < count; ++i) result += text;
    return result;
}

TEST_F(ReaderTest, readsWhatIsThereOfADamagedFile) {
    struct Case {
        std::string rtf;
        std::string_view text;
    };
    for (const Case& one : {
             Case{"{\\rtf1 Hello}", "Hello"},
             Case{"{\\rtf", ""},
             Case{"{\\rtf1 a}} b", "a"},
             Case{"{\\rtf1 {\\b a{\\i b", "ab"},
             Case{"{\\rtf1 a{\\field{\\*\\fldinst X}{\\fldrslt b", "a<X>"},
             Case{"{\\rtf1 a{\\shp{\\*\\shpinst{\\shptxt b", "a(b)"},
             Case{"{\\rtf1 a\\", "a"},
             Case{"{\\rtf1 a\\'4", "a4"},
             Case{"{\\rtf1 a\\bin999999 }b", "a"},
             Case{"{\\rtf1 a{\\pict\\pngblip\\bin999999 b", "a"},
             Case{"{\\rtf1 a\\" + std::string(100, 'b') + std::string(300, '7') + " c}", "ac"},
         }) {
        ASSERT_EQ(load(one.rtf), S_OK) << one.rtf;
        EXPECT_EQ(text(), one.text) << one.rtf;
    }
}

TEST_F(ReaderTest, endsSoonWhateverIsNested) {
    const std::clock_t start = std::clock();
    ASSERT_EQ(load("{\\rtf1 a" + std::string(5'000'000, '{') + "b"), S_OK);
    EXPECT_EQ(text(), "ab");
    for (const char* opening :
         {"{\\field{\\fldrslt ", "{\\shp{\\*\\shpinst{\\shptxt ", "{\\footnote ", "{\\mmath{\\mf "})
        EXPECT_EQ(load("{\\rtf1 a" + repeated(opening, 100'000)), S_OK) << opening;
    ASSERT_EQ(load("{\\rtf1\\intbl\\itap100000 a\\cell\\row\\pard b}"), S_OK);
    EXPECT_NE(text().find("b"), std::string::npos);
    EXPECT_EQ(load("{\\rtf1\\trowd\\intbl" + repeated("\\cellx1 a\\cell", 60'000) + "\\row}"), S_OK);
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 20);
}

TEST_F(ReaderTest, readsTextLongerThanItsWindow) {
    const std::string words = repeated("0123456 ", 100'000);
    ASSERT_EQ(load("{\\rtf1 " + words + repeated("\\b x\\b0 y", 10'000) + "}"), S_OK);
    EXPECT_EQ(text(), words + repeated("xy", 10'000));
}

class Listener : public ProgressListener {
public:
    void OnProgressEx(std::int32_t, std::int32_t progress, std::int16_t& cancel) override {
        last = progress;
        cancel = progress >= stopAt || --patience == 0;
    }
    void OnProgress(std::int32_t, std::int32_t) override { ++count; }

    std::int32_t stopAt = 2'000'000;
    int patience = -1;  // how often it may be asked
    std::int32_t last = 0;
    int count = 0;
};

TEST_F(ReaderTest, tellsItsProgressAndCanBeCancelledInsideATable) {
    const std::filesystem::path source = folder() / "long.rtf";
    writeFile(source, "{\\rtf1\\trowd\\cellx1000" + repeated("\\intbl a\\cell\\row ", 100'000));
    const std::filesystem::path pivot = folder() / "pivot";
    std::filesystem::create_directory(pivot);

    const auto file = make<CRtfFile>();
    Listener listener;
    const Subscription subscription = file->Subscribe(listener);
    EXPECT_EQ(file->LoadFromFile(source, pivot, ""), S_OK);
    EXPECT_GT(listener.count, 50);
    EXPECT_LE(listener.count, 100);

    listener.count = 0;
    listener.stopAt = 300'000;
    EXPECT_EQ(file->LoadFromFile(source, pivot, ""), E_ABORT);
    EXPECT_GT(listener.count, 10);
    EXPECT_LT(listener.last, 350'000);

    // The table is written when it is complete.
    listener.stopAt = 2'000'000;
    listener.patience = 1000;
    EXPECT_EQ(file->LoadFromFile(source, pivot, ""), E_ABORT);
    EXPECT_GT(listener.last, 990'000);
}

TEST_F(ReaderTest, refusesWhatItCantRead) {
    EXPECT_EQ(load("{\\RTF1 x}"), errorFileFormat);
    EXPECT_EQ(load("\xEF\xBB\xBF{\\rtf1 x}"), errorFileFormat);
    EXPECT_EQ(load("{\\rt"), errorFileFormat);
    EXPECT_TRUE(std::filesystem::is_empty(pivot()));
    EXPECT_EQ(make<CRtfFile>()->LoadFromFile(folder() / "missing", pivot(), ""), errorFileAccess);
    EXPECT_EQ(load("{\\rtf1 x}"), S_OK);
    EXPECT_EQ(make<CRtfFile>()->LoadFromFile(folder() / "source.rtf", folder() / "source.rtf", ""), errorFileAccess);
    EXPECT_EQ(make<CRtfFile>()->LoadFromFile("/dev/zero", pivot(), ""), errorFileAccess);
}

}  // namespace
}  // namespace folioport::rtf
