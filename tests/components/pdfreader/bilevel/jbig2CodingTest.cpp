/*
 * Checks two parts of the JBIG2 decoder: the arithmetic decoder and the tables of prefix codes.
 * The arithmetic decoder must stay within the bytes it was given and leave the stream behind them.
 * The tables are tested by decoding chosen bits, both for the fifteen standard ones and for one
 * read from data.
 */
#include "components/pdfreader/filters/jbig2/coding/JBIG2CodeTable.h"
#include "components/pdfreader/filters/jbig2/coding/MqDecoder.h"
#include "tests/components/pdfreader/bilevel/bilevel.h"

namespace folioport::pdfreader {
namespace {

std::string decodedBytesOf(MqDecoder& decoder, MqContext& context, int count) {
    // The context adapts with every byte, so two decoders can only be compared when each has a
    // context of its own.
    std::string bytes;
    while (count-- > 0) bytes += decoder.decodeByte(context);
    return bytes;
}

TEST(MqDecoder, KeepsToItsLimit) {
    const std::string data = mixedBytes(400).substr(200);
    // One stream really ends after 10 bytes, the other goes on but is limited to 10. Both must
    // decode alike far beyond that point.
    MemoryStream first(std::string_view(data).substr(0, 10)), limited(data);
    {
        MqDecoder expected(first), decoder(limited, 10);
        MqContext one{}, other{};
        EXPECT_EQ(decodedBytesOf(decoder, one, 200), decodedBytesOf(expected, other, 200));
        EXPECT_EQ(limited.tell(), 10);
        // The new part covers bytes 10 to 40, of which two are read at once.
        decoder.restart(30);
        EXPECT_EQ(limited.tell(), 12);
    }
    // The decoder's destructor moves the stream to the end of its part, which is why the block has
    // to close first.
    EXPECT_EQ(limited.tell(), 40);
}

std::optional<std::int64_t> valueOfBits(const JBIG2CodeTable& table, const std::string& digits) {
    const std::string bytes = packedBits(digits);
    MemoryStream data(bytes);
    FaxBitReader bits(data);
    return table.decodeValue(bits);
}

/// A line that is mistyped leaves a gap between the ranges, or codes without a value.
TEST(JBIG2CodeTable, StandardTablesHaveOneCodeForEachValue) {
    for (int number = 1; number <= 15; ++number) {
        std::map<std::int64_t, std::int64_t> ranges;
        int outOfBand = 0;
        // No code is longer than 9 bits, so these prefixes reach all of them. The zeros and ones
        // behind give the two ends of a range; min and max are needed because the range that is
        // open below counts downwards.
        for (int prefix = 0; prefix < 1 << 9; ++prefix) {
            const std::string digits = format("{0:09b}", prefix);
            const auto first = valueOfBits(JBIG2CodeTable::standard(number), digits + std::string(32, '0'));
            const auto last = valueOfBits(JBIG2CodeTable::standard(number), digits + std::string(32, '1'));
            if (first) ranges[std::min(*first, *last)] = std::max(*first, *last);
            outOfBand += !first;
        }
        for (auto range = ranges.begin(); std::next(range) != ranges.end(); ++range)
            EXPECT_EQ(range->second + 1, std::next(range)->first) << number;
        // A shorter code turns up once for each way to fill the 9 bits: one of 6 bits 8 times, one
        // of 2 bits 128 times.
        EXPECT_EQ(outOfBand, number == 2 || number == 3 ? 8 : number >= 8 && number <= 10 ? 128 : 0) << number;
    }
}

TEST(JBIG2CodeTable, ReadsATableOfTheFile) {
    // From -2 to 4: two values with a prefix of 2 bits, four with one of 1; below, above and out of band.
    const std::string segment =
        std::string("\x55\xFF\xFF\xFF\xFE\0\0\0\4", 9) + packedBits("010 000001  001 000010  011  100  100");
    JBIG2Budget budget(JBIG2Budget::usual, [] { return false; });
    MemoryStream data(segment);
    const JBIG2CodeTable table = JBIG2CodeTable::read(data, budget);
    const std::string five = format("{0:032b}", 5);
    // The prefixes are 0, 10, 110, 1110 and 1111. Values count from the start of their range, so
    // 10 1 is -2 + 1. Below the table it is -3 - 5 = -8, above it 4 + 5 = 9.
    EXPECT_EQ(valueOfBits(table, "0 11"), 3);
    EXPECT_EQ(valueOfBits(table, "10 1"), -1);
    EXPECT_EQ(valueOfBits(table, "110" + five), -8);
    EXPECT_EQ(valueOfBits(table, "1110" + five), 9);
    EXPECT_EQ(valueOfBits(table, "1111"), std::nullopt);

    // This line asks for 33 bits behind its prefix, which is refused while the table is read.
    const std::string tooLong = segment.substr(0, 9) + packedBits("010 100001  011  100  100");
    MemoryStream refused(tooLong);
    EXPECT_THROW(JBIG2CodeTable::read(refused, budget), JBIG2Damage);
}

}  // namespace
}  // namespace folioport::pdfreader
