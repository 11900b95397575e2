/*
 * Checks how PDF images become pictures, and compares the results as short texts. The fixture
 * holds a small document with masks, a resource dictionary and the caches for colours and images;
 * its helpers build an image stream, read it and describe the picture with its mask. The tests
 * cover formats, missing data, masks, JPEG data passed on, data kept for a new PDF, thinning,
 * cancelling and decoding cost. Separate tests look at the colour map, the image cache and the
 * conversion of inks, and damaged images come last.
 */
#include <random>

#include "components/pdfreader/colors/ColorCache.h"
#include "components/pdfreader/content/GrResources.h"
#include "components/pdfreader/images/GrImage.h"
#include "components/pdfreader/images/GrImageColorMap.h"
#include "components/pdfreader/images/ImageCache.h"
#include "components/pdfreader/images/convertInks.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "interfaces/drawing/PdfCoding.h"
#include "platform/object/Failure.h"
#include "tests/Magick.h"
#include "tests/components/pdfreader/PdfText.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

/// Colours, "Decode" and parameters.
std::string described(const PdfCoding& coding) {
    std::string text = coding.filter + format(" {0:d}", coding.components);
    // A palette byte shows only whether it is zero: FF 00 00 00 80 00 becomes 100010.
    for (const char byte : coding.palette) text += byte == '\0' ? '0' : '1';
    for (const double limit : coding.decode) text += format(" {0:g}", limit);
    for (const auto& [key, value] : coding.parameters) {
        text += ' ' + key;
        std::visit([&](std::int32_t number) { text += format("={0:d}", number); }, value);
    }
    return text;
}

/// Format, size and bytes; of one bit a pixel, the bits. The mask follows behind "under".
std::string described(const std::shared_ptr<const Picture>& picture) {
    if (!picture) return "nothing";
    if (picture->coding)
        return described(*picture->coding) + (picture->mask ? " under " + described(picture->mask) : "");
    // Indexed by the format, so the order must match that of the enumerators.
    constexpr const char* formats[] = {"file", "stencil", "bilevel", "gray", "rgb"};
    std::string text = formats[picture->format] + format(" {0:d}x{1:d}", picture->width, picture->height);
    // The bytes of a "file" picture are an encoded file without pixel rows, so just its name and
    // size are shown.
    for (std::int32_t y = 0; picture->format != Picture::file && y < picture->height; ++y) {
        const Bytes row = bytesOf(picture->bytes).subspan(y * picture->rowSize(), picture->rowSize());
        text += ' ';
        if (picture->format == Picture::gray || picture->format == Picture::rgb) {
            for (const std::uint8_t byte : row) text += {"0123456789ABCDEF"[byte / 16], "0123456789ABCDEF"[byte % 16]};
        } else {
            // The leftmost pixel is the highest bit of a byte; the shift binds tighter than the
            // "&". Reading stops at the width, so padding bits do not show.
            for (std::int32_t x = 0; x < picture->width; ++x) text += row[x / 8] & 0x80 >> x % 8 ? '1' : '0';
        }
    }
    return picture->mask ? text + " under " + described(picture->mask) : text;
}

// Both pixels are alike, which lets the colour come back from the lossy coding with the exact
// values that the tests expect.
std::string jpegOf(Picture::Format format, std::string pixel) {
    Picture picture{format, 2, 1, pixel + pixel};
    return graphics::encodeJpeg(picture);
}

/// Images that may refer to some masks, and to the colour space "Own".
class Images : public testing::Test {
protected:
    // The document's reference table goes along so that entries such as "/SMask 3 0 R" can be
    // resolved.
    PdfObject imageOf(const std::string& entries, std::string data) const {
        return streamObject("<<" + entries + ">>", std::move(data), &document_.xrefTable());
    }
    // Reads within one test share the caches, so a second read of the same object may get the
    // picture made before.
    GrImage read(const PdfObject& image, std::stop_token stop = {}, const graphics::Workload& work = {}) {
        return {image, GrImage::Origin::object, resources_, colors_, images_, std::move(stop), work};
    }
    std::shared_ptr<const Picture> pictureOf(const PdfObject& image, std::stop_token stop = {}) {
        return read(image, std::move(stop)).picture();
    }
    std::optional<std::size_t> lengthOf(const std::string& entries) {
        return unfilteredImageLength(parsed("<<" + entries + ">>").asDict(), resources_, colors_);
    }

