/*
 * Checks the /JPXDecode filter on pictures from ImageMagick, on JP2 files put together box by box,
 * on damaged data and on fuzzed input. jp2File wraps a made codestream in header boxes, so that a
 * test can choose palette, color space and channel order by itself. A failed picture must give no
 * samples, and codeBlockMemory is checked separately, on coding parameters alone.
 */
#include "components/pdfreader/filters/pictures/jpx/codeBlockMemory.h"
#include "components/pdfreader/filters/pictures/pictureLimit.h"
#include "platform/files/bigEndian.h"
#include "tests/Magick.h"
#include "tests/components/pdfreader/filters/decoding.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

const std::string jpxFilter = "/Filter /JPXDecode";

std::string jp2Box(const std::string& type, const std::string& content) {
    std::string box;
    // The length counts its own 4 bytes and the 4 of the type.
    appendBigEndian(box, content.size() + 8);
    return box + type + content;
}

/// A file with these boxes in its header, whose components are the samples of a picture of 2 x 2 pixels.
std::string jp2File(const std::string& boxes, const std::string& picture) {
    return jp2Box("jP  ", "\r\n\x87\n") + jp2Box("jp2h", boxes) +
           jp2Box("jp2c", Magick().make("-size 2x2 " + picture, "made.j2k"));
}

std::string paletteJp2() {
    // The palette has 2 entries of 3 columns with 8 bits, "abc" and "xyz", and "cmap" sends
    // component 0 through each column. Every pixel is 1, so it becomes "xyz".
    return jp2File(jp2Box("pclr", "\0\2\3\7\7\7abcxyz"s) + jp2Box("cmap", "\0\0\1\0\0\0\1\1\0\0\1\2"s),
                   "xc:'gray(1)' -depth 8 -type Grayscale");
}

std::string fourTimes(const std::string& pixel) { return pixel + pixel + pixel + pixel; }

TEST(Jpx, GivesItsOwnColorsWithEightBits) {
    const Magick magick;
    const std::string noise = "-size 401x400 -seed 1 xc: +noise Random -depth 8";  // too much for one strip
    const struct {
        std::string picture, name;
        int components;
    } cases[] = {{"rose: -colorspace Gray", "gray.jp2", 1},
                 {"rose: -colorspace Gray -depth 4", "shallow.jp2", 1},
                 {"rose: -depth 16", "deep.jp2", 3},
                 {"rose: -alpha set", "opacity.jp2", 3},
                 {noise, "strips.j2k", 3},
                 {noise + " -extract 128x96", "tiles.jp2", 3}};
    for (const auto& [picture, name, components] : cases) {
        SCOPED_TRACE(name);
        const Chain chain(jpxFilter, magick.make(picture, name));
        const ImageParameters header = chain->imageParameters().value();
        const std::string samples = chain->readAll(everything);
        EXPECT_EQ(header.components, components);
        EXPECT_EQ(header.width * header.height * components, std::ssize(samples));
        // ImageMagick decodes the same file; rounding to 8 bits may differ by one level.
        EXPECT_LE(largestDifference(samples, magick.run(name + " -depth 8 " + (components == 1 ? "gray:-" : "rgb:-"))),
                  1);
        chain->rewind();
        chain->sourceStream()->skip(everything);  // it isn't needed again
        EXPECT_TRUE(chain->readAll(everything) == samples);
    }
}

TEST(Jpx, FollowsItsBoxes) {
    const std::string color = "xc:'rgb(100,128,178)' -depth 8";
    EXPECT_EQ(decoded(jpxFilter, paletteJp2()), fourTimes("xyz"));
    // With an /Indexed color space in the dictionary the indices themselves must come out, not the
    // palette's colors.
    EXPECT_EQ(decoded(jpxFilter + "/ColorSpace [/Indexed /DeviceRGB 1 (......)]", paletteJp2()), fourTimes("\1"));
    // Color space 18 is sYCC, so the samples are Y 100, Cb 128 and Cr 178. Red is 100 + 1.402 * 50
    // = 170, green 100 - 0.714 * 50 = 64 and blue 100.
    EXPECT_EQ(decoded(jpxFilter, jp2File(jp2Box("colr", "\1\0\0\0\0\0\x12"s), color)), fourTimes("\xAA\x40\x64"));
    // Component 0 is declared the third color and component 2 the first, so 100, 128, 178 comes
    // out reversed.
    EXPECT_EQ(decoded(jpxFilter, jp2File(jp2Box("cdef", "\0\3\0\0\0\0\0\3\0\1\0\0\0\2\0\2\0\0\0\1"s), color)),
              fourTimes("\xB2\x80\x64"));
}

