/*
 * Checks the encoders and decoders of PNG, GIF, TGA and TIFF against ImageMagick, which makes the
 * input files and reads the written ones. Both sides are brought to one string with four bytes,
 * red, green, blue and alpha, for a pixel, so that largestDifference can compare them however a
 * picture is packed. Within a test a file made under a name replaces the earlier one, so a
 * reference must be read before its name is used again. Some TIFF and TGA bytes are set by hand,
 * where the test needs an exact layout.
 */
#include <gtest/gtest.h>

#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/pictures/tiff/TiffWriter.h"
#include "graphics/pictures/tiff/decodeTiff.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "tests/Magick.h"

using namespace folioport;
using namespace folioport::graphics;
using namespace std::string_literals;

namespace {

/// Judges picture files by what ImageMagick reads in them. Its "rose:" is a photograph of 70 × 46 pixels.
class PictureFiles : public testing::Test {
protected:
    static std::string pixelsOf(const Frame& frame) { return {frame.pixels.begin(), frame.pixels.end()}; }
    // Goes through PNG, so the TIFF and TGA tests that call this also rely on encodePng, which
    // EncodersLoseNothing compares with ImageMagick.
    static std::string pixelsOf(const Picture& picture) { return pixelsOf(decodePicture(encodePng(picture))); }

    // Leaves rose.png behind as the reference for the returned picture. A second call overwrites
    // it.
    Picture rose(const std::string& changes) {
        return packPixels(decodePicture(magick.make("rose: " + changes, "rose.png")));
    }

    // Only a Failure with the code for a bad file format counts. Another code gives false, and any
    // other exception passes through and fails the test.
    static bool isRefused(const std::function<void()>& decode) try {
        decode();
        return false;
    } catch (const Failure& failure) {
        return failure.code() == errorFileFormat;
    }

    Magick magick;
};

// In the 30 leftmost columns alpha becomes 0.6, which is 153 of 255.
const std::string halfClear = "-alpha set -channel A -fx 'i < 30 ? 0.6 : 1' +channel";

}  // namespace

TEST_F(PictureFiles, EncodersLoseNothing) {
    // Without captures, the lambdas convert to the one function pointer type that Case holds.
    const auto png = [](const Picture& picture) { return encodePng(picture); };
    const auto gif = [](const Picture& picture) { return encodeGif(picture); };
    const auto tga = [](const Picture& picture) { return encodeTga(picture); };
    struct Case {
        std::string changes;
        Picture::Format format;
        std::string (*encode)(const Picture&);
        std::string name;
    };
    // The GIF cases stay within 256 colours, since more couldn't come back unchanged. The 500 × 10
    // TGA has 300 red pixels at the right of each row, more than the 128 that one TGA run can
    // count.
    const Case cases[] = {
        {"-monochrome", Picture::bilevel, png, "a.png"},
        {"-colorspace gray", Picture::gray, png, "a.png"},
        {"", Picture::rgb, png, "a.png"},
        {halfClear, Picture::rgba, png, "a.png"},
        {"-colors 20 " + halfClear, Picture::rgba, png, "a.png"},
        {"-colors 200", Picture::rgb, gif, "a.gif"},
        {"-colorspace gray", Picture::gray, gif, "a.gif"},
        {"-fill red -colorize 100", Picture::rgb, gif, "a.gif"},
        {"-resize 200x9! -background red -extent 500x10", Picture::rgb, tga, "a.tga"},
        {"-colorspace gray", Picture::gray, tga, "a.tga"},
    };
    for (const Case& entry : cases) {
        const Picture picture = rose(entry.changes + " -depth 8");
        EXPECT_EQ(picture.format, entry.format) << entry.changes;
        writeFile(magick / entry.name, entry.encode(picture));
        EXPECT_EQ(largestDifference(magick.pixels(entry.name), magick.pixels("rose.png")), 0)
            << entry.name << " " << entry.changes;
    }
}

// Beyond 64 MB rows are packed in steps.
TEST_F(PictureFiles, AHugePngKeepsItsPixels) {
    Picture picture{Picture::gray, 9000, 8000, std::string(72'000'000, 0)};
    // Nine steps of 997 make 8973, 27 less than a row, so the marked columns shift from row to row
    // and a misplaced row shows.
    for (std::size_t index = 0; index < picture.bytes.size(); index += 997) {
        picture.bytes[index] = static_cast<char>(index);
    }
    // EXPECT_TRUE keeps a failure from printing both strings of 72 million bytes.
    EXPECT_TRUE(decodePixels(encodePng(picture)).bytes == picture.bytes);
}