    struct Case {
        std::string entries, data, picture;
    };
    void expectPictures(std::initializer_list<Case> cases) {
        for (const auto& [entries, data, picture] : cases) {
            EXPECT_EQ(described(pictureOf(imageOf(entries, data))), picture) << entries;
        }
    }

private:
    // The given objects are numbered from 3. Some are wrong on purpose: 7 claims 9x9 gray but
    // holds a 2x1 RGB JPEG, 8 names an unknown filter, and 10 is its own mask.
    const PdfDocument document_ = opened(
        onePageFile("", {
                            streamText("/W 1 /H 1 /BPC 8 /CS [/CalGray << >>] /D [1 0]", "\x40"),              // 3
                            streamText("/W 4 /H 2 /ImageMask true", "\x30\x50"),                               // 4
                            streamText("/W 1 /H 1 /BPC 8 /CS /RGB", "\x40\x40\x40"),                           // 5
                            streamText("/W 3 /H 1 /BPC 8 /CS /G", "\xFF\xFF\xFF"),                             // 6
                            streamText("/W 9 /H 9 /CS /G /F /DCT", jpegOf(Picture::rgb, "\x80\x80\x80")),      // 7
                            streamText("/W 1 /H 1 /BPC 8 /CS /G /F /Unknown", "\x40"),                         // 8
                            streamText("/FunctionType 4 /Domain [0 1 0 1] /Range [0 1 0 1 0 1]", "{exch 1}"),  // 9
                            streamText("/W 2 /H 1 /BPC 1 /CS /G /SMask 10 0 R", "\x40"),                       // 10
                            streamText("/W 2 /H 1 /BPC 8 /CS /G /F /Fl", "x\x9C\x73\x74\x02\0\0\xC6\0\x84"s),  // 11
                        }));
    // The palette is one byte short of two RGB entries; the missing byte counts as 0, so entry 1
    // is 008000.
    const PdfObject resourceDictionary_ = parsed("<< /ColorSpace << /Own [/Indexed /DeviceRGB 1 <FF00000080>] >> >>");
    // Built from the dictionary above, which must therefore be declared first.
    const GrResources resources_{resourceDictionary_};
    ColorCache colors_;
    ImageCache images_;
};

// RGB whose components agree becomes gray, and pure black and white becomes bilevel. Decode
// applies first: the 4-bit samples 1, 2 and 15 under [1 0 0 1 0 0.2] give EE, 22 and 33. A Decode
// of the wrong length is ignored, and palette indexes are clamped, so -254 means entry 0. A
// stencil's 1 marks a painted pixel, which is a 0 in the data unless Decode swaps them.
TEST_F(Images, TakeTheSmallestFormatThatLosesNothing) {
    expectPictures({
        {"/Width 2.0 /Height 1 /BitsPerComponent 8 /ColorSpace /DeviceRGB", "ABCDEF", "rgb 2x1 414243444546"},
        {"/W 2 /H 1 /BPC 8 /CS /RGB", "AAABBB", "gray 2x1 4142"},
        {"/W 1 /H 2 /BPC 8 /CS /RGB", "\0\0\0\xFF\xFF\xFF"s, "bilevel 1x2 0 1"},
        {"/W 1 /H 1 /BPC 4 /CS /RGB /D [1 0 0 1 0 0.2]", "\x12\xF0", "rgb 1x1 EE2233"},
        {"/W 3 /H 2 /BPC 2 /CS /G", "\x18\xE4", "gray 3x2 0055AA FFAA55"},
        {"/W 2 /H 1 /BPC 16 /CS /G", "\x80\x00\x20\xFF"s, "gray 2x1 8020"},
        {"/W 1 /H 1 /BPC 8 /CS /G /D [1 0 1 0]", "\x20", "gray 1x1 20"},
        {"/W 9 /H 1 /BPC 1 /CS /G /D [1 0]", "\x0F\x80", "bilevel 9x1 111100000"},
        {"/W 2 /H 1 /BPC 1 /CS [/I /RGB 1 <FFFFFF000000>]", "\x40", "bilevel 2x1 10"},
        {"/W 2 /H 1 /BPC 1 /CS /Own", "\x40", "rgb 2x1 FF0000008000"},
        {"/W 2 /H 1 /BPC 8 /CS /Own /D [1 -254]", "\x00\xFF"s, "rgb 2x1 008000FF0000"},
        {"/W 2 /H 1 /BPC 1 /CS /CMYK /D [0 1 0 1 0 1 1 0]", "\x09", "rgb 2x1 231F2000ADEF"},
        {"/W 1 /H 1 /BPC 8 /CS [/Lab << /Range [0 0 0 0] >>]", "\x80\x10\x20", "gray 1x1 6E"},
        {"/W 3 /H 1 /BPC 8 /CS [/DeviceN [/A /B] /RGB 9 0 R]", "ABABCD", "rgb 3x1 4241FF4241FF4443FF"},
        {"/W 4 /H 1 /IM true", "\x30", "stencil 4x1 1100"},
        {"/W 4 /H 1 /IM true /D [1.0 0.0]", "\x30", "stencil 4x1 0011"},
    });
}

