/*
 * Checks the decoder for CCITT fax data. Rows are made from run lengths, encoded by Ghostscript
 * with the same parameters that the decoder is given, and must come back unchanged. Codes written
 * by hand as digits cover damage, cut data and rows of impossible size. The last test fuzzes the
 * data and the parameters together.
 */
#include "tests/components/pdfreader/bilevel/bilevel.h"
#include "tests/fuzz/fuzz.h"

namespace folioport::pdfreader {
namespace {

const std::string endOfLine = "000000000001";

std::string faxEntries(const std::string& parameters) { return "/Filter /CCF /DecodeParms <<" + parameters + ">>"; }

// The rows go in through standard input and are copied in pieces of up to 9999 bytes. readstring
// returns a shorter last piece together with false, so the piece is written before the loop ends.
// Closing the filter writes out what it still holds and has to come before the flush.
std::string encodedByGhostscript(const std::string& parameters, const std::string& rows) {
    const TemporaryFolder folder{{}};
    writeFile(folder.path() / "rows", rows);
    return outputOf("gs -q -dNODISPLAY -dBATCH -c '/out (%stdout) (w) file def /fax out <<" + parameters +
                    ">> /CCITTFaxEncode filter def /in (%stdin) (r) file def "
                    "{ in 9999 string readstring exch fax exch writestring not { exit } if } loop "
                    "fax closefile out flushfile' < " +
                    (folder.path() / "rows").string());
}

/// Runs of these lengths, first white and then black, over and over.
std::string rowOfRuns(int width, const std::vector<int>& runs) {
    // White is 1 here, as in decoded rows. Width 8 with the runs 2 and 3 gives 11000110, the last
    // run being cut at the width. At least one run must be longer than 0, or the loop would not
    // end.
    std::string digits;
    for (std::size_t i = 0; std::ssize(digits) < width; ++i) digits.append(runs[i % runs.size()], i % 2 ? '0' : '1');
    return packedBits(digits.substr(0, width));
}

/// Edges that move a little from row to row, and some that come and go.
std::string wavyRows(int width) {
    // The generator keeps its default seed, so each run of the test sees the same rows.
    std::mt19937 random;
    std::vector<int> runs{0, 9, 20, 3, 70, 5, 2, 30};
    std::string rows;
    for (int y = 0; y < 40; ++y) {
        // Every run changes by -2 to 2. Only the first may shrink to 0, which makes the row start
        // with black; the others keep at least one pixel.
        for (int& run : runs) run = std::max<int>(&run != &runs[0], run + random() % 5 - 2);
        // Rows 4, 13, 22 and 31 are all white, so the edges vanish there and return in the next
        // row.
        rows += rowOfRuns(width, y % 9 == 4 ? std::vector{width} : runs);
    }
    return rows;
}

TEST(Fax, ReadsAllFormsThatGhostscriptWrites) {
    const std::string rows = wavyRows(203);
    for (const int k : {-1, 0, 4}) {
        for (const char* hasEndOfLine : {"false", "true"}) {
            for (const char* isAligned : {"false", "true"}) {
                const std::string parameters = format("/Columns 203 /K {0:d} /EndOfLine {1:s} /EncodedByteAlign {2:s}",
                                                      k, hasEndOfLine, isAligned);
                const std::string encoded = encodedByGhostscript(parameters, rows);
                // Whether its rows have tags is only seen in a window that holds some.
                if (k > 0 && hasEndOfLine == std::string("false"))
                    EXPECT_TRUE(decoded(faxEntries(parameters), encoded) == rows) << parameters;
                else
                    expectDecoding(faxEntries(parameters), encoded, rows);
            }
        }
    }
    // Without an end mark in the data, the decoder has to stop by counting the 40 rows.
    const std::string counted = "/Columns 203 /K -1 /Rows 40 /EndOfBlock false";
    expectDecoding(faxEntries(counted), encodedByGhostscript(counted, rows), rows);
}

TEST(Fax, KnowsEveryRunCodeAndWideRows) {
    constexpr int width = 40'000;
    // A black run of 35,000 is longer than any single code can say, so several codes must be added
    // up.
    std::string rows = rowOfRuns(width, {0, 35'000, 4'000, 1'000});
    // The short runs go through the lengths 1 to 64. The long ones are 64 * step + step, so they
    // need a code for the multiple of 64 as well as one for the rest, in both colours.
    for (int step = 1; step <= 64; ++step) rows += rowOfRuns(width, {step, step, 65 * step, 65 * step});
    for (const std::string parameters : {"/Columns 40000 /K 0", "/Columns 40000 /K -1"})
        EXPECT_TRUE(decoded(faxEntries(parameters), encodedByGhostscript(parameters, rows)) == rows) << parameters;
}

// The code stands for 12 white pixels, which leaves 4 spare bits in the second byte. They are 0 by
// default and 1 when the bits are inverted, so in both cases they have the value of black.
TEST(Fax, RowsEndWithBlackBitsAndMayBeInverted) {
    EXPECT_EQ(decoded(faxEntries("/Columns 12"), packedBits("001000")), "\xFF\xF0");
    EXPECT_EQ(decoded(faxEntries("/Columns 12 /BlackIs1 true"), packedBits("001000")), std::string("\0\x0F", 2));
}

TEST(Fax, GoesOnAfterDamage) {
    const std::string stripe = " 001 0111 10 1 ";  // horizontal: 2 white, 3 black; then white to the end
    const struct {
        std::string parameters, bits, picture;
    } cases[] = {
        {"/K -1", stripe + "0000001 1 1", "..###...|........|"},  // no mode; what is left of it shifts an edge
        {"/K 0", "0111 0000100  10011", "..######|........|"},    // too long
        {"/K 0 /EndOfLine true", endOfLine + "0111 10" + endOfLine + "10011", "..###...|........|"},  // too short
        {"/K 0 /EndOfLine true", "0111 0000100 1101 1" + endOfLine + "10011", "..######|........|"},
        {"/K 0", "0000 0000 0000" + endOfLine + "10011", "........|"},
        {"/K 2", "1 0111 10 1000  0 111  1 10011", "..###...|..###...|........|"},    // tags without ends of lines
        {"/K -1", "001 00110101 0000110111" + stripe + "111", "..###...|..###...|"},  // runs of no pixels
        {"/K -1", endOfLine + endOfLine, ""},
    };
    // In the second case 2 white and 10 black pixels exceed the 8 columns, so the row is cut to
    // "..######" and the next one is read normally. In the third, the row ends after 5 pixels and
    // is filled with white.
    for (const auto& [parameters, bits, picture] : cases) {
        const std::string rows = decoded(faxEntries(parameters + " /Columns 8"), packedBits(bits));
        // Only the start is compared, as rows may follow the damage. An empty picture still looks
        // at one character, so that any row at all makes the case fail.
        EXPECT_EQ(pictureOf(rows, 8).substr(0, std::max<std::size_t>(picture.size(), 1)), picture) << bits;
    }
}

TEST(Fax, TellsOfCutDataAndRefusesHugeRows) {
    // The second row ends after 2 white and 3 black pixels. It is still delivered, filled with
    // white, but the stream reports the failure.
    const Chain cut(faxEntries("/Columns 8"), packedBits("10011 0111 10"));
    EXPECT_EQ(pictureOf(cut->readAll(everything), 8), "........|..###...|");
    EXPECT_TRUE(cut->failed());
    const Chain huge(faxEntries("/K -1 /Columns 2000000000"), "\xFF");
    EXPECT_EQ(huge->readAll(everything), "");
    EXPECT_TRUE(huge->failed());
}

TEST(Fax, NamesItselfInPostScript) {
    EXPECT_EQ(Chain(faxEntries("/K -1 /Rows 3 /BlackIs1 true"), "")->postScriptFilterText(2, " "),
              " << /K -1 /Columns 1728 /Rows 3 /BlackIs1 true >> /CCITTFaxDecode filter\n");
}

TEST(Fax, Fuzz) {
    // The first byte chooses the parameters.
    const std::string rows = wavyRows(203);
    // The first byte selects the parameters that the seed was encoded with: 0 is K -1, 2 is K 4,
    // and 0x0D is K 0 with ends of lines and aligned rows. All three leave the top two bits at 0,
    // which is width 203.
    const std::vector<std::string> seeds{
        '\0' + encodedByGhostscript("/Columns 203 /K -1", rows), '\2' + encodedByGhostscript("/Columns 203 /K 4", rows),
        '\x0D' + encodedByGhostscript("/Columns 203 /EndOfLine true /EncodedByteAlign true", rows)};
    fuzz(seeds, 3000, [](std::string_view bytes) {
        if (bytes.empty()) return;
        const auto bit = [&](int number) { return bytes[0] >> number & 1 ? "true" : "false"; };
        const std::array widths{203, 1, 64, 2480};
        const std::array kinds{-1, 0, 4, 1};
        const int width = widths[bytes[0] >> 6 & 3];
        const Chain chain(
            faxEntries(format("/K {0:d} /EndOfLine {1:s} /EncodedByteAlign {2:s} /EndOfBlock {3:s} "
                              "/Rows 30 /Columns {4:d}",
                              kinds[bytes[0] & 3], bit(2), bit(3), bytes[0] & 16 ? "false" : "true", width)),
            std::string(bytes.substr(1)));
        // However damaged the data, the decoder must give whole rows only: at width 203 the count
        // has to be a multiple of 26.
        EXPECT_EQ(chain->skip((width + 7) / 8 * 10'000) % ((width + 7) / 8), 0);
    });
}

}  // namespace
}  // namespace folioport::pdfreader