TEST_F(PictureFiles, GifMakesAPaletteThatKeepsPaperWhite) {
    // The inner border has 1260 pixels of #fdfdfd and the outer one 276 of white. A palette entry
    // that averaged the two would no longer be white.
    const Picture picture = rose("-bordercolor '#fdfdfd' -border 5 -bordercolor white -border 1");
    writeFile(magick / "a.gif", encodeGif(picture));
    const std::string pixels = magick.pixels("a.gif");
    EXPECT_EQ(pixels.substr(0, 4), "\xFF\xFF\xFF\xFF");
    EXPECT_LT(largestDifference(pixels, magick.pixels("rose.png")), 24);
}

TEST_F(PictureFiles, TiffHoldsPagesOfEveryKind) {
    // Each call replaces rose.png, so the pages are later compared with the pictures themselves.
    // The wide one gives LZW 2000 × 100 × 3 = 600,000 bytes to pack.
    const Picture bits = rose("-monochrome"), gray = rose("-colorspace gray -depth 8"),
                  wide = rose("-resize 2000x100!");
    {
        // The block ends the writer and the target before ImageMagick opens the file.
        TargetFile target(magick / "a.tif");
        TiffWriter writer(target);
        writer.add(encodeTiffPage(bits, TiffCompression::fax, {204, 98}));
        writer.add(encodeTiffPage(gray, TiffCompression::none, {96, 96}));
        writer.add(encodeTiffPage(wide, TiffCompression::lzw, {300, 300}));
        target.commit();
    }
    // For each page this tells compression, depth and both resolutions, so it also proves the
    // order of the pages.
    EXPECT_EQ(magick.tell("a.tif", "%C %z %x %y;"), "Group4 1 204 98;None 8 96 96;LZW 8 300 300;");
    EXPECT_EQ(largestDifference(magick.pixels("a.tif"), pixelsOf(bits) + pixelsOf(gray) + pixelsOf(wide)), 0);
}

TEST_F(PictureFiles, DecodesEveryKindOfTiffPage) {
    // Neither tiles nor strips fit the picture evenly: three tiles of 32 cover 96 columns where 70
    // are needed, and strips of 7 rows leave 4 for the last one.
    const std::pair<std::string, Picture::Format> cases[] = {
        {"-monochrome -compress fax", Picture::bilevel},
        {"-monochrome -compress group4 -define tiff:tile-geometry=32x32", Picture::bilevel},
        {"-colorspace gray -depth 8 -compress rle", Picture::gray},
        {"-colorspace gray -depth 16 -define tiff:endian=msb", Picture::gray},
        {"-compress zip", Picture::rgb},
        {"-colors 16 -type palette -define tiff:rows-per-strip=7 -orient BottomLeft", Picture::rgb},
        {"-interlace plane -define tiff:rows-per-strip=7", Picture::rgb},
        {"-compress lzw -define tiff:tile-geometry=32x16", Picture::rgb},
        {"-compress jpeg", Picture::rgb},
        {"-depth 12", Picture::rgb},
        {"-define quantum:format=floating-point -depth 32 -compress zip", Picture::rgb},
        {"-colorspace gray " + halfClear, Picture::rgba},
        {"-colorspace cmyk -depth 16 " + halfClear, Picture::rgba},
        {"-interlace plane " + halfClear, Picture::rgba},
    };
    for (const auto& [changes, format] : cases) {
        const std::string bytes = magick.make("rose: " + changes, "a.tif");
        const Picture picture = decodeTiffPage(bytes, tiffPages(bytes).at(0));
        EXPECT_EQ(picture.format, format) << changes;
        // Two levels are allowed for rounding, as when CMYK or deeper samples become 8-bit RGB.
        EXPECT_LE(largestDifference(pixelsOf(picture), magick.pixels("a.tif -colorspace sRGB")), 2) << changes;
        EXPECT_LE(largestDifference(pixelsOf(picture), pixelsOf(decodePicture(bytes))), 0) << changes;
    }
}