// Missing samples turn white in gray images and unpainted in stencils. With no data at all, or
// entries that cannot be used, there is no picture; the huge size would overflow 32-bit
// arithmetic.
TEST_F(Images, ShowAsFarAsTheyCan) {
    expectPictures({
        {"/W 2 /H 5 /BPC 8 /CS /G", "ABC", "gray 2x5 4142 43FF FFFF FFFF FFFF"},
        {"/W 2 /H 4 /IM true", "\x40", "stencil 2x4 10 00 00 00"},
        {"/W 1 /H 1 /BPC 8 /CS /G", "", "nothing"},
        {"/W 0 /H 1 /BPC 8 /CS /G", "A", "nothing"},
        {"/W 1 /H 1 /BPC 17 /CS /G", "ABC", "nothing"},
        {"/W 1 /H 1 /BPC 8", "A", "nothing"},
        {"/W 1 /H 1 /BPC 8 /CS /Pattern", "A", "nothing"},
        {"/W 1 /H 1 /BPC 8 /IM true", "A", "nothing"},
        {"/W 2147483647 /H 2147483647 /BPC 16 /CS /CMYK", "A", "nothing"},
    });
}

// A soft mask wins over Mask, and a mask's own mask is ignored. In a colour key's mask 0 hides a
// pixel, which takes all components within their ranges: 65 66 67 is hidden, while 68 69 70 is
// not, as 69 exceeds 66. Keys are compared at full depth, so the 16-bit sample "AB", 16706, lies
// within 16700 to 16710 although the picture keeps one byte.
TEST_F(Images, GetTheirMasksOrDoWithout) {
    const std::string two = "/W 2 /H 1 /BPC 8 /CS /G ";
    expectPictures({
        {two + "/SMask 3 0 R /Mask [65 65]", "AB", "gray 2x1 4142 under gray 1x1 BF"},
        {two + "/Mask 4 0 R", "AB", "gray 2x1 4142 under bilevel 4x2 1100 1010"},
        {two + "/SMask 7 0 R", "AB", "gray 2x1 4142 under gray 2x1 8080"},
        {two + "/SMask 10 0 R", "AB", "gray 2x1 4142 under bilevel 2x1 01"},
        {"/W 2 /H 1 /BPC 8 /CS /RGB /Mask [65 70 0 66 0 255]", "ABCDEF", "rgb 2x1 414243444546 under bilevel 2x1 01"},
        {"/W 2 /H 1 /BPC 1 /CS /G /Mask [1 1]", "\x40", "bilevel 2x1 01 under bilevel 2x1 10"},
        {"/W 2 /H 1 /BPC 16 /CS /G /Mask [16700 16710]", "ABCD", "gray 2x1 4143 under bilevel 2x1 01"},
    });
    const std::string halfRed = Magick().make("-size 2x1 xc:'rgba(255,0,0,0.5)'", "made.jp2");
    const std::string redPixels = "rgb 2x1 FF0000FF0000";
    // Transparency inside the JPEG 2000 data is used only if SMaskInData asks for it, and then
    // goes before Mask.
    expectPictures({{"/F /JPXDecode", halfRed, redPixels},
                    {"/F /JPXDecode /SMaskInData 1 /Mask 4 0 R", halfRed, redPixels + " under gray 2x1 7F7F"}});
    // None of these leaves a mask: wrong colours, wholly opaque, unknown filter, not an image
    // mask, half a range, and a range that no sample meets.
    for (const char* idle :
         {"/SMask 5 0 R", "/SMask 6 0 R", "/SMask 8 0 R", "/Mask 3 0 R", "/Mask [65]", "/Mask [0 9]"}) {
        expectPictures({{two + idle, "AB", "gray 2x1 4142"}});
    }
}

