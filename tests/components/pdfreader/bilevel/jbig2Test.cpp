#include "components/pdfreader/filters/jbig2/JBIG2Stream.h"
#include "platform/files/bigEndian.h"
#include "tests/components/pdfreader/bilevel/bilevel.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

const std::string jbig2Entries = "/Filter /JBIG2Decode";
enum SegmentType { symbols = 0, text = 6, patterns = 16, halftone = 22, stored = 36, generic = 38, refined = 42 };

std::string numbers(int size, std::initializer_list<std::int64_t> values) {
    std::string bytes;
    for (const std::int64_t value : values) appendBigEndian(bytes, value, size);
    return bytes;
}

std::string segment(int number, int type, const std::string& data, const std::string& referred = "") {
    const std::string count = referred.size() <= 4 ? numbers(1, {std::ssize(referred) << 5})
                                                   : numbers(4, {0xE0000000 + std::ssize(referred)}) +
                                                         std::string(referred.size() / 8 + 1, '\0');
    return numbers(4, {number}) + numbers(1, {type}) + count + referred + '\1' + numbers(4, {std::ssize(data)}) + data;
}

std::string page(std::int64_t width, std::int64_t height, int flags = 0, int stripes = 0) {
    return segment(0, 48, numbers(4, {width, height, 0, 0}) + numbers(1, {flags}) + numbers(2, {stripes}));
}

std::string region(std::int64_t width, std::int64_t height, int x = 0, int y = 0, int combination = 0) {
    return numbers(4, {width, height, x, y}) + numbers(1, {combination});
}

/// Two rows of ".##." in MMR.
std::string bar(int x, int y, int combination = 0) {
    return region(4, 2, x, y, combination) + '\1' + packedBits("001 000111 11 1  111");
}

/// Any bytes are arithmetic data of some picture. These have no marker but at their end.
std::string arithmeticNoise(unsigned seed, int size = 3000) {
    std::mt19937 random(seed);
    std::string bytes;
    while (size-- > 0) bytes += static_cast<char>(random() % 0xFF);
    return bytes + "\xFF\xAC";
}

std::string pageOf(const std::string& data, int width) { return pictureOf(decoded(jbig2Entries, data), width); }

/// Symbols "##|#." and "..#|###", Huffman-coded as one bitmap without compression.
const std::string twoSymbols = numbers(2, {1}) + numbers(4, {2, 2}) + packedBits("10  110 10 111111  0 0000") +
                               packedBits("11001000 10111000") + packedBits("0 0000  0 0010");

/// Both symbols in one strip, from 1 along it and at 2 across it, with one pixel between them.
std::string twoInstances(int flags, int count = 2) {
    const std::string lengthCodes = "0000 0001" + std::string(33 * 4, '0');
    return region(9, 7) + numbers(2, {1 | flags, 0}) + numbers(4, {count}) + packedBits(lengthCodes + "0 0") +
           packedBits("0  10 1  00 0000001  0  11010  1  01");
}

/// All kinds of regions in arithmetic coding.
std::vector<std::string> noisyPages() {
    const std::string whole = region(61, 40);
    std::vector<std::string> pages;
    const auto add = [&](const std::string& segments) { pages.push_back(page(61, 40) + segments); };
    const auto noise = [&] { return arithmeticNoise(pages.size()); };
    const std::string usual[] = {numbers(1, {3, -1, -3, -1, 2, -2, -2, -2}), "\3\xFF", "\2\xFF", "\2\xFF"};
    const std::string moved[] = {numbers(1, {-6, 0, 9, -3, -9, 0, 0, -4}), "\xFA\xFD", "\x07\xFE", "\x05\xFE"};
    for (int shape = 0; shape < 4; ++shape) {
        for (const int typical : {0, 8})
            for (const std::string& adaptive : {usual[shape], moved[shape]})
                add(segment(1, generic, whole + numbers(1, {shape << 1 | typical}) + adaptive + noise()));
        add(segment(1, patterns, numbers(1, {shape << 1, 4, 3}) + numbers(4, {7}) + noise()) +
            segment(
                2, halftone,
                whole + numbers(1, {shape << 1}) + numbers(4, {20, 16, -700, 900}) + numbers(2, {1000, 200}) + noise(),
                "\1"));
    }
    const std::string reference = segment(1, generic, whole + '\0' + usual[0] + noise());
    add(reference + segment(2, refined, whole + numbers(1, {0, -1, -1, -1, -1}) + noise()));
    add(reference + segment(2, refined, whole + numbers(1, {0, -3, -2, 2, 3}) + noise()));
    add(reference + segment(2, refined, whole + '\1' + noise()));
    return pages;
}

