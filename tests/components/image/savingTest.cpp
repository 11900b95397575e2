#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

#include <gtest/gtest.h>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwPagedFile.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/object/create.h"
#include "tests/FullDisk.h"
#include "tests/Magick.h"

namespace folioport::image {
namespace {

using Drawing = std::function<HRESULT(std::int32_t page, IKwRenderer&, std::stop_token)>;

class DrawnPages : public IKwOfficePages {
public:
    DrawnPages(std::int32_t count, Drawing drawing) : count_(count), drawing_(std::move(drawing)) {}

    std::int32_t PagesCount() const override { return count_; }
    HRESULT GetPageInfo(std::int32_t, double&, double&, double&, double&) override { return errorUnexpected; }
    HRESULT DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) override {
        return drawing_(page, renderer, stop);
    }

private:
    std::int32_t count_;
    Drawing drawing_;
};

/// Fills the first 24 rows of pixels.
HRESULT drawBand(IKwRenderer& renderer, std::int32_t color) {
    renderer.SetBrushColor1(color);
    renderer.BeginCommand(IKwRenderer::path);
    renderer.PathCommandLinesTo(std::array{-1.0, 0.0, 1000.0, 0.0, 1000.0, 6.35, -1.0, 6.35});
    renderer.DrawPath(IKwRenderer::fillNonZero);
    return renderer.EndCommand(IKwRenderer::path);
}

constexpr PageSize a4{210, 297};
constexpr PageSize inch{25.4, 25.4};

class PictureTargets : public testing::Test {
protected:
    static Ref<IKwPagedFile> fileOf(std::int32_t count, PageSize size, Drawing drawing) {
        const auto pages = create<IKwDocumentRenderer>("CKwDocumentRenderer");
        pages->SetPages(make<DrawnPages>(count, std::move(drawing)), std::vector(count, size));
        const auto file = create<IKwPagedFile>("COfficeImageFile");
        file->SetCommandRenderer(pages);
        return file;
    }
    static Ref<IKwPagedFile> fileOf(const std::vector<std::int32_t>& colors, PageSize size = inch) {
        return fileOf(std::ssize(colors), size,
                      [=](auto page, auto& renderer, auto) { return drawBand(renderer, colors[page]); });
    }

    HRESULT save(const Ref<IKwPagedFile>& file, const std::string& name, const std::string& options = "") const {
        return file->SaveToFile(magick_ / name, {}, "<Options>" + options + "</Options>");
    }
    std::string files() const { return outputOf("ls -Am " + magick_.folder().string()); }