// The JPEG goes through unchanged if the dictionary adds nothing to its colours; its own size and
// component count override the entries. Decode, a colour key, a palette or a ColorTransform
// against the file's coding forces decoding. With ColorTransform 0 the stored 40 80 80 is shown as
// RGB.
TEST_F(Images, PassAJpegWhoseFileAloneGivesTheColors) {
    const std::string gray = jpegOf(Picture::gray, "\x40"), rgb = jpegOf(Picture::rgb, "\x40\x40\x40");
    const std::string jpeg = "/W 7 /H 7 /BPC 8 /Filter /DCTDecode ";
    EXPECT_EQ(pictureOf(imageOf(jpeg + "/CS /RGB", rgb))->bytes, rgb);
    expectPictures({
        {jpeg + "/CS [/CalGray << >>] /D [0 1] /SMask 3 0 R", gray, "file 2x1 under gray 1x1 BF"},
        {jpeg + "/CS /CMYK", rgb, "file 2x1"},
        {jpeg + "/CS /G /D [1 0]", gray, "gray 2x1 BFBF"},
        {jpeg + "/CS /G /Mask [60 70]", gray, "gray 2x1 4040 under bilevel 2x1 00"},
        {jpeg + "/CS /Own", gray, "rgb 2x1 008000008000"},
        {jpeg + "/CS /RGB /DecodeParms << /ColorTransform 0 >>", rgb, "rgb 2x1 408080408080"},
    });
}

// Outer ASCIIHex is peeled off and the Flate data kept with the parameters at its own place in the
// array. Colour keys, unfiltered data and streams that end early are decoded instead: the cut
// Flate data yields one pixel, and the JPEG without its last two bytes remains a plain file.
TEST_F(Images, KeepTheirDataForANewPdfWhereThatCanSayWhatTheyMean) {
    const std::string inks = jpegOf(Picture::rgb, "\x40\x40\x40");
    const std::string flate = "x\x9C\x73\x74\x02\0\0\xC6\0\x84"s, two = "/W 2 /H 1 /BPC 8 ";  // "AB"
    const std::vector<Case> cases{
        {"/Filter /DCTDecode /CS /CMYK /D [1 0 1 0 1 0] /DecodeParms << /ColorTransform 0 >>", inks,
         "DCTDecode 3 1 0 1 0 1 0 ColorTransform=0"},
        {"/Filter /DCTDecode", inks.substr(0, inks.size() - 2), "file 2x1"},
        {two + "/CS /G /Filter [/ASCIIHexDecode /FlateDecode] /DecodeParms [null << /Predictor 1 >>] /SMask 11 0 R",
         "789C7374020000C60084>", "FlateDecode 1 Predictor=1 under FlateDecode 1"},
        {"/W 16 /H 1 /BPC 1 /CS /Own /Filter /FlateDecode", flate, "FlateDecode 1100010"},
        {two + "/CS /G /Filter /FlateDecode /Mask [65 65]", flate, "gray 2x1 4142 under bilevel 2x1 01"},
        {two + "/CS /G /Filter /FlateDecode", flate.substr(0, 4), "gray 2x1 41FF"},
        {two + "/CS /G", "AB", "gray 2x1 4142"},
    };
    for (const auto& [entries, data, picture] : cases) {
        const PdfObject image = imageOf(entries, data);
        EXPECT_EQ(described(read(image).pictureForPdf()), picture) << entries;
        // Reading the same image for display afterwards must not return the coded form, even
        // though both reads share a cache.
        EXPECT_EQ(pictureOf(image)->coding, nullptr);
    }
}

