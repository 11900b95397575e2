/*
 * Checks the streams by reading known bytes and comparing both what comes out and where the
 * reading stops. Memory and file streams go through the same steps, since a caller sees both as a
 * BaseStream. The other tests read from a MemoryStream: lines, a stream embedded in another, and
 * image samples of several depths.
 */
#include <gtest/gtest.h>

#include "components/pdfreader/streams/EmbedStream.h"
#include "components/pdfreader/streams/FileStream.h"
#include "components/pdfreader/streams/ImageSampleReader.h"
#include "components/pdfreader/streams/MemoryStream.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t everything = std::string::npos;

TEST(BaseStream, StaysWithinItsPieceInMemoryAndInAFile) {
    // Each number is written at the offset that it names, so a read from a wrong place gives other
    // text.
    std::string text;
    while (text.size() < 200'000) text += std::to_string(text.size());
    const TemporaryFolder folder{std::filesystem::path()};
    writeFile(folder.path() / "bytes", text);
    MemoryStream memory(text);
    FileStream file(folder.path() / "bytes");
    for (BaseStream* whole : std::initializer_list<BaseStream*>{&memory, &file}) {
        EXPECT_EQ(whole->readAll(everything), text);
        // Offsets still count from the beginning of the whole, but nothing before 50 can be
        // reached any more.
        whole->shiftStart(50);
        const auto piece = whole->subStream(100, 5000);
        EXPECT_EQ(piece->tell(), 100);
        EXPECT_EQ(piece->skip(2000), 2000u);
        EXPECT_EQ(piece->tell(), 2100);
        // Offset 0 lies before the piece, so this goes to its start at 100.
        piece->seek(0);
        EXPECT_EQ(piece->readAll(everything), text.substr(100, 5000));
        // The piece ends at 5100, which leaves 10 bytes. Adding this length to the offset would
        // overflow.
        EXPECT_EQ(piece->subStream(5090, INT64_MAX)->readAll(everything), text.substr(5090, 10));
        // A start before 50 is moved up to 50, and the length of 3 stays.
        EXPECT_EQ(whole->subStream(0, 3)->readAll(everything), text.substr(50, 3));
        EXPECT_EQ(whole->subStream(99'999'999)->readByte(), Stream::end);
        EXPECT_EQ(whole->subStream(100, -1)->readByte(), Stream::end);
    }
}

TEST(Stream, ReadsLinesWithAnyEnd) {
    // CR LF is one end, but CR CR is two with an empty line between. A line of more than 4 bytes
    // comes in parts, and the last needs no end.
    MemoryStream bytes("ab\r\ncd\r\rlonger\nz");
    for (const char* line : {"ab", "cd", "", "long", "er", "z"}) EXPECT_EQ(bytes.readLine(4), line);
    EXPECT_EQ(bytes.readLine(4), std::nullopt);
}

TEST(EmbedStream, LeavesItsSourceBehindTheLastByteUsed) {
    // Each EmbedStream goes on where the one before stopped, so reading ahead in the source would
    // lose bytes for the next.
    MemoryStream source("abcdefgh");
    EXPECT_EQ(EmbedStream(source, 0).readAll(everything), "");
    EXPECT_EQ(EmbedStream(source).readAll(2), "ab");
    EXPECT_EQ(EmbedStream(source, 3).readAll(everything), "cde");
    EXPECT_EQ(source.readAll(everything), "fgh");
}

TEST(ImageSampleReader, UnpacksEveryDepthAndFillsWhatIsMissingWithOnes) {
    using Samples = std::vector<int>;
    // Each row begins at a new byte. With 3 bits a row takes two: 0x12 0x34 begins 000 100 100,
    // which is 0, 4, 4. The next has only 0x56 and is filled with ones: 010 101 101, or 2, 5, 5.
    // Of 16 bits the upper 8 are kept.
    const std::pair<int, Samples> cases[] = {{1, {0, 0, 0, 0, 0, 1, 0, 1, 0}},
                                             {2, {0, 1, 0, 0, 3, 1, 1, 1, 1}},
                                             {3, {0, 4, 4, 2, 5, 5, 7, 7, 7}},
                                             {4, {1, 2, 3, 5, 6, 15, 15, 15, 15}},
                                             {8, {0x12, 0x34, 0x56, 255, 255, 255, 255, 255, 255}},
                                             {16, {0x12, 0x56, 255, 255, 255, 255, 255, 255, 255}}};
    for (const auto& [bits, expected] : cases) {
        MemoryStream bytes("\x12\x34\x56");
        ImageSampleReader reader(bytes, 3, 1, bits);
        Samples byRows, byPixels;
        for (int row = 0; row < 3; ++row) std::ranges::copy(reader.readRow(), std::back_inserter(byRows));
        EXPECT_EQ(byRows, expected) << bits;
        // One pixel is taken first, so that rewind() has a row begun to forget.
        reader.readPixel();
        reader.rewind();
        reader.skipRow();
        // Six pixels cross from the second row into the third, so readPixel() has to pass over the
        // padding between them.
        for (int pixel = 0; pixel < 6; ++pixel) byPixels.push_back(reader.readPixel()[0]);
        EXPECT_EQ(byPixels, Samples(expected.begin() + 3, expected.end())) << bits;
    }
}

}  // namespace
}  // namespace folioport::pdfreader