    Magick magick_;
};

TEST_F(PictureTargets, RecordedPagesBecomeNumberedFilesOrOneTiff) {
    const auto recorder = create<IKwRenderer>("CKwDocumentRenderer");
    for (std::int32_t page = 1; page <= 12; ++page) {
        recorder->NewPage();
        recorder->SetWidth(a4.width);
        recorder->SetHeight(a4.height);
        drawBand(*recorder, page);
        recorder->EndCommand(IKwRenderer::page);
    }
    const auto file = create<IKwPagedFile>("COfficeImageFile");
    file->SetCommandRenderer(recorder.as<IKwDocumentRenderer>());
    ASSERT_EQ(save(file, "a.png"), S_OK);
    ASSERT_EQ(save(file, "a.tif"), S_OK);

    std::string pngs, tiffs;
    for (int page = 1; page <= 12; ++page) {
        const std::string content = " 794 1123 " + std::to_string(page) + ";";
        pngs += (page < 10 ? "a-0" : "a-") + std::to_string(page) + ".png" + content;
        tiffs += "a.tif" + content;
    }
    EXPECT_EQ(magick_.tell("a-*.png a.tif", "%f %w %h %[fx:round(255*s.p{5,5}.r)];"), pngs + tiffs);
}

TEST_F(PictureTargets, FilesHaveNoMoreColorsThanTheirPage) {
    const auto file = fileOf({0x000000, 0x606060, 0x0000FF});
    ASSERT_EQ(save(file, "a.png"), S_OK);
    EXPECT_EQ(magick_.tell("a-?.png", "%[png:IHDR.bit-depth-orig] %[png:IHDR.color-type-orig];"), "1 0;8 0;8 3;");
    const std::pair<std::string, std::string> cases[] = {
        {"", "LZW 1 Gray 96;LZW 8 Gray 96;LZW 8 sRGB 96;"},
        {"<TIFFOptions compression='none'/>", "None 1 Gray 96;None 8 Gray 96;None 8 sRGB 96;"},
        {"<TIFFOptions compression='fax'/>", "Group4 1 Gray 96;Group4 1 Gray 96;Group4 1 Gray 96;"},
    };
    for (const auto& [options, pages] : cases) {
        ASSERT_EQ(save(file, "a.tif", options), S_OK);
        EXPECT_EQ(magick_.tell("a.tif", "%C %z %[colorspace] %x;"), pages);
    }
    EXPECT_EQ(magick_.tell("'a.tif[2]'", "%[fx:mean]"), "0.75") << "red is nearer to black";
}

TEST_F(PictureTargets, CodeOrExtensionTellsTheFormat) {
    const std::array<std::string, 3> cases[] = {
        {"a.GIF", "<FileType>1024</FileType>", "GIF"},
        {"a.gif", "<FileType>1029</FileType>", "PNG"},
        {"a.docx", "<FileType>1024</FileType>", "JPEG"},
    };
    for (const auto& [name, options, format] : cases) {
        ASSERT_EQ(save(fileOf({0xFF}), name, options), S_OK);
        std::filesystem::rename(magick_ / name, magick_ / "result");
        EXPECT_EQ(magick_.tell("result", "%m"), format);
    }
    for (const auto& [quality, result] : {std::pair{"35", "35 96"}, {"200", "100 96"}, {"best", "90 96"}}) {
        ASSERT_EQ(save(fileOf({0xFF}), "a.jpg", "<JPEGOptions quality='" + std::string(quality) + "'/>"), S_OK);
        EXPECT_EQ(magick_.tell("a.jpg", "%Q %x"), result);
    }
}

TEST_F(PictureTargets, SizeStaysWithinTheFormat) {
    const auto sizeOfGif = [&](PageSize size) {
        EXPECT_EQ(save(fileOf({0}, size), "a.gif"), S_OK);
        return readFile(magick_ / "a.gif").substr(6, 4);
    };
    EXPECT_EQ(sizeOfGif({0.01, 0.01}), std::string("\1\0\1\0", 4));
    EXPECT_EQ(sizeOfGif({131070 * 25.4 / 96, 25.4 / 8}), std::string("\xFF\xFF\6\0", 4));

    ASSERT_EQ(save(fileOf({0}, {1e300, 1}), "a.png"), S_OK);
    EXPECT_EQ(readFile(magick_ / "a.png").substr(16, 3), std::string("\0\x0F\x42", 3)) << "a million pixels wide";
}

TEST_F(PictureTargets, FailureLeavesOlderFilesAndNoNewOnes) {
    writeFile(magick_ / "a-01.png", "old");
    writeFile(magick_ / "a.tif", "old");
    const auto failing =
        fileOf(12, inch, [](std::int32_t page, auto&, auto) { return page == 6 ? errorFileFormat : S_OK; });
    for (const std::string name : {"a.png", "a.tif"}) {
        EXPECT_EQ(save(failing, name), errorFileFormat);
        EXPECT_TRUE(failing.as<IKwLastError>()->LastError().starts_with("page 7: "));

        std::vector<std::int32_t> colors(12);
        colors.back() = 0xFF;  // the largest file comes last
        const auto file = fileOf(colors);
        const FullDisk disk(name == "a.png" ? 140 : 1000);
        EXPECT_EQ(save(file, name), errorFileAccess);
        EXPECT_NE(file.as<IKwLastError>()->LastError().find(name == "a.png" ? "/a-12.png: " : "/a.tif: "),
                  std::string::npos)
            << file.as<IKwLastError>()->LastError();
    }
    EXPECT_EQ(files(), "a-01.png, a.tif\n");
    EXPECT_EQ(readFile(magick_ / "a-01.png") + readFile(magick_ / "a.tif"), "oldold");
}

TEST_F(PictureTargets, CancelEndsAPageInWork) {
    struct : ProgressListener {
        void OnProgressEx(std::int32_t, std::int32_t, std::int16_t& cancel) override { cancel = isStuck; }
        std::atomic<bool> isStuck = false;
    } listener;
    const auto file = fileOf(3, inch, [&](std::int32_t page, IKwRenderer&, std::stop_token stop) {
        if (page < 2) return S_OK;
        listener.isStuck = true;
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any().wait(lock, stop, [] { return false; });
        return E_ABORT;
    });
    const Subscription subscription = file->Subscribe(listener);
    EXPECT_EQ(save(file, "a.png"), E_ABORT);
    EXPECT_EQ(files(), "");
}

TEST_F(PictureTargets, AllSavesTogetherPaintNoMorePagesThanThereAreCores) {
    const int cores = std::stoi(outputOf("nproc"));
    std::mutex mutex;
    int inWork = 0, most = 0;
    const auto count = [&](int change) {
        std::lock_guard lock(mutex);
        most = std::max(most, inWork += change);
    };
    const Drawing slowly = [&](auto, auto&, auto) {
        count(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        count(-1);
        return S_OK;
    };
    {
        std::vector<std::jthread> saves;
        for (const std::string name : {"a.tif", "b.tif", "c.tif"}) {
            saves.emplace_back([&, name] { EXPECT_EQ(save(fileOf(2 * cores, inch, slowly), name), S_OK); });
        }
    }
    EXPECT_LE(most, cores);
    EXPECT_GT(most, std::min(cores - 1, 3)) << "a save paints several pages at once";
}

}  // namespace
}  // namespace folioport::image
