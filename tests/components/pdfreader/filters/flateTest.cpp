/*
 * Checks the /Fl decoder against zlib's encoder, against data that zlib rejects, and on fuzzed
 * input. FlateBits assembles the rejected data by hand: a block is opened, codes follow in the
 * order the reader meets them, and lastStoredBlock closes the data and returns it.
 */
#include <map>

#include "tests/components/pdfreader/filters/decoding.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

/// Writes Flate data bit by bit.
class FlateBits {
public:
    FlateBits& number(unsigned value, int count) {
        // Bits fill a byte from the lowest up, and a new byte starts at each multiple of 8. The
        // two header bytes are not counted in size_.
        for (int bit = 0; bit < count; ++bit, ++size_) {
            if (size_ % 8 == 0) bytes_ += '\0';
            bytes_.back() |= (value >> bit & 1) << size_ % 8;
        }
        return *this;
    }
    // Huffman codes start with their highest bit, unlike numbers, so the bits are passed on one by
    // one.
    FlateBits& code(unsigned value, int count) {
        while (count-- > 0) number(value >> count, 1);
        return *this;
    }
    FlateBits& fixedBlock() { return number(0b010, 3); }
    FlateBits& fixedLetter(char letter) { return code(0x30 + letter, 8); }
    /// With the code lengths of some literals, and no distances.
    FlateBits& dynamicBlock(std::map<int, int> lengths) {
        // The 16 lengths all get codes of 4 bits, so the code of a length is the length itself.
        // 257 literals and one distance follow; symbols missing from the map read as 0.
        number(0b100, 3).number(0, 10).number(15, 4).number(0, 9);
        for (int length = 0; length < 16; ++length) number(4, 3);
        for (int symbol = 0; symbol < 258; ++symbol) code(lengths[symbol], 4);
        return *this;
    }
    std::string lastStoredBlock(const std::string& text) {
        // Stored data starts at a whole byte: with size_ at 3, -3 & 7 gives 5 bits of padding.
        number(0b001, 3).number(0, -size_ & 7).number(text.size(), 16).number(0, 16);
        return bytes_ + text + "sum.";
    }

private:
    std::string bytes_ = "\x78\x9C";
    int size_ = 0;
};

TEST(Flate, DecodesWhatZlibEncodes) {
    for (const std::size_t size : {0, 20, 300'000}) {
        const std::string bytes = mixedBytes(size);
        for (const int level : {0, 1, 9}) expectDecoding("/F /Fl", deflated(bytes, level), bytes);
    }
}

// Each has a stored block with a wrong complement of its length at the end, and a wrong checksum.
TEST(Flate, GoesOnWhereZlibGivesUp) {
    FlateBits incomplete, tooFull, beforeStart;
    // Symbol 256 takes code 0, so codes of 15 bits start at 1 << 14 = 0x4000, and nearly half of
    // the code space stays unused.
    incomplete.dynamicBlock({{256, 1}, {'a', 15}, {'b', 15}}).code(0x4000, 15).code(0x4001, 15).code(0, 1);
    expectDecoding("/F /Fl", incomplete.lastStoredBlock("stored"), "abstored");
    tooFull.dynamicBlock({{'a', 1}, {256, 1}, {'b', 2}}).code(0, 1).code(1, 1);
    expectDecoding("/F /Fl", tooFull.lastStoredBlock("."), "a.");
    beforeStart.fixedBlock().fixedLetter('a').code(2, 7).code(2, 5).code(0, 7);  // 4 bytes from 3 back
    expectDecoding("/F /Fl", beforeStart.lastStoredBlock("."), "a\0\0a\0."s);
}

TEST(Flate, DeliversWhatCameBeforeDamage) {
    // In order: a header that is no multiple of 31, a preset dictionary, distance code 30, block
    // type 3, a stored block cut after 2 + 5 + 3 bytes, and a fixed block cut within its fourth
    // letter.
    const std::pair<std::string, std::string> cases[] = {
        {"\x78\x9D" + deflated("a").substr(2), ""},
        {"\x78\xBB" + deflated("a").substr(2), ""},
        {FlateBits().fixedBlock().fixedLetter('a').code(1, 7).code(30, 5).lastStoredBlock("more bytes"), "a"},
        {FlateBits().fixedBlock().fixedLetter('a').code(0, 7).number(0b110, 3).lastStoredBlock("."), "a"},
        {deflated("abcdef", 0).substr(0, 10), "abc"},
        {deflated("abcdef").substr(0, 6), "abc"},
    };
    for (const auto& [damaged, expected] : cases) {
        const Chain chain("/F /Fl", damaged);
        EXPECT_EQ(chain->readAll(everything), expected);
        EXPECT_TRUE(chain->failed());
    }
}

TEST(Fuzz, Flate) {
    const std::vector<std::string> seeds = {deflated("abcabcabc"), deflated(mixedBytes(50), 0),
                                            deflated(mixedBytes(4000))};
    fuzz(seeds, 1500, [](std::string_view input) {
        // zlib must have given nothing else when it stops.
        std::string theirs(1 << 17, 0);
        z_stream zlib{.next_in = const_cast<Bytef*>(bytesOf(input).data()),
                      .avail_in = static_cast<uInt>(input.size()),
                      .next_out = reinterpret_cast<Bytef*>(theirs.data()),
                      .avail_out = static_cast<uInt>(theirs.size())};
        inflateInit(&zlib);
        inflate(&zlib, Z_FINISH);
        theirs.resize(zlib.total_out);
        inflateEnd(&zlib);
        // Only the start has to agree, since this decoder goes on in places where zlib stops.
        EXPECT_TRUE(Chain("/F /Fl", std::string(input))->readAll(1 << 20).starts_with(theirs));
    });
}

}  // namespace
}  // namespace folioport::pdfreader