TEST_F(PictureFiles, ThumbnailsAreNoPagesAndARingEndsTheList) {
    std::string bytes = magick.make("-size 3x1 xc: -size 2x1 xc: -size 5x1 xc: -define tiff:endian=lsb", "a.tif");
    // Captures bytes by reference, so a second call sees the changes made below.
    const auto widths = [&] {
        std::vector<int> all;
        for (const TiffDirectory& page : tiffPages(bytes)) all.push_back(decodeTiffPage(bytes, page).width);
        return all;
    };
    const std::vector<TiffDirectory> pages = tiffPages(bytes);
    ASSERT_EQ(widths(), (std::vector{3, 2, 5}));

    ASSERT_EQ(numberAt(bytes, pages[1].position() + 2, 2), 254u);  // the kind of picture
    // The first entry follows a count of two bytes. Its tag, type and number take 2 + 2 + 4 bytes,
    // so its value starts at 2 + 8 = 10; the lowest bit marks a reduced copy of another page.
    bytes[pages[1].position() + 10] = 1;
    // The four bytes after the last directory point to the next one. They get the header's offset
    // of the first directory, so a reader that didn't notice the ring would go round forever.
    bytes.replace(pages[2].position() + pages[2].size(), 4, bytes, 4, 4);
    EXPECT_EQ(widths(), (std::vector{3, 5}));
}

TEST_F(PictureFiles, DecodesEveryKindOfTga) {
    for (const std::string& changes : {""s, "-compress rle"s, "-colorspace gray -compress rle"s, "-colors 50"s,
                                       "-colors 50 -compress rle"s, halfClear, "-orient TopLeft"s}) {
        const std::string bytes = magick.make("rose: " + changes, "a.tga");
        // The reference is turned upright, as the decoder is expected to return the top row first
        // whatever order the file has.
        EXPECT_EQ(largestDifference(pixelsOf(decodeTga(bytes)), magick.pixels("a.tga -auto-orient")), 0) << changes;
        EXPECT_TRUE(isRefused([&] { decodeTga(bytes.substr(0, bytes.size() / 2)); })) << changes;
    }
    // Twelve bytes of header for an uncompressed true-colour picture; the rest starts with width
    // and height, low byte first, then depth and descriptor.
    const auto twoPixels = [](const std::string& rest) { return "\0\0\2\0\0\0\0\0\0\0\0\0"s + rest; };
    const std::string blueAndRed = "\0\0\xFF\xFF\xFF\0\0\xFF"s;
    // From the bottom, with five bits for a channel; from the right, with a fourth byte that is no alpha.
    EXPECT_EQ(pixelsOf(decodeTga(twoPixels("\1\0\2\0\x10\0"
                                           "\0\x7C\x1F\0"s))),
              blueAndRed);
    // The descriptor 0x10 starts at the right and declares no alpha bits, so the zeros in the
    // fourth bytes must not make the pixels transparent.
    EXPECT_EQ(pixelsOf(decodeTga(twoPixels("\2\0\1\0\x20\x10"
                                           "\0\0\xFF\0\xFF\0\0\0"s))),
              blueAndRed);
    // The header claims 12288 × 12288 pixels of three bytes, about 453 million bytes, but only one
    // pixel follows.
    EXPECT_TRUE(isRefused([&] { decodeTga(twoPixels("\0\x30\0\x30\x18\0abc"s)); }));
}

TEST_F(PictureFiles, TellsResolutions) {
    struct Case {
        std::string changes;
        std::string name;
        Resolution resolution;
    };
    // PNG stores whole pixels per metre: 300 per inch becomes 11811, which is 299.9994 when turned
    // back, yet exactly 300 is expected. 100 per centimetre are 254 per inch, and without a unit
    // the resolution stays at its default.
    const Case cases[] = {{"-units PixelsPerInch -density 300x150", "a.png", {300, 150}},
                          {"-units PixelsPerInch -density 300x150", "a.jpg", {300, 150}},
                          {"-units PixelsPerInch -density 204x97.5", "a.tif", {204, 97.5}},
                          {"-units PixelsPerCentimeter -density 100", "a.jpg", {254, 254}},
                          {"-units PixelsPerCentimeter -density 100", "a.tif", {254, 254}},
                          {"-units undefined -density 100", "a.tif", {}},
                          {"", "a.jpg", {}}};
    for (const Case& entry : cases) {
        const Resolution resolution = pictureInfo(magick.make("rose: " + entry.changes, entry.name))->resolution;
        EXPECT_DOUBLE_EQ(resolution.x, entry.resolution.x) << entry.name << " " << entry.changes;
        EXPECT_DOUBLE_EQ(resolution.y, entry.resolution.y) << entry.name << " " << entry.changes;
    }
}
