/*
 * Compares the /DCT decoder with libjpeg, on pictures encoded here, on streams from a folder of
 * PDF files and on fuzzed input. A JpegRecipe passes through applyRecipe into madeJpeg;
 * withSegment and patched then alter the finished bytes to reach cases the encoder does not write.
 * Comparisons with libjpeg allow a small difference in each sample, while repeated runs of this
 * decoder must agree exactly.
 */
#include <cmath>
#include <numeric>

#include "platform/files/bigEndian.h"
#include "tests/Magick.h"
#include "tests/components/pdfreader/filters/decoding.h"
#include "tests/corpus/corpusFolder.h"
#include "tests/fuzz/fuzz.h"
#include "tools/decodedByLibjpeg.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

// Neither is a multiple of 8, so edge blocks are only partly used: units of 16 x 16 pixels make 2
// columns and 5 rows, the last with 6 pixel rows.
constexpr int jpegWidth = 17, jpegHeight = 70;

struct JpegRecipe {
    enum Scans { one, progressive, oneForEachComponent };

    J_COLOR_SPACE space = JCS_YCbCr;
    int across = 2;
    int down = 2;
    Scans scans = one;
    unsigned restartInterval = 0;
    int quality = 90;
};

// The order matters: jpeg_set_defaults reads in_color_space, jpeg_set_colorspace overwrites the
// sampling factors, and jpeg_simple_progression chooses its scans by the components and color
// space set before.
void applyRecipe(const JpegRecipe& recipe, jpeg_compress_struct& encoder) {
    // Static because the encoder keeps the pointer and reads the scans after this function has
    // returned.
    static const jpeg_scan_info singleScans[] = {{1, {0}, 0, 63}, {1, {1}, 0, 63}, {1, {2}, 0, 63}};
    const bool hasInks = recipe.space == JCS_CMYK || recipe.space == JCS_YCCK;
    encoder.in_color_space = hasInks ? JCS_CMYK : recipe.space == JCS_GRAYSCALE ? JCS_GRAYSCALE : JCS_RGB;
    encoder.input_components = hasInks ? 4 : recipe.space == JCS_GRAYSCALE ? 1 : 3;
    jpeg_set_defaults(&encoder);
    jpeg_set_colorspace(&encoder, recipe.space);
    // Table entries may exceed 255 here: quality 3 scales by 5000 / 3 = 1666 percent, so an entry
    // of 16 becomes 267 and needs 16 bits.
    jpeg_set_quality(&encoder, recipe.quality, false);
    encoder.comp_info[0].h_samp_factor = recipe.across;
    encoder.comp_info[0].v_samp_factor = recipe.down;
    encoder.restart_interval = recipe.restartInterval;
    if (recipe.scans == JpegRecipe::progressive) jpeg_simple_progression(&encoder);
    if (recipe.scans == JpegRecipe::oneForEachComponent) {
        encoder.scan_info = singleScans;
        encoder.num_scans = std::size(singleScans);
    }
}