// Every second pixel of every second row is kept, and an odd size rounds up: 16385 becomes 8193,
// and "ABCDE" leaves A, C, E and then white.
TEST_F(Images, AreThinnedOutWhenHuge) {
    const auto gray = pictureOf(imageOf("/W 16385 /H 16385 /BPC 8 /CS /G", "ABCDE"));
    EXPECT_EQ(std::pair(gray->width, gray->height), std::pair(8193, 8193));
    EXPECT_EQ(gray->bytes.substr(0, 4), "ACE\xFF");

    // Source rows take 5800 bytes, so the last byte given, at 11600, opens the third row, which
    // becomes the second row of the result. Taking every other bit of 22 88 gives 01011010,
    // inverted for a stencil A5. From 0F come 0011 and so C0, and the missing data behind it stays
    // unpainted.
    const auto bits = pictureOf(imageOf("/W 46400 /H 46400 /IM true", "\x22\x88" + std::string(11'598, '\0') + "\x0F"));
    EXPECT_EQ(std::pair(bits->width, bits->height), std::pair(23200, 23200));
    EXPECT_EQ(bits->bytes.substr(0, 2) + bits->bytes.substr(2900, 2), "\xA5\xFF\xC0\x00"s);
    // A narrow image of extreme height must be thinned as well, since its rows alone would be too
    // many.
    EXPECT_LT(pictureOf(imageOf("/W 8 /H 2147483647 /IM true", "A"))->height, 8 << 20);
}

// A stopped read throws and leaves nothing behind that would spoil the next one. The later reads
// return the same picture object, so it was made once.
TEST_F(Images, AreMadeOnceButNotAfterAStop) {
    const PdfObject image = imageOf("/W 2 /H 1 /BPC 8 /CS /G /F /AHx", "4142>");
    std::stop_source stop;
    stop.request_stop();
    EXPECT_THROW(pictureOf(image, stop.get_token()), Cancelled);
    const auto picture = pictureOf(image);
    EXPECT_EQ(described(picture), "gray 2x1 4142");
    EXPECT_EQ(pictureOf(image), picture);
}

TEST_F(Images, CostWhatTheirDecodersDo) {
    // The budget is far larger than needed, so that what was used can be found by subtraction.
    const auto costOf = [&](const std::string& entries, const std::string& data) {
        constexpr double most = 1e12;
        graphics::Workload work;
        work.restart(most, "");
        const PdfObject image = imageOf("/W 512 /H 512 " + entries, data);
        EXPECT_TRUE(read(image, {}, work).picture());
        return most - work.remaining();
    };
    std::string noise(3 * 512 * 512, 0);
    std::ranges::generate(noise, std::mt19937());
    // Unfiltered data must cost the same whatever its bytes; the generator has its default seed,
    // so the noise repeats from run to run.
    EXPECT_EQ(costOf("/BPC 8 /CS /RGB", std::string(noise.size(), 0)), costOf("/BPC 8 /CS /RGB", noise));

    const std::string size = "\0\0\2\0\0\0\2\0"s, page = "\0\0\0\0\x30\0\1\0\0\0\x13"s + size + std::string(11, 0);
    const std::string region =
        "\0\0\0\1\x26\0\1\0\0\0\x1E"s + size + std::string(10, 0) + "\3\xFF\xFD\xFF\2\xFE\xFE\xFE" + std::string(4, 0);
    std::string regions;
    for (int i = 0; i < 100; ++i) regions += region;
    const std::string bits = "/BPC 1 /CS /G /F /JBIG2Decode";
    // The picture has the same size in both cases, so a cost taken from its dimensions alone would
    // miss the hundredfold decoding work.
    EXPECT_GT(costOf(bits, page + regions), 50 * costOf(bits, page + region));
}

// Rows are padded to whole bytes: 3 pixels of 3 components at 4 bits are 36 bits, so 5 bytes, and
// two rows make 10. An empty filter array counts as no filter; a real filter or a missing colour
// space gives no length.
TEST_F(Images, TellTheirLengthWithoutAFilter) {
    EXPECT_EQ(lengthOf("/W 3 /H 2 /BPC 4 /CS /RGB"), 10);
    EXPECT_EQ(lengthOf("/W 3 /H 2 /BPC 8 /CS /Own /F []"), 6);
    EXPECT_EQ(lengthOf("/W 9 /H 2 /IM true"), 4);
    EXPECT_EQ(lengthOf("/W 9 /H 2 /IM true /F /Fl"), std::nullopt);
    EXPECT_EQ(lengthOf("/W 9 /H 2 /BPC 8"), std::nullopt);
}

TEST(GrImageColorMap, DecodesOnePixel) {
    // The middle component is reversed, so FF FF FF means red and blue without green, which is
    // full magenta in CMYK.
    const GrImageColorMap map(8, parsed("[0 1 1 0 0 1]"), GrColorSpace::deviceRGB());
    ASSERT_TRUE(map.isValid());
    EXPECT_EQ(map.toRGB(bytesOf("\x80\xFF\xFF")), (GrRgbValue{32896, 0, fullComponent}));
    EXPECT_EQ(map.toCMYK(bytesOf("\xFF\xFF\xFF")), (GrCmykValue{.m = fullComponent}));
    EXPECT_FALSE(GrImageColorMap(17, {}, GrColorSpace::deviceRGB()).isValid());
}

TEST(ImageCache, SharesItsCapacityAndDropsWhatWasUsedLongestAgo) {
    const auto third = std::make_shared<Picture>();
    // The bytes are reserved but empty, so the cache has to count the capacity of the string and
    // not its length.
    third->bytes.reserve(ImageCache::capacity / 3);
    const PdfObject images[] = {parsed("[]"), parsed("[]"), parsed("[]")};
    const auto usage = std::make_shared<std::atomic<std::size_t>>();
    ImageCache one(usage);
    {
        // Both caches add to one counter. With a third in this one and two in the other, the next
        // picture exceeds the capacity.
        ImageCache other(usage);
        other.keep(images[0], third);
        one.keep(images[0], third);
        one.keep(images[1], third);
        // Looking up the first picture makes the second the one used longest ago, so that is
        // dropped to make room for the third.
        one.find(images[0]);
        one.keep(images[2], third);
    }
    EXPECT_TRUE(one.find(images[0]) && one.find(images[2]));
    EXPECT_FALSE(one.find(images[1]));
    // The counter is read after the inner cache is gone, whose share must have been given back.
    EXPECT_LT(*usage, ImageCache::capacity);
}

TEST(Inks, OfPicturesLookAsThoseOfShapes) {
    std::mt19937 random;
    for (int i = 0; i < 20'000; ++i) {
        std::array<std::uint8_t, 4> inks;
        GrColor color;
        for (std::size_t ink = 0; ink < inks.size(); ++ink) {
            // Clamping 0 to 399 into 72 to 327 makes 0 and 255 come up in about 18 of 100 draws
            // each, so the corners of the ink space are well covered.
            inks[ink] = std::clamp<int>(random() % 400, 72, 327) - 72;
            color[ink] = toFixed(inks[ink] / 255.0);
        }
        std::array<std::uint8_t, 3> rgb;
        convertInks(inks, rgb.data());
        const std::int32_t bgr = GrColorSpace::deviceCMYK().toBgrValue(color);
        // Red sits in the lowest byte of this value, which matches the order of the converted
        // bytes. The two ways of computing may differ by 1 from rounding.
        for (int channel = 0; channel < 3; ++channel) ASSERT_NEAR(rgb[channel], bgr >> 8 * channel & 255, 1);
    }
}

// The seeds close the dictionary themselves before the '|', and what follows serves as the data.
// No picture at all is an accepted outcome; one that is made must be sound.
TEST_F(Images, SurviveDamage) {
    const std::vector<std::string> seeds{
        "/W 3 /H 2 /BPC 4 /CS /CMYK /D [0 1 1 0 0 2 0 1] /Mask [0 9 0 9 0 9 0 9] >>|twelve bytes",
        "/W 9 /H 3 /BPC 1 /CS /Own /SMask 7 0 R >>|abcdef", "/W 9 /H 2 /IM true /D [1 0] /F /AHx >>|01234567>",
        "/W 2 /H 2 /BPC 16 /CS [/DeviceN [/A /B] /RGB 9 0 R] /Mask 4 0 R >>|sixteen bytes...",
        "/CS /RGB /F /DCT >>|" + jpegOf(Picture::rgb, "ABC")};
    fuzz(seeds, 2'000, [&](std::string_view text) {
        const auto picture = pictureOf(imageOf(std::string(text), std::string(text.substr(text.find('|') + 1))));
        ASSERT_TRUE(!picture || graphics::isSound(*picture));
    });
}

}  // namespace
}  // namespace folioport::pdfreader