TEST(Jpx, NeedsNoEndMark) {
    const std::string whole = Magick().make("rose:", "made.j2k");
    EXPECT_EQ(decoded(jpxFilter, whole.substr(0, whole.size() - 2)), decoded(jpxFilter, whole));
}

TEST(Jpx, IsEmptyWhenItFails) {
    const std::string sound = Magick().make("rose:", "made.j2k");
    std::string huge = sound;
    // Width and height of the picture, then of its tiles, which makes a single tile of 20,000 x
    // 20,000 pixels.
    for (const int place : {8, 12, 24, 28}) putBigEndian(huge, place, 20'000);
    for (const std::string& file : {""s, "no picture at all"s, sound.substr(0, 50), sound.substr(0, 500), huge}) {
        const Chain chain(jpxFilter, file);
        EXPECT_EQ(chain->readByte(), Stream::end);
        EXPECT_TRUE(chain->failed());
    }
}

TEST(Jpx, CountsTheMemoryOfTinyBlocksAndManyLayers) {
    const jpx::Layout layout{.width = 4000, .height = 4000, .tileWidth = 4000, .tileHeight = 4000, .components = 3};
    // 20 layers, 5 decomposition levels and blocks of 64 x 64, since a stored 4 means 2 to the
    // power of 4 + 2.
    const std::string usual = "\xFF\x52\0\x0C\0\0\0\x14\0\5\4\4\0\1"s;
    const std::string manyLayers = "\xFF\x52\0\x0C\0\0\xFF\xFF\0\5\4\4\0\1"s;
    // Sets precincts of 2 x 2 samples for component 0, which at 4000 x 4000 means 2000 * 2000 = 4
    // million of them at full resolution.
    const std::string tinyPrecincts = "\xFF\x53\0\x0B\0\1\1\4\4\0\1\x11\x11"s;
    // Without its last byte the segment is incomplete and must not count.
    EXPECT_LT(jpx::codeBlockMemory(usual + tinyPrecincts.substr(0, 12), layout), 16 << 20);
    EXPECT_GT(jpx::codeBlockMemory(manyLayers, layout), mostPictureMemory);
    // The whole segment counts even when other bytes stand before it.
    EXPECT_GT(jpx::codeBlockMemory(usual + "data" + tinyPrecincts, layout), mostPictureMemory);
}

TEST(Fuzz, Jpx) {
    const Magick magick;
    const std::string small = magick.make("rose: -sample 9x7 -alpha set", "small.jp2");
    // Keeps the marker that starts the tile's data, but none of the data.
    const std::string cutBeforeTileData = small.substr(0, small.find("\xFF\x93") + 2);
    const std::vector<std::string> seeds = {
        paletteJp2(),
        small,
        cutBeforeTileData,
        magick.make("rose: -sample 12x12 -extract 8x8", "tiles.j2k"),
        magick.make("rose: -sample 3x140! -colorspace Gray", "tall.j2k"),
        magick.make("rose: -sample 8x140! -colorspace Gray -extract 8x40", "tallTiles.j2k")};
    fuzz(seeds, 300, [](std::string_view input) {
        const Chain chain(jpxFilter, std::string(input));
        const ImageParameters header = chain->imageParameters().value_or(ImageParameters());
        // Computed as double, so that sizes from a damaged header cannot overflow.
        const double size = 1.0 * header.width * header.height * header.components;
        if (size > 1 << 16) return;
        EXPECT_TRUE(chain->skip(everything) == size || chain->failed());
        // A long file is decoded in strips.
        if (header.height > 64) Chain(jpxFilter, std::string(input).append(1 << 20, 0))->skip(everything);
    });
}

}  // namespace
}  // namespace folioport::pdfreader