TEST(Jbig2, ArithmeticRegionsAreAsMutoolDecodesThem) {
    const TemporaryFolder folder{{}};
    const std::vector<std::string> pages = noisyPages();
    std::vector<std::string> streams;
    std::vector<int> objects;
    for (const std::string& data : pages) {
        objects.push_back(3 + streams.size());
        streams.push_back(streamText(jbig2Entries, data));
    }
    writeFile(folder.path() / "noise.pdf", onePageFile("", streams));
    const std::string theirs = pictureOf(decodedByMutool(folder.path() / "noise.pdf", objects), 61);
    constexpr std::size_t size = (61 + 1) * 40;
    for (std::size_t i = 0; i < pages.size(); ++i) EXPECT_EQ(pageOf(pages[i], 61), theirs.substr(i * size, size)) << i;
}

TEST(Jbig2, CombinesRegionsWithThePage) {
    const std::string black = segment(1, generic, region(2, 1, 6) + '\1' + packedBits("001 00110101 11"));
    const char* const expected[] = {".....###..|", "......#...|", ".....#.#..|", "....#.#...|", ".....##...|"};
    for (int combination = 0; combination < 5; ++combination)
        EXPECT_EQ(pageOf(page(10, 1) + black + segment(2, generic, bar(4, 0, combination)), 10), expected[combination]);
    EXPECT_EQ(pageOf(page(10, 2) + segment(1, generic, bar(-2, -1)) + segment(2, generic, bar(6, 1)), 10),
              "#.........|.......##.|");
    EXPECT_EQ(pageOf(page(4, 0xFFFFFFFF, 4, 0x8001) + segment(1, generic, bar(0, 2, 4)), 4), "####|####|.##.|.##.|");
}

TEST(Jbig2, FindsTheNextSegment) {
    std::string unknownLength =
        segment(1, generic, region(4, 900) + bar(0, 0).substr(17) + numbers(2, {0}) + numbers(4, {1}));
    putBigEndian(unknownLength, 7, 0xFFFFFFFF);
    const std::pair<std::string, const char*> cases[] = {
        {segment(1, 62, "12345", "1234567"), "......##.|......##.|"},
        {segment(1, 62, "12345", "12345678"), "......##.|......##.|"},
        {segment(1, generic, bar(0, 0) + "more than its decoder reads"), ".##...##.|.##...##.|"},
        {segment(1, generic, "short"), "......##.|......##.|"},
        {segment(1, halftone, region(4, 2) + std::string(30, '\0'), "\7"), "......##.|......##.|"},
        {unknownLength, ".##...##.|......##.|"},
    };
    for (const auto& [first, picture] : cases)
        EXPECT_EQ(pageOf(page(9, 2) + first + segment(9, generic, bar(5, 0)), 9), picture);

    const std::string fileHeader = "\x97JB2\r\n\x1A\n\x01" + numbers(4, {1});
    EXPECT_EQ(pageOf(fileHeader + page(9, 2) + segment(9, generic, bar(5, 0)), 9), "......##.|......##.|");
}

TEST(Jbig2, PlacesSymbolsByTheirCorners) {
    constexpr int top = 0x10, right = 0x20, transposed = 0x40;
    const std::pair<int, const char*> cases[] = {
        {top, ".........|.........|.##...#..|.#..###..|.........|.........|.........|"},
        {right, ".........|.##...#..|.#..###..|.........|.........|.........|.........|"},
        {transposed, ".........|..##.....|..#......|.........|....#....|..###....|.........|"},
        {transposed | right, ".........|.##......|.#.......|.........|..#......|###......|.........|"},
    };
    for (const auto& [flags, picture] : cases)
        EXPECT_EQ(pageOf(page(9, 7) + segment(1, symbols, twoSymbols) + segment(2, text, twoInstances(flags), "\1"), 9),
                  picture);
}

TEST(Jbig2, PicturesShareTheirGlobalsWhichMayNotNeedThemselves) {
    const std::string picture = page(9, 7) + segment(2, text, twoInstances(0), "\1");
    const auto withGlobals = [](int globals) {
        return format("/Filter /JBIG2Decode /DecodeParms << /JBIG2Globals {0:d} 0 R >>", globals);
    };
    const PdfDocument document =
        opened(onePageFile("", {streamText("", segment(1, symbols, twoSymbols)), streamText(withGlobals(3), picture),
                                streamText(withGlobals(5), picture)}));
    const std::string expected = decoded(jbig2Entries, segment(1, symbols, twoSymbols) + picture);
    EXPECT_EQ(decodedBytes(fetched(document, 4)), expected);
    const auto stream = fetched(document, 4).openStream();
    stream->skip(3);
    stream->rewind();
    EXPECT_EQ(stream->readAll(everything), expected);
    stream->finish();
    stream->rewind();
    EXPECT_EQ(stream->readAll(everything), expected);
    EXPECT_FALSE(stream->failed());
    EXPECT_EQ(decodedBytes(fetched(document, 5)), std::string(14, '\xFF'));
}

