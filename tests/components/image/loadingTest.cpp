#include <ctime>

#include <gtest/gtest.h>

#include "graphics/pictures/tiff/TiffWriter.h"
#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeFileConverter.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/littleEndian.h"
#include "platform/object/create.h"
#include "tests/Magick.h"

namespace folioport::image {
namespace {

using namespace std::string_literals;

/// Whole conversions of picture files. ImageMagick's "rose:" is a photograph of 70 × 46 pixels.
class PictureSources : public testing::Test {
protected:
    HRESULT load(const std::string& name) { return converter_->LoadFromFile(magick_ / name, {}, ""); }
    HRESULT save(const std::string& name, const std::string& options = "") {
        return converter_->SaveToFile(magick_ / name, {}, "<Options>" + options + "</Options>");
    }
    std::string reason() const { return converter_.as<IKwLastError>()->LastError(); }

    std::filesystem::path inPivot(const std::string& name) const { return converter_->TempDirectory() / "word" / name; }
    /// The width and height of each section, in twips.
    std::string pageSizes() const {
        return outputOf("xmllint --xpath \"//*[name()='w:pgSz']/@*[name()='w:w' or name()='w:h']\" " +
                        inPivot("document.xml").string() + " | tr -d 'wh:=\"\\n'");
    }

    Magick magick_;
    Ref<IKwOfficeFileConverter> converter_ = create<IKwOfficeFileConverter>("CKwOfficeFileConverter");
};

TEST_F(PictureSources, EachFormatBecomesEachOther) {
    for (const std::string source : {"a.jpg", "a.png", "a.gif", "a.tif", "a.tga"}) {
        magick_.make("rose: -colorspace gray -fill red -draw 'rectangle 8,8 23,15' -depth 8", source);
        ASSERT_EQ(load(source), S_OK) << reason();
        for (const std::string target : {"b.jpg", "b.png", "b.gif", "b.tif", "b.tga", "b.docx", "b.rtf"}) {
            ASSERT_EQ(save(target), S_OK) << source << " " << target << " " << reason();
        }
        const std::string pixels = magick_.pixels(source + " -auto-orient");
        EXPECT_EQ(largestDifference(magick_.pixels("b.png b.tif b.tga"), pixels + pixels + pixels), 0) << source;
        EXPECT_LE(largestDifference(magick_.pixels("b.gif"), pixels), source == "a.jpg" ? 12 : 0) << source;
        EXPECT_LE(largestDifference(magick_.pixels("b.jpg"), pixels), 30) << source;
        EXPECT_NE(readFile(magick_ / "b.rtf").find(source == "a.jpg" ? "\\jpegblip" : "\\pngblip"), std::string::npos);
        if (!source.starts_with("a.t")) {
            EXPECT_EQ(readFile(inPivot("media/Image1" + source.substr(1))), readFile(magick_ / source));
        }
    }
}

TEST_F(PictureSources, TransparentPicturesStaySoInPngAndElseLandOnWhite) {
    magick_.make("-size 1x1 'xc:rgba(255,0,0,0.5)' xc:blue -append -orient RightTop rose:", "a.tif");
    ASSERT_EQ(load("a.tif"), S_OK);
    ASSERT_EQ(save("b.png"), S_OK);
    EXPECT_LE(largestDifference(magick_.pixels("b-1.png"), "\0\0\xFF\xFF\xFF\0\0\x80"s), 1);
    EXPECT_EQ(magick_.tell("b-2.png", "%[channels]"), "srgb");
    ASSERT_EQ(save("b.tif"), S_OK);
    EXPECT_LE(largestDifference(magick_.pixels("'b.tif[0]'"), "\0\0\xFF\xFF\xFF\x7F\x7F\xFF"s), 1);
}

TEST_F(PictureSources, ScanKeepsItsPagesPixelsAndResolutions) {
    const auto stripes = [](std::int32_t width, std::int32_t height, graphics::Resolution resolution) {
        Picture picture{Picture::bilevel, width, height};
        for (std::int32_t y = 0; y < height; ++y) picture.bytes.append(picture.rowSize(), static_cast<char>(y));
        return graphics::encodeTiffPage(picture, graphics::TiffCompression::lzw, resolution);
    };
    TargetFile scan(magick_ / "a.tif");
    graphics::TiffWriter writer(scan);
    writer.add(stripes(2480, 3508, {300, 300}));
    writer.add(stripes(72, 46, {204, 98}));
    scan.commit();

    ASSERT_EQ(load("a.tif"), S_OK) << reason();
    EXPECT_EQ(pageSizes(), " 11904 16838 508 676");
    ASSERT_EQ(save("b.png"), S_OK);
    EXPECT_EQ(
        magick_.tell(
            "-ping b-1.png b-2.png",
            "%w %h %[png:IHDR.bit-depth-orig] %[fx:round(2.54*s.resolution.x)] %[fx:round(2.54*s.resolution.y)];"),
        "2480 3508 1 300 300;72 46 1 204 98;");
    EXPECT_TRUE(readFile(magick_ / "b-1.png") == readFile(inPivot("media/Image1.png")));
    EXPECT_EQ(largestDifference(magick_.pixels("b-2.png"), magick_.pixels("'a.tif[1]'")), 0);
}

TEST_F(PictureSources, PageSizeHasLimits) {
    const std::pair<std::string, std::string> cases[] = {
        {"-size 60x30 -density 30", " 2880 1440"},
        {"-size 60x30 -density 29", " 900 450"},
        {"-size 60x30 -density 2401", " 900 450"},
        {"-size 3000x1000 -density 72", " 31635 10545"},
    };
    for (const auto& [size, twips] : cases) {
        magick_.make("-units PixelsPerInch " + size + " xc:", "a.jpg");
        ASSERT_EQ(load("a.jpg"), S_OK);
        EXPECT_EQ(pageSizes(), twips) << size;
    }
}

TEST_F(PictureSources, EveryOrientationIsTurnedUpright) {
    const std::string corners[] = {"TopLeft", "TopRight", "BottomRight", "BottomLeft",
                                   "LeftTop", "RightTop", "RightBottom", "LeftBottom"};
    std::string files, orientations;
    for (const std::string& corner : corners) {
        const std::string colors = corner.ends_with("Top") ? " -monochrome" : "";
        magick_.make("rose: -units PixelsPerInch -density 100x50 -orient " + corner + colors, corner + ".tif");
        files += corner + ".tif ";
        orientations += corner;
    }
    magick_.make(files, "a.tif");
    ASSERT_EQ(magick_.tell("a.tif", "%[orientation]"), orientations);
    ASSERT_EQ(load("a.tif"), S_OK);
    ASSERT_EQ(save("b.tif"), S_OK);
    const std::string upright = magick_.pixels("a.tif -auto-orient");
    EXPECT_EQ(largestDifference(magick_.pixels("b.tif"), upright), 0);
    EXPECT_EQ(largestDifference(magick_.pixels(inPivot("media/Image?.png")), upright), 0);
    EXPECT_EQ(magick_.tell("'b.tif[3-4]'", "%w %x %y;"), "70 100 50;46 50 100;");
}

TEST_F(PictureSources, CameraTellsItsOrientationInExif) {
    std::string jpeg = magick_.make("rose: -sampling-factor 1x1", "a.jpg");
    jpeg.insert(2,
                "\xFF\xE1\0\x22"
                "Exif\0\0MM\0*\0\0\0\x08\0\1\1\x12\0\3\0\0\0\1\0\6\0\0\0\0\0\0"s);
    writeFile(magick_ / "a.jpg", jpeg);
    ASSERT_EQ(load("a.jpg"), S_OK);
    ASSERT_EQ(save("b.png"), S_OK);
    EXPECT_EQ(pageSizes(), " 690 1050");
    const std::string upright = magick_.pixels("a.jpg -rotate 90");
    EXPECT_EQ(largestDifference(magick_.pixels("b.png"), upright), 0);
    EXPECT_LE(largestDifference(magick_.pixels(inPivot("media/Image1.jpg").string() + " -auto-orient"), upright), 20);
}

TEST_F(PictureSources, DamageFailsTheLoad) {
    for (const std::string name : {"a.png", "a.gif", "a.tga", "a.tif", "a.jpg"}) {
        const std::string bytes = magick_.make("rose:", name);
        writeFile(magick_ / name, bytes.substr(0, bytes.size() / 2));
        EXPECT_EQ(load(name), name == "a.jpg" ? S_OK : errorFileFormat) << name;
        writeFile(magick_ / name, bytes.substr(0, 30));
        EXPECT_EQ(load(name), errorFileFormat) << name;
        EXPECT_NE(reason(), "");
    }
    const std::string pages = magick_.make("rose: rose: rose:", "a.tif");
    writeFile(magick_ / "a.tif", pages.substr(0, pages.size() / 2));
    EXPECT_EQ(load("a.tif"), errorFileFormat);
    EXPECT_TRUE(reason().starts_with("page 2: ")) << reason();
}

TEST_F(PictureSources, PagesThatShareTheirPixelsCannotFillTheMemory) {
    const auto expectRefusal = [&](int pages) {
        std::string bytes = readFile(magick_ / "a.tif");
        const std::size_t first = numberAt(bytes, 4);
        const std::string directory = bytes.substr(first, 2 + 12 * numberAt(bytes, first, 2));
        std::string start;
        appendNumber(start, bytes.size());
        bytes.replace(4, 4, start);
        for (int page = 1; page <= pages; ++page) {
            bytes += directory;
            appendNumber(bytes, page < pages ? bytes.size() + 4 : 0);
        }
        writeFile(magick_ / "a.tif", bytes);
        EXPECT_EQ(load("a.tif"), errorFileFormat);
        EXPECT_TRUE(reason().ends_with("far larger than their file")) << reason();
    };
    magick_.make("-size 200x200 xc: +noise random -depth 8 -define tiff:endian=lsb", "a.tif");
    expectRefusal(1000);

    constexpr std::int32_t side = 15'000;
    Picture blank{Picture::bilevel, side, side};
    blank.bytes.assign(blank.rowSize() * side, '\xFF');
    TargetFile scan(magick_ / "a.tif");
    graphics::TiffWriter(scan).add(graphics::encodeTiffPage(blank, graphics::TiffCompression::fax));
    scan.commit();
    expectRefusal(100);
}

/// Requests a stop in the middle of a step that takes so long that it is asked again and again.
struct Stopper : ProgressListener {
    void OnProgressEx(std::int32_t, std::int32_t, std::int16_t&) override {
        if (++asked != 4) return;
        time = std::clock();
        stop.request_stop();
    }

    std::stop_source stop;
    std::clock_t time = 0;
    int asked = 0;
};

// Processor time doesn't depend on what else the machine does.
TEST_F(PictureSources, AStopEndsALongStep) {
    magick_.make("-size 1500x1500 gradient:red-blue -depth 8", "a.tga");
    const auto expectToStop = [&](const std::function<HRESULT(std::stop_token)>& call) {
        Stopper stopper;
        {
            const Subscription subscription = converter_->Subscribe(stopper);
            EXPECT_EQ(call(stopper.stop.get_token()), E_ABORT);
        }
        const std::clock_t end = std::clock();
        EXPECT_EQ(call({}), S_OK) << reason();
        EXPECT_LT(end - stopper.time, (std::clock() - end) / 2);
    };
    expectToStop([&](auto stop) { return converter_->LoadFromFile(magick_ / "a.tga", {}, "", stop); });
    expectToStop([&](auto stop) { return converter_->SaveToFile(magick_ / "b.png", {}, "", stop); });
}

}  // namespace
}  // namespace folioport::image
