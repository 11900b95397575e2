#include <set>

#include "components/pdfreader/devices/ExtractImageOutputDev.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/object/Failure.h"
#include "tests/Magick.h"
#include "tests/components/pdfreader/pages/PageTest.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

/// Three pages, each with a JPEG; the last has more pictures.
class TakingPicturesOut : public testing::Test {
protected:
    using Names = std::set<std::string>;

    Names namesOfFiles() const {
        Names names;
        for (const auto& entry : std::filesystem::directory_iterator(folder_)) names.insert(entry.path().filename());
        return names;
    }
    int differenceTo(const std::string& name, const std::string& expected) const {
        return largestDifference(magick_.pixels("out/" + name), magick_.pixels(expected));
    }

    const Magick magick_;
    const std::filesystem::path folder_ = magick_ / "out";
    const std::string jpeg_ = magick_.make("-size 8x8 xc:blue", "blue.jpg");
    const PdfDocument document_ = opened(file());
    DrawingContext context_;

private:
    std::string file() const {
        const auto image = [](const std::string& entries, const std::string& data) {
            return streamText("/Subtype /Image " + entries, data);
        };
        const auto page = [](const std::string& contents) {
            return "<< /Type /Page /MediaBox [0 0 100 100] /Contents " + contents +
                   " /Resources << /Pattern << /P 8 0 R >> /XObject << /A 4 0 R /B 5 0 R /C 6 0 R /D 7 0 R >> >> >>";
        };
        return pdfFile({
            "<< /Pages << /Kids [9 0 R 10 0 R 11 0 R] >> >>",
            streamText("", "/A Do"),
            streamText("", "/B Do /D Do BI /W 1 /H 1 ID x EI /Pattern cs /P scn /C Do 0 0 100 100 re f"),
            image("/CS /RGB /Filter /DCTDecode /Mask 6 0 R", jpeg_),
            image("/W 20 /H 2 /BPC 1 /CS /G /Decode [1 0]", "\0\0\x10\0\0\0"s),
            image("/W 100 /H 1 /ImageMask true /Decode [1 0]", std::string(12, 0) + "\x10"),
            image("/CS /CMYK /Filter /DCTDecode /Decode [1 0 1 0 1 0 1 0]",
                  magick_.make("-size 8x8 'xc:cmyk(255,0,0,0)' -colorspace CMYK -quality 100", "cyan.jpg")),
            streamText("/PatternType 1 /PaintType 1 /TilingType 1 /BBox [0 0 5 5] /XStep 5 /YStep 5",
                       "BI /W 2 /H 1 /BPC 8 /CS /G ID @@ EI"),
            page("2 0 R"),
            page("2 0 R"),
            page("[2 0 R 3 0 R]"),
        });
    }
};

TEST_F(TakingPicturesOut, WritesEachOnceWholeAndInItsTrueColors) {
    extractImages(document_, context_, folder_, "");
    ASSERT_EQ(namesOfFiles(), (Names{"0001.jpg", "0002.bmp", "0003.bmp", "0004.bmp", "0005.bmp"}));
    EXPECT_EQ(readFile(folder_ / "0001.jpg"), jpeg_);
    EXPECT_EQ(differenceTo("0002.bmp", "-size 20x2 xc:white -draw 'point 19,0'"), 0);
    EXPECT_LE(differenceTo("0003.bmp", "-size 8x8 'xc:rgb(0,173,239)'"), 3);
    EXPECT_EQ(differenceTo("0004.bmp", "-size 100x1 xc:white -draw 'point 99,0'"), 0);
    EXPECT_EQ(differenceTo("0005.bmp", "-size 2x1 'xc:rgb(64,64,64)'"), 0);
}

TEST_F(TakingPicturesOut, CanOnlyCountOrDecodeAJpeg) {
    std::filesystem::create_directory(folder_);
    ExtractImageOutputDev counter({.folder = folder_, .countOnly = true});
    document_.drawPages(counter, 1, 3, {}, context_);
    EXPECT_EQ(counter.imageCount(), 5);

    writeFile(folder_ / "logo0001.bmp", "older");
    ExtractImageOutputDev decoder({.folder = folder_, .prefix = "logo", .copyJpeg = false});
    document_.drawPage(decoder, 1, {}, context_);
    ASSERT_EQ(namesOfFiles(), Names{"logo0001.bmp"});
    EXPECT_LE(differenceTo("logo0001.bmp", "blue.jpg"), 1);
}

TEST_F(TakingPicturesOut, FailsWhenAFileCannotBeWritten) {
    std::filesystem::create_directories(folder_ / "0002.bmp");
    EXPECT_THROW(extractImages(document_, context_, folder_, ""), Failure);
    EXPECT_THROW(extractImages(document_, context_, magick_ / "blue.jpg", ""), Failure);
}

}  // namespace
}  // namespace folioport::pdfreader