TEST(Jbig2, WhatIsBeyondTheBoundsFailsAndLeavesThePage) {
    const std::string hostile[] = {
        segment(2, generic, region(100'000, 100'000) + '\2' + "\3\xFF"),
        segment(2, symbols, numbers(2, {1}) + numbers(4, {2, 2'000'000})),
        segment(2, symbols, numbers(2, {1}) + numbers(4, {1, 1}) + twoSymbols.substr(10)),
        segment(2, patterns, numbers(1, {0, 1, 1}) + numbers(4, {0xFFFFFFFF})),
        segment(2, symbols, twoSymbols) +
            segment(3, text, region(4, 2) + numbers(2, {0}) + numbers(4, {0xFFFFFFFF}), "\2"),
        segment(2, generic, region(0, 100'000'000) + '\2' + "\3\xFF"),
    };
    for (const std::string& segments : hostile) {
        JBIG2Stream stream(MemoryStream::owning(page(4, 2) + segment(1, generic, bar(0, 0)) + segments), {}, 1 << 22);
        EXPECT_EQ(pictureOf(stream.readAll(everything), 4), ".##.|.##.|");
        EXPECT_TRUE(stream.failed());
    }
    const Chain giant(jbig2Entries, page(100'000, 100'000));
    EXPECT_EQ(giant->readAll(everything), "");
    EXPECT_TRUE(giant->failed());
}

/// Asks for a stop when its last byte is taken, so in the middle of the decoder's work.
class StoppingSource final : public Stream {
public:
    StoppingSource(std::string bytes, std::stop_source stop) : bytes_(std::move(bytes)), stop_(std::move(stop)) {}

private:
    Bytes nextBlock() override {
        if (position_ + 1 == bytes_.size()) stop_.request_stop();
        return bytesOf(std::string_view(bytes_).substr(position_++, 1));
    }
    void restart() override {}

    std::string bytes_;
    std::size_t position_ = 0;
    std::stop_source stop_;
};

TEST(Jbig2, ALargePageCostsTheWorkAndNotItsMemory) {
    JBIG2Stream stream(MemoryStream::owning(page(10'000, 10'000) + segment(1, generic, bar(0, 0))), {});
    EXPECT_FALSE(stream.window().empty());
    EXPECT_GT(stream.costOfStart(), 0);
    EXPECT_LT(stream.costOfStart(), 1e6);
}

TEST(Jbig2, BlankPaperCostsLittle) {
    const std::string blank =
        region(1000, 1000) + numbers(1, {0, 3, -1, -3, -1, 2, -2, -2, -2}) + "\xAC\x01\xFF\x7F\xFF\x7F\xFF\xAC";
    JBIG2Stream stream(MemoryStream::owning(page(1000, 1000) + segment(1, generic, blank)), {});
    EXPECT_EQ(stream.readAll(everything), std::string(125'000, '\xFF'));
    EXPECT_LT(stream.costOfStart(), 2e6);
}

TEST(Jbig2, AStopEndsTheWork) {
    std::stop_source stop;
    const std::string data = page(8, 8) + segment(1, refined, region(30'000, 20'000) + '\1');
    JBIG2Stream stream(std::make_unique<StoppingSource>(data, stop), {});
    stream.setStopToken(stop.get_token());
    EXPECT_EQ(stream.readAll(everything), "");
    EXPECT_TRUE(stream.failed());
}

TEST(Jbig2, Fuzz) {
    std::vector<std::string> seeds{
        page(9, 7) + segment(1, symbols, twoSymbols) + segment(2, text, twoInstances(0), "\1"),
        page(4, 0xFFFFFFFF) + segment(1, stored, bar(0, 0)) +
            segment(2, refined,
                    region(4, 2) + "\3"
                                   "abc",
                    "\1"),
        page(9, 7) + segment(1, symbols, twoSymbols) +
            segment(2, symbols, numbers(2, {0x1602}) + "\3\xFF" + numbers(4, {4, 2}) + arithmeticNoise(1, 40), "\1") +
            segment(3, text, region(9, 7) + numbers(2, {0x8002}) + numbers(4, {9}) + arithmeticNoise(2, 40), "\1\2")};
    for (const std::string& data : noisyPages()) seeds.push_back(data.substr(0, 200));
    fuzz(seeds, 1500, [](std::string_view bytes) {
        JBIG2Stream(std::make_unique<MemoryStream>(bytes), {}, 3 << 20).skip(everything);
    });
}

}  // namespace
}  // namespace folioport::pdfreader
