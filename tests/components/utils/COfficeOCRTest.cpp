#include <thread>

#include <gtest/gtest.h>
#include <sys/wait.h>

#include "components/common/paintOnWhite.h"
#include "components/pages/CKwUncompressedVideoFrame.h"
#include "components/utils/CKwATLError.h"
#include "components/utils/COfficeOCR.h"
#include "components/utils/makePpm.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "tests/outputOf.h"

namespace folioport::utils {
namespace {

using namespace std::string_literals;

constexpr std::int32_t bits24 = 512, bits16 = 1024;
constexpr HRESULT errorMemory = result(0x80040302);

/// A frame that says of itself what it likes.
class Frame : public CKwUncompressedVideoFrame {
public:
    Frame(std::int32_t colorSpace, std::int32_t width, std::int32_t height, std::int32_t stride,
          const std::string& bytes)
        : width_(width), height_(height), size_(bytes.size()) {
        SetColorSpace(colorSpace);
        SetStride(0, stride);
        SetDataSize(static_cast<std::int32_t>(bytes.size()));
        std::ranges::copy(bytes, CKwUncompressedVideoFrame::Buffer().begin());
    }
    std::int32_t Width() const override { return width_; }
    std::int32_t Height() const override { return height_; }
    std::span<std::uint8_t> Buffer() override { return {CKwUncompressedVideoFrame::Buffer().data(), size_}; }
    void claimSize(std::size_t size) { size_ = size; }

private:
    std::int32_t width_, height_;
    std::size_t size_;
};

/// Two lines of print, with pixels of so many bytes.
Ref<Frame> print(const std::string& first, const std::string& second, int pixelSize) {
    constexpr int width = 900, height = 240;
    const auto picture = common::paintOnWhite(width, height, [&](IKwRenderer& page) {
        page.SetWidth(225), page.SetHeight(60);
        page.SetFontName("Liberation Sans"), page.SetFontSize(40);
        page.CommandDrawText(first, 10, 25, 0, 0, 0);
        page.CommandDrawText(second, 10, 50, 0, 0, 0);
    });
    std::string bytes;
    const auto pixels = picture->Buffer();
    for (std::size_t pixel = 0; pixel < pixels.size(); pixel += 4) {
        if (pixelSize == 2) {
            const int word = pixels[pixel] >> 3 | pixels[pixel + 1] >> 3 << 5 | pixels[pixel + 2] >> 3 << 10;
            bytes += static_cast<char>(word);
            bytes += static_cast<char>(word >> 8);
        } else {
            bytes.append(reinterpret_cast<const char*>(&pixels[pixel]), pixelSize);
        }
    }
    const std::int32_t colorSpaces[] = {bits16, bits24, IKwUncompressedVideoFrame::bgra};
    return make<Frame>(colorSpaces[pixelSize - 2], width, height, width * pixelSize, bytes);
}

TEST(MakePpm, ReadsEveryKindOfPixel) {
    const struct {
        std::int32_t colorSpace, width, height, stride;
        std::string bytes, ppm;
    } cases[] = {
        {64, 2, 1, 0, "\x10\x20\x30\x40\x50\x60\x70\x80", "P6\n2 1\n255\n\x30\x20\x10\x70\x60\x50"},
        {bits16, 3, 1, 0, "\xFF\x7F\x00\x7C\x01\x00"s, "P6\n3 1\n255\n\xFF\xFF\xFF\xFF\0\0\0\0\x08"s},
        {bits24, 1, 2, 0, "abcdefg", "P6\n1 2\n255\ncbagfe"},
        {bits24, 1, 2, 3, "abcdef", "P6\n1 2\n255\ncbafed"},
        {bits24, 0, 2, 0, "", "P6\n0 2\n255\n"},
    };
    for (const auto& [colorSpace, width, height, stride, bytes, ppm] : cases) {
        EXPECT_EQ(makePpm(*make<Frame>(colorSpace, width, height, stride, bytes)), ppm);
    }
}

TEST(CKwATLError, KnowsCodesAndMessages) {
    EXPECT_EQ(CKwATLError::Error(0).code(), S_OK);
    EXPECT_EQ(CKwATLError::Error(4, "Here.").code(), errorFileFormat);
    EXPECT_EQ(CKwATLError::Error(4, "Here.").text(), "File format error. Here.");
    EXPECT_EQ(CKwATLError::Error(25).code(), errorUnexpected);
    EXPECT_EQ(CKwATLError::Error(25).text(), "Unexpected error.");
    EXPECT_EQ(CKwATLError::Error(60).code(), result(0x8004030E));
}

TEST(COfficeOCR, KeepsSettingsInTheirRange) {
    const auto ocr = make<COfficeOCR>();
    const auto settings = [&] {
        return std::array{ocr->OutputFormat(), ocr->GrayLevel(), ocr->DustSize(), ocr->SpaceWidthDots(),
                          ocr->Certainty()};
    };
    EXPECT_EQ(settings(), (std::array{0, 0, -1, 0, 95}));
    ocr->SetOutputFormat(1), ocr->SetGrayLevel(300), ocr->SetDustSize(3), ocr->SetSpaceWidthDots(7);
    ocr->SetCertainty(150);
    EXPECT_EQ(settings(), (std::array{1, 255, 3, 7, 100}));
    ocr->SetOutputFormat(2), ocr->SetGrayLevel(-5), ocr->SetCertainty(-1);
    EXPECT_EQ(settings(), (std::array{1, 0, 3, 7, 0}));
    ocr->SetSpaceWidthDots(-1);
    EXPECT_EQ(ocr->SpaceWidthDots(), 0);
}

TEST(COfficeOCR, ReadsLinesOnManyThreads) {
    const auto ocr = make<COfficeOCR>();
    ocr->SetOutputFormat(IOfficeOCR::plain);
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 8; ++thread) {
        threads.emplace_back([&, thread] {
            const std::string number(1, static_cast<char>('1' + thread));
            std::string text;
            EXPECT_EQ(ocr->Recognize(print("Hello World", "Page " + number, 2 + thread % 3), text), S_OK)
                << ocr->LastError();
            EXPECT_EQ(text, "Hello World\nPage " + number + "\n");
        });
    }
}

TEST(COfficeOCR, AnswersWellFormedXml) {
    const auto ocr = make<COfficeOCR>();
    std::string text;
    ASSERT_EQ(ocr->Recognize(print("R & D", "\"A\" < B", 4), text), S_OK) << ocr->LastError();
    EXPECT_TRUE(text.starts_with("<?xml version=\"1.0\" encoding=\"utf-8\" ?><Text><")) << text;
    EXPECT_NE(text.find("value=\"&amp;\""), text.npos) << text;
    const TemporaryFolder folder{{}};
    writeFile(folder.path() / "text.xml", text);
    EXPECT_EQ(outputOf("xmllint --noout " + (folder.path() / "text.xml").string()), "");
}

TEST(COfficeOCR, RefusesWhatIsNoPicture) {
    const auto ocr = make<COfficeOCR>(std::filesystem::path("/nowhere"));
    const auto huge = make<Frame>(bits16, INT32_MAX, INT32_MAX, 0, "");
    huge->claimSize(SIZE_MAX);
    const struct {
        Ref<IUnknown> image;
        HRESULT result;
    } cases[] = {
        {nullptr, errorFileFormat},
        {ocr, errorFileFormat},
        {make<Frame>(64, -1, 1, 0, "abcd"), errorFileFormat},
        {make<Frame>(64, 1, -1, 0, "abcd"), errorFileFormat},
        {make<Frame>(bits24, 1, 2, 0, "abcdef"), errorFileFormat},
        {make<Frame>(64, INT32_MAX, INT32_MAX, 0, "abcd"), errorFileFormat},
        {huge, errorMemory},
    };
    std::string text = "old";
    for (const auto& [image, result] : cases) {
        EXPECT_EQ(ocr->Recognize(image, text), result) << &image - &cases[0].image;
        EXPECT_FALSE(ocr->LastError().empty());
        EXPECT_EQ(text, "");
    }

    // Nothing to read, so no engine is missed.
    EXPECT_EQ(ocr->Recognize(make<Frame>(64, 0, 5, 0, ""), text), S_OK);
    EXPECT_EQ(text, "<?xml version=\"1.0\" encoding=\"utf-8\" ?><Text></Text>");
}

TEST(COfficeOCR, OutlivesItsEngine) {
    const TemporaryFolder folder{{}};
    const auto program = [&](const std::string& name, const std::string& command) {
        writeFile(folder.path() / name, "#!/bin/sh\n" + command + "\n");
        std::filesystem::permissions(folder.path() / name, std::filesystem::perms::owner_all);
        return folder.path() / name;
    };
    const auto openFiles = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {}); };
    const auto before = openFiles();
    const std::pair<std::filesystem::path, std::string> cases[] = {
        {"/nowhere", "No such file"},
        {program("failing", "echo text; exit 1"), "status 1"},
        {program("dying", "kill -9 $$"), "Killed"},
    };
    for (const auto& [engine, reason] : cases) {
        const auto ocr = make<COfficeOCR>(engine);
        std::string text;
        EXPECT_EQ(ocr->Recognize(make<Frame>(64, 1, 1, 0, "abcd"), text), errorUnexpected);
        EXPECT_NE(ocr->LastError().find(reason), std::string::npos) << ocr->LastError();
        EXPECT_EQ(text, "");
        EXPECT_EQ(openFiles(), before);
        EXPECT_EQ(waitpid(-1, nullptr, WNOHANG), -1);  // no child
    }
}

}  // namespace
}  // namespace folioport::utils