/// Waves, a flat band and noise.
std::string madeJpeg(const JpegRecipe& recipe) {
    jpeg_error_mgr errors;
    jpeg_compress_struct encoder{.err = jpeg_std_error(&errors)};
    errors.output_message = [](j_common_ptr) {};
    jpeg_create_compress(&encoder);
    std::string file(1 << 16, 0);
    auto* target = reinterpret_cast<unsigned char*>(file.data());
    unsigned long size = file.size();
    // If the buffer were too small, libjpeg would go on in one of its own and file would miss the
    // data. 64 KiB has to stay ample for at most 17 * 70 * 4 = 4760 samples.
    jpeg_mem_dest(&encoder, &target, &size);
    encoder.image_width = jpegWidth;
    encoder.image_height = jpegHeight;
    applyRecipe(recipe, encoder);
    jpeg_start_compress(&encoder, true);
    std::mt19937 random;
    std::vector<JSAMPLE> row(jpegWidth * encoder.input_components);
    for (int y = 0; y < jpegHeight; ++y) {
        for (int index = 0; JSAMPLE & sample : row) {
            const auto [x, component] = std::div(index++, encoder.input_components);
            sample = y < 32   ? 128 + 127 * std::sin(x * 0.3 + y * 0.1 * component)
                     : y < 48 ? 60 * component
                              : random() % 256;
        }
        JSAMPROW rows = row.data();
        jpeg_write_scanlines(&encoder, &rows, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    return file.substr(0, size);
}

// Inserts right behind the two bytes of the start marker, so of several added segments the last
// comes first. The length field counts itself: 5 bytes of content give 7.
std::string withSegment(std::string file, char marker, const std::string& content) {
    std::string segment{'\xFF', marker};
    appendBigEndian(segment, content.size() + 2, 2);
    return file.insert(2, segment + content);
}

// Overwrites bytes at an offset from the first occurrence of the marker, which must be in the
// file. The size stays the same.
std::string patched(std::string file, std::string_view marker, int offset, std::string_view bytes) {
    return file.replace(file.find(marker) + offset, bytes.size(), bytes);
}

// Only where libjpeg finds the data sound.
void expectSamplesOfLibjpeg(Stream& decoder) {
    const std::string theirs = decodedByLibjpeg(decoder.sourceStream()->readAll(everything));
    if (theirs.empty()) return;
    decoder.rewind();
    const std::string ours = decoder.readAll(everything);
    ASSERT_LE(largestDifference(ours, theirs), 6);
    // The parameter types make the bytes unsigned, so \xFF and \0 differ by 255 and not by 1.
    const auto distance = [](std::uint8_t left, std::uint8_t right) { return std::abs(left - right); };
    // Adds up the differences of all samples; a sum below the size means an average below 1.
    EXPECT_LT(std::inner_product(ours.begin(), ours.end(), theirs.begin(), 0.0, std::plus(), distance), ours.size());
}

TEST(Jpeg, GivesTheSamplesOfLibjpeg) {
    const JpegRecipe recipes[] = {
        {},
        {.across = 1, .down = 1, .quality = 100},
        {.across = 3, .down = 1, .restartInterval = 1},
        {.across = 1, .down = 4, .quality = 3},
        {.scans = JpegRecipe::progressive},
        {.scans = JpegRecipe::oneForEachComponent, .restartInterval = 2},
        {.space = JCS_GRAYSCALE},
        {.space = JCS_GRAYSCALE, .scans = JpegRecipe::progressive, .quality = 100},
        {.space = JCS_RGB, .across = 1, .down = 1},
        {.space = JCS_CMYK, .across = 1, .down = 1, .scans = JpegRecipe::progressive, .restartInterval = 2},
        {.space = JCS_YCCK, .scans = JpegRecipe::progressive, .restartInterval = 3},
    };
    for (const JpegRecipe& recipe : recipes) {
        SCOPED_TRACE(&recipe - recipes);
        const std::string file = withSegment(madeJpeg(recipe), '\xEE', "somebody else's");
        const std::string samples = decoded("/F /DCT", file);
        EXPECT_LE(largestDifference(samples, decodedByLibjpeg(file)), 3);
        expectDecoding("/F /DCT", file, samples);
    }
}

TEST(Jpeg, DecidesWhetherColorsAreYcc) {
    // The expectations set an order of precedence: an Adobe segment beats /ColorTransform, which
    // beats a JFIF segment, which beats the component names R, G and B that libjpeg writes for
    // this color space.
    const std::string adobe = madeJpeg({.space = JCS_RGB});
    const std::string namedRgb = patched(adobe, "Adobe", 0, "Other");
    const std::string asStored = decoded("/F /DCT", adobe);
    const std::string converted = decoded("/F /DCT /DP << /ColorTransform 1 >>", namedRgb);
    EXPECT_NE(converted, asStored);
    EXPECT_EQ(decoded("/F /DCT /DP << /ColorTransform 1 >>", adobe), asStored);
    EXPECT_EQ(decoded("/F /DCT", namedRgb), asStored);
    EXPECT_EQ(decoded("/F /DCT", withSegment(namedRgb, '\xE0', "JFIF\0"s)), converted);
    EXPECT_EQ(decoded("/F /DCT /DP << /ColorTransform 0 >>", withSegment(namedRgb, '\xE0', "JFIF\0"s)), asStored);
}

// Flat blocks in a unit of 24 pixels: three of the first component, two of the second. The DC table has all 256
// symbols, and the first scan is followed by a restart marker.
TEST(Jpeg, TakesFullTablesStrayRestartsAndOddSampling) {
    // 254 codes of 8 bits and 2 of 9 bits make 256, and each of the first 254 codes equals its
    // symbol.
    std::string dcTable = "\0"s + std::string(7, 0) + "\xFE\2" + std::string(7, 0);
    for (int symbol = 0; symbol < 256; ++symbol) dcTable += static_cast<char>(symbol);
    // The single code is one bit, 0, and ends the block.
    const std::string acTable = "\x10\1" + std::string(16, 0);
    const auto scan = [](char component) { return "\xFF\xDA\0\x08\1"s + component + "\0\0\x3F\0"s; };
    // Code 00000111 is symbol 7, so 7 bits follow: 1000000 is +64, and the last bit ends the
    // block. A DC step of 64 is 64 / 8 = 8 levels, so the blocks rise from 128 to 136, 144 and
    // 152.
    const std::string plus64 = "\x07\x80";
    std::string file =
        "\xFF\xD8" + scan(1) + plus64 + plus64 + plus64 + "\xFF\xD0" + scan(2) + plus64 + plus64 + "\xFF\xD9";
    file = withSegment(file, '\xC4', dcTable + acTable);
    file = withSegment(file, '\xDB', "\0"s + std::string(64, 1));
    file = withSegment(file, '\xC0', "\x08\0\1\0\x18\2\1\x31\0\2\x21\0"s);
    std::string expected;
    // The second component spreads 2 blocks over 24 pixels, 12 for each, and its prediction starts
    // afresh in its own scan.
    for (int x = 0; x < 24; ++x) expected += {static_cast<char>(136 + x / 8 * 8), static_cast<char>(136 + x / 12 * 8)};
    expectDecoding("/F /DCT", file, expected);
}

TEST(Jpeg, DeliversWhatIsSound) {
    const std::string plain = madeJpeg({.restartInterval = 2});
    const std::string progressive = madeJpeg({.scans = JpegRecipe::progressive});
    // A restart interval of 2 units is one row of units, or 16 pixel rows. The wrong marker after
    // the second interval leaves 32 rows, and the cut in the fifth leaves 64. A cut progressive
    // picture still has its earlier scans for all rows. The other cases change the frame header:
    // 12 bits for each sample, arithmetic coding, a horizontal sampling factor of 0, and sides of
    // 65535 and 15000 pixels.
    const std::pair<std::string, int> rowsOfFiles[] = {
        {patched(plain, "\xFF\xD1", 1, "\xD2"), 32},
        {plain.substr(0, plain.size() - 20), 64},
        {progressive.substr(0, progressive.size() - 20), jpegHeight},
        {patched(plain, "\xFF\xC0", 4, "\x0C"), 0},
        {patched(plain, "\xFF\xC0", 1, "\xC9"), 0},
        {patched(plain, "\xFF\xC0", 11, "\x05"), 0},
        {patched(progressive, "\xFF\xC2", 5, "\xFF\xFF\xFF\xFF"), 0},
        {patched(progressive, "\xFF\xC2", 5, "\x3A\x98\x3A\x98"), 0},
    };
    for (const auto& [file, rows] : rowsOfFiles) {
        const Chain chain("/F /DCT", file);
        EXPECT_EQ(chain->skip(everything), rows * jpegWidth * 3u);
        EXPECT_TRUE(chain->failed());
    }
    EXPECT_EQ(decoded("/F /DCT", plain.substr(0, plain.size() - 2)), decoded("/F /DCT", plain));
}

TEST(Jpeg, TellsItsHeaderAndKeepsAProgressivePictureUntilItIsFinished) {
    const std::string file = madeJpeg({.space = JCS_YCCK, .scans = JpegRecipe::progressive});
    const Chain chain("/F /DCT", file);
    const ImageParameters header = chain->imageParameters().value();
    EXPECT_EQ(std::tuple(header.width, header.height, header.components, header.bits),
              std::tuple(jpegWidth, jpegHeight, 4, 8));
    const std::string samples = chain->readAll(everything);
    chain->rewind();
    // Reading the source to its end after the rewind must not disturb the samples that follow.
    EXPECT_EQ(chain->sourceStream()->readAll(everything), file);
    EXPECT_EQ(chain->readAll(everything), samples);
    chain->finish();
    EXPECT_EQ(chain->readByte(), Stream::end);
    chain->rewind();
    EXPECT_EQ(chain->readAll(everything), samples);
}

TEST(Jpeg, GivesTheSamplesOfLibjpegForTheCorpus) {
    if (!exists(corpus / "pdf")) GTEST_SKIP();
    for (const auto& entry : std::filesystem::directory_iterator(corpus / "pdf")) {
        if (readFile(entry).find("DCT") == std::string::npos) continue;
        const PdfDocument document(entry.path());
        if (document.errorCode() != pdfOk) continue;
        for (const PdfRef ref : document.xrefTable().references()) {
            SCOPED_TRACE(format("{0:s} {1:d}", entry.path().string(), ref.num));
            const auto stream = document.xrefTable().fetch(ref).openStream();
            if (stream->streamKind() == streamDCT) expectSamplesOfLibjpeg(*stream);
        }
    }
}

TEST(Fuzz, Jpeg) {
    const std::vector<std::string> seeds = {
        madeJpeg({.restartInterval = 2, .quality = 3}), madeJpeg({.scans = JpegRecipe::oneForEachComponent}),
        madeJpeg({.space = JCS_YCCK, .scans = JpegRecipe::progressive, .quality = 50}),
        madeJpeg({.space = JCS_GRAYSCALE})};
    fuzz(seeds, 3000, [](std::string_view input) {
        const Chain chain("/F /DCT", std::string(input));
        const ImageParameters header = chain->imageParameters().value_or(ImageParameters());
        // Widened before multiplying, since a header may claim 65535 x 65535 pixels, which
        // overflows int.
        const std::size_t size = std::int64_t{header.width} * header.height * header.components;
        if (size > 1 << 20) return;
        EXPECT_TRUE(chain->skip(everything) == size || chain->failed());
    });
}

}  // namespace
}  // namespace folioport::pdfreader
