/*
 * Compares the filters with three sources: data encoded by Ghostscript, short samples written by
 * hand with their exact results, and the encoders used for PostScript output. Decoders are reached
 * through Chain, which builds a stream object from dictionary entries, so the reading of Filter
 * and DecodeParms is tested along with them. The remaining tests look at limits, stopping, the
 * PostScript text for a chain and arbitrary input with arbitrary predictor parameters.
 */
#include "components/pdfreader/filters/postscript/ASCII85Encoder.h"
#include "components/pdfreader/filters/postscript/ASCIIHexEncoder.h"
#include "components/pdfreader/filters/postscript/FixedLengthEncoder.h"
#include "components/pdfreader/filters/postscript/RunLengthEncoder.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "tests/components/pdfreader/filters/decoding.h"
#include "tests/fuzz/fuzz.h"
#include "tests/outputOf.h"

namespace folioport::pdfreader {
namespace {

using namespace std::string_literals;

// RunLengthEncode takes a record size as its operand, the other filters a dictionary. The script
// reads a single string, so input beyond 65535 bytes would be lost, and closefile makes the filter
// write its last bytes and end mark. The folder is deleted on return, after the command has run.
std::string encodedByGhostscript(const std::string& filter, const std::string& parameters, std::string_view bytes) {
    const TemporaryFolder folder{std::filesystem::path()};
    writeFile(folder.path() / "plain", bytes);
    const std::string operand = filter == "RunLength" ? "0" : "<<" + parameters + ">>";
    return outputOf("gs -q -dNODISPLAY -dBATCH -c '(%stdout) (w) file " + operand + " /" + filter +
                    "Encode filter dup (%stdin) (r) file 65535 string readstring pop writestring closefile' <" +
                    (folder.path() / "plain").string());
}

// Reads a little and rewinds first, so the result is right only if a restart also clears what the
// encoder had pending and its place in the line.
template <class Encoder>
std::string encoded(std::string_view bytes, auto... arguments) {
    Encoder encoder(std::make_unique<MemoryStream>(bytes), arguments...);
    encoder.skip(3);
    encoder.rewind();
    return encoder.readAll(everything);
}

// Packs codes of 9 bits, highest bit first, as LZW has them until its table grows; five codes take
// 45 bits, rounded up to 6 bytes. Bit 9, the first of the second code, lands in byte 1 at position
// 6.
std::string lzwCodes(std::initializer_list<int> codes) {
    std::string bytes((codes.size() * 9 + 7) / 8, 0);
    for (int place = 0; const int code : codes) {
        for (int bit = 8; bit >= 0; --bit, ++place) bytes[place / 8] |= (code >> bit & 1) << (7 - place % 8);
    }
    return bytes;
}

TEST(Filters, DecodeWhatGhostscriptEncodes) {
    // The size fits the single string that Ghostscript reads and is a whole number of rows in each
    // case with a predictor: 77 columns of 1 bit take 10 bytes, 20 columns of 3 colors with 4 bits
    // take 30.
    const std::string bytes = mixedBytes(60'000);
    for (const auto& [filter, parameters] : std::vector<std::pair<std::string, std::string>>{
             {"ASCIIHex", ""},
             {"ASCII85", ""},
             {"RunLength", ""},
             {"LZW", ""},
             {"LZW", "/EarlyChange 0"},
             {"LZW", "/Predictor 12 /Columns 5"},
             {"Flate", "/Predictor 11 /Columns 100 /Colors 3"},
             {"Flate", "/Predictor 13 /Columns 50 /Colors 2 /BitsPerComponent 16"},
             {"Flate", "/Predictor 14 /Columns 25 /Colors 4"},
             {"Flate", "/Predictor 14 /Columns 77 /BitsPerComponent 1"},
             {"Flate", "/Predictor 2 /Columns 100 /Colors 3"},
             {"Flate", "/Predictor 2 /Columns 80 /BitsPerComponent 1"},
             {"Flate", "/Predictor 2 /Columns 20 /Colors 3 /BitsPerComponent 4"}}) {
        expectDecoding("/Filter /" + filter + "Decode /DecodeParms <<" + parameters + ">>",
                       encodedByGhostscript(filter, parameters, bytes), bytes);
    }
}

TEST(Filters, TakeOddAndDamagedData) {
    const auto predicted = [](const std::string& parameters) {
        return "/F /Fl /DP << /Predictor " + parameters + ">>";
    };
    std::string manyFilters;
    // A Crypt filter without parameters passes its data through, so the failure of this chain
    // comes from its 33 filters alone.
    for (int count = 0; count < 33; ++count) manyFilters += "/Crypt";
    // In run-length data 0xFF repeats the next byte 257 - 255 = 2 times, and 0x80 ends them. LZW
    // code 258 may be used while it is being defined, giving "aa" after "a", but not right after a
    // clear code. In the row that is cut off, predictor 12 adds 1 and 1 to "ab" and nothing to
    // "cd", which gives "bccd". With 2 bits per component, 0x57 holds 1, 1, 1 and two spare bits;
    // the sums 1, 2, 3 and the same spare bits make 0x6F.
    const struct {
        std::string entries, encoded, expected;
        bool fails = false;
    } cases[] = {
        {"/F /AHx", "48 6\n>", "H`"},
        {"/F /AHx", "4865", "He\0"s},
        {"/F /AHx", "4x>", "@"},
        {"/F /A85", "87cU\0RDZ"s, "Hello"},
        {"/F /A85", "z5l~>", "\0\0\0\0A"s},
        {"/F /RL", "\xFFx\x80\xFFy", "xx"},
        {"/F /RL", "\x02x", "x\xFF\xFF", true},
        {"/F /LZW", lzwCodes({256, 'a', 258, 257, 'b'}), "aaa"},
        {"/F /LZW", lzwCodes({'a', 'b', 256, 258, 'c'}), "ab", true},
        {"/F /LZW", lzwCodes({'a', 259, 'c'}), "a", true},
        {predicted("12 /Columns 4"), deflated("\0abcd\2\1\1"s), "abcdbccd"},
        {predicted("12 /Colors 32"), deflated("\2a"), "\2a"},
        {predicted("12 /Columns 16777217"), deflated("\2a"), "", true},
        {predicted("2 /Columns 2 /BitsPerComponent 16"), deflated("\x01\xFF\x01\x02"), "\x01\xFF\x03\x01"},
        {predicted("2 /Columns 3 /BitsPerComponent 2"), deflated("\x57"), "\x6F"},
        {"/F /Fl /DP [<< /Predictor 12 >>]", deflated("\2a\2\1"), "ab"},
        {"/F [/Fl] /DP << /Predictor 12 >>", deflated("\2a\2\1"), "ab"},
        {"/F [/Fl /Fl] /DP [null << /Predictor 12 >>]", deflated(deflated("\2a\2\1")), "ab"},
        {"/F [/Crypt /AHx]", "41>", "A"},
        {"/F (a file)", "41>", "41>"},
        {"/F [/Unknown /AHx]", "41>", "", true},
        {"/F [5]", "41>", "", true},
        {"/F [" + manyFilters + "]", "41>", "", true},
    };
    for (const auto& [entries, encoded, expected, fails] : cases) {
        const Chain chain(entries, encoded);
        EXPECT_EQ(chain->readAll(everything), expected) << entries;
        // Must come after readAll, since a fault shows up only once the decoder reaches it. What
        // was decoded before it is still delivered.
        EXPECT_EQ(chain->failed(), fails) << entries;
    }
}

TEST(Filters, AllOfAChainReachTheirEndMarks) {
    // The Flate data end just where a block of the filter below ends.
    const std::string bytes = mixedBytes(8192 - deflated("", 0).size());
    // Level 0 stores the bytes with the same overhead as for empty input, so the packed data are
    // exactly 8192 bytes. The end mark of ASCII85 is then reached only if the filter below is read
    // on after Flate has finished.
    expectDecoding("/F [/A85 /Fl]", encoded<ASCII85Encoder>(deflated(bytes, 0)), bytes);
}

TEST(Filters, DoNotMultiplyTheirGrowthUnseen) {
    // The hexadecimal decoder skips blanks, so the megabytes between the filters never appear in
    // the output, where a limit on its size could notice them. One mebibyte passes and four must
    // fail.
    const auto behindBlanks = [](std::size_t count) { return deflated(deflated(std::string(count, ' ') + "41>")); };
    EXPECT_EQ(decoded("/F [/Fl /Fl /AHx]", behindBlanks(1 << 20)), "A");
    const Chain chain("/F [/Fl /Fl /AHx]", behindBlanks(4 << 20));
    EXPECT_EQ(chain->readAll(everything), "");
    EXPECT_TRUE(chain->failed());
}

TEST(Filters, EndWhenTheyAreStopped) {
    const PdfObject object = streamObject("<< /F /Fl >>", deflated(std::string(1 << 20, 'x')));
    std::stop_source stop;
    const auto stream = object.openStream(stop.get_token());
    // Asking for the window decodes a first block. The bytes that were ready before the stop are
    // still given, and then the stream counts as failed, so a stopped stream can't be taken for a
    // complete one.
    const std::size_t ready = stream->window().size();
    stop.request_stop();
    EXPECT_EQ(stream->skip(everything), ready);
    EXPECT_TRUE(stream->failed());
}

TEST(Filters, TellPostScriptHowToDecode) {
    const auto text = [](const std::string& entries, int level) {
        // The result is empty when PostScript of that level can't decode the whole chain. Flate
        // needs level 3, and a single filter that can't be expressed is enough to refuse.
        return Chain(entries, "")->postScriptFilterText(level, " ");
    };
    EXPECT_EQ(text("/F [/AHx /A85 /RL /DCT]", 2),
              " /ASCIIHexDecode filter\n /ASCII85Decode filter\n /RunLengthDecode filter\n << >> /DCTDecode filter\n");
    EXPECT_EQ(text("/F [/LZW /Fl] /DP [<< /EarlyChange 0 >>]", 3),
              " << /EarlyChange 0 >> /LZWDecode filter\n << >> /FlateDecode filter\n");
    EXPECT_FALSE(text("/F /AHx", 1));
    for (const std::string entries :
         {"/F [/Fl /AHx]", "/F /LZW /DP << /Predictor 2 >>", "/F /JPXDecode", "/F /Other"}) {
        EXPECT_FALSE(text(entries, 2)) << entries;
    }
    // The same two filters give opposite answers, so their order decides.
    EXPECT_TRUE(Chain("/F [/Fl /AHx]", "")->producesBinary(true));
    EXPECT_FALSE(Chain("/F [/AHx /Fl]", "")->producesBinary(true));
}

TEST(Encoders, AreUndoneByTheirDecoders) {
    std::vector<std::string> samples = {"", "a", mixedBytes(20'000)};
    // A run-length record holds at most 128 bytes, so these sizes lie on both sides of that limit,
    // once as a single run of zeros and once, below, without any repeat, since each byte there
    // equals its own index.
    for (const std::size_t size : {127, 128, 129, 130}) {
        samples.emplace_back(size, 0);
        samples.emplace_back();
        while (samples.back().size() < size) samples.back() += static_cast<char>(samples.back().size());
    }
    for (const std::string& bytes : samples) {
        EXPECT_EQ(decoded("/F /AHx", encoded<ASCIIHexEncoder>(bytes)), bytes);
        EXPECT_EQ(decoded("/F /A85", encoded<ASCII85Encoder>(bytes)), bytes);
        EXPECT_EQ(decoded("/F /RL", encoded<RunLengthEncoder>(bytes)), bytes);
    }
}

TEST(Encoders, WriteShortFormsAndLines) {
    // The line breaks after 64 digits, so 33 bytes leave one pair for the second line.
    EXPECT_EQ(encoded<ASCIIHexEncoder>(std::string(33, '\xFF')), std::string(64, 'f') + "\nff>");
    // Four zero bytes shrink to one z, and 65 of these fill a line. The single byte left over
    // becomes two digits.
    EXPECT_EQ(encoded<ASCII85Encoder>(std::string(4 * 65, 0) + "A"), std::string(65, 'z') + "\n5l~>");
    // A literal record starts with its length less one, 2 for "xyz"; a run starts with 257 less
    // its length, 0xFC = 252 for five.
    EXPECT_EQ(encoded<RunLengthEncoder>("xyzxxxxx"), "\x02xyz\xFCx");
    EXPECT_EQ(encoded<FixedLengthEncoder>("abcd", 2), "ab");
    // A length of -1 sets no limit.
    EXPECT_EQ(encoded<FixedLengthEncoder>("abcd", -1), "abcd");
}

// The first bytes choose the prediction.
TEST(Fuzz, SimpleFilters) {
    const std::string bytes = mixedBytes(600);
    // The escapes are octal: \14\7\1\10 asks for predictor 12, 7 columns, 1 color and 8 bits.
    const std::vector<std::string> seeds = {
        "\2\5\3\4" + encodedByGhostscript("LZW", "", bytes), "\14\7\1\10" + encoded<RunLengthEncoder>(bytes),
        "\17\2\2\20" + encoded<ASCII85Encoder>(bytes), "\1\1\1\1" + encoded<ASCIIHexEncoder>(bytes)};
    fuzz(seeds, 1000, [](std::string_view input) {
        if (input.size() < 4) return;
        // The limits let through values that no sound file has, such as 0 columns or 17 bits.
        // Where char is signed, bytes above 127 even give negative numbers.
        const auto number = [&](int index, int limit) { return std::to_string(input[index] % limit); };
        const std::string prediction = "/DP << /Predictor " + number(0, 16) + "/Columns " + number(1, 128) +
                                       "/Colors " + number(2, 33) + "/BitsPerComponent " + number(3, 18) + ">>";
        const std::string data(input.substr(4));
        for (const std::string name : {"AHx", "A85", "RL", "LZW"})
            Chain("/F /" + name + prediction, data)->skip(1 << 20);
        // The input is packed first, without compression, because arbitrary bytes would mostly
        // fail in zlib and never reach the prediction. Nothing is compared here: decoding only has
        // to come to an end, and the skip bounds its output to 1 MiB.
        Chain("/F /Fl" + prediction, deflated(data, 0))->skip(1 << 20);
    });
}

}  // namespace
}  // namespace folioport::pdfreader
