/*
 * Decodes small pictures of each format and checks their pixels, then damages or enlarges them and
 * expects a failure with the code for a bad file. The samples all show red, or transparency in the
 * GIF, on the left and blue on the right, so one loop serves them all. Pictures that would be long
 * as text, such as bitmaps and a large JPEG, are put together byte by byte. Further tests check
 * that a JPEG in scans waits for memory held by others, and that encoded pictures have the right
 * content.
 */
#include <array>
#include <atomic>
#include <chrono>
#include <optional>
#include <string>
#include <thread>

#include <gtest/gtest.h>

#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/decodePicture.h"
#include "graphics/pictures/encodePicture.h"
#include "platform/memory/RoomForPixels.h"
#include "platform/object/Failure.h"
#include "platform/text/base64.h"

using namespace folioport;
using namespace folioport::graphics;
using namespace std::string_literals;

namespace {

using Color = std::array<int, 4>;

Color colorAt(const Frame& frame, int x, int y) {
    // A pixel is four bytes, red, green, blue and alpha. The check by at turns a place outside the
    // frame into an exception.
    const std::uint8_t* pixel = &frame.pixels.at((std::size_t(y) * frame.width + x) * 4);
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

bool isNear(const Color& left, const Color& right) {
    // JPEG changes colours a little, so each channel may differ by 15.
    for (int i = 0; i < 4; ++i)
        if (std::abs(left[i] - right[i]) > 15) return false;
    return true;
}

constexpr Color red{255, 0, 0, 255};
constexpr Color blue{0, 0, 255, 255};
constexpr Color clear{0, 0, 0, 0};

// Each is 16 × 8 pixels, red on the left and blue on the right.
const std::string interlacedPng = decodeBase64(
    "iVBORw0KGgoAAAANSUhEUgAAABAAAAAICAYAAAGHcU8BAAAAPUlEQVQoz2P4z8Dwn4Hh/38GGIMRwmBgYIRQDBgCTAxoAK4CLoDKxdRBfRMo"
    "V4DhBgwF+KUJ20CxE2luAABu1xcE6nHpZAAAAABJRU5ErkJggg==");
const std::string progressiveJpeg = decodeBase64(
    "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdBRkxOUlNSMj5a"
    "YVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT0//"
    "wgARCAAIABADASIAAhEBAxEB/8QAFgABAQEAAAAAAAAAAAAAAAAAAAQF/8QAFAEBAAAAAAAAAAAAAAAAAAAABP/aAAwDAQACEAMQAAABz4Bj"
    "/wD/xAAUEAEAAAAAAAAAAAAAAAAAAAAQ/9oACAEBAAEFAj//xAAXEQADAQAAAAAAAAAAAAAAAAAABUKB/9oACAEDAQE/AWc6f//EABgRAAID"
    "AAAAAAAAAAAAAAAAAAAFQoHB/9oACAECAQE/AVM60//EABQQAQAAAAAAAAAAAAAAAAAAABD/2gAIAQEABj8CP//EABQQAQAAAAAAAAAAAAAA"
    "AAAAABD/2gAIAQEAAT8hP//aAAwDAQACAAMAAAAQc//EABYRAAMAAAAAAAAAAAAAAAAAAACB8P/aAAgBAwEBPxCSP//EABQRAQAAAAAAAAAA"
    "AAAAAAAAAAD/2gAIAQIBAT8QB//EABQQAQAAAAAAAAAAAAAAAAAAABD/2gAIAQEAAT8QP//Z");
const std::string cmykJpeg = decodeBase64(
    "/9j/7gAOQWRvYmUAZAAAAAAC/9sAQwAGBAUGBQQGBgUGBwcGCAoQCgoJCQoUDg8MEBcUGBgXFBYWGh0lHxobIxwWFiAsICMmJykqKRkfLTAt"
    "KDAlKCko/9sAQwEHBwcKCAoTCgoTKBoWGigoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgoKCgo/8AA"
    "FAgACAAQBAEiAAIRAQMRAQQiAP/EABcAAQADAAAAAAAAAAAAAAAAAAAGBwj/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QAFAEBAAAAAAAAAAAA"
    "AAAAAAAABv/EABkRAAIDAQAAAAAAAAAAAAAAAAAHRILCg//aAA4EAQACEQMRBAAAPwCxE/AObETpgBLKVTZqkB//2Q==");
// Red is transparent.
const std::string interlacedGif = decodeBase64(
    "R0lGODlhEAAIAPAAAAAA/wAAACH5BAEAAAEAIf8LSW1hZ2VNYWdpY2sNZ2FtbWE9MC40NTQ1NQAsAAAAABAACABAAhOMb6CriMzcgUsmCmzA2XL9"
    "eVgBADs=");
const std::string tiff = decodeBase64(
    "SUkqAGoAAACAP9/gCCACBQWEQmFQuGQ2HQgAwWDw+KRWLQuJwSMxeOR2ExGNQOPSOSRuNySUQ+QQaRSmXQ+TS2XzOIRKZTScSyESecy6Vzyey6Y0"
    "GaT+b0SU0OkT6bUuZ0qnSSjVGXQEABEAAAEDAAEAAAAQAAAAAQEDAAEAAAAIAAAAAgEDAAQAAAA8AQAAAwEDAAEAAAAFAAAABgEDAAEAAAACAAAA"
    "CgEDAAEAAAABAAAAEQEEAAEAAAAIAAAAEgEDAAEAAAABAAAAFQEDAAEAAAAEAAAAFgEDAAEAAAAIAAAAFwEEAAEAAABhAAAAHAEDAAEAAAABAAAA"
    "KQEDAAIAAAAAAAEAPQEDAAEAAAACAAAAPgEFAAIAAAB0AQAAPwEFAAYAAABEAQAAUgEDAAEAAAACAAAAAAAAABAAEAAQABAAhetRAAAAgADD9agA"
    "AAAAAs3MTAAAAAABzcxMAAAAgADNzEwAAAAAAo/C9QAAAAAQNxqgAAAAAAIrhwoAAAAgAA==");

// The colours are red and blue.
std::string bitmap(int depth, int compression, const std::string& data) {
    // The pixels start at 0x3E = 62, directly behind 14 bytes of file header, 40 of bitmap header
    // and two colours of 4. Another number of colours would need another offset.
    return "BM\0\0\0\0\0\0\0\0\x3E\0\0\0\x28\0\0\0\x10\0\0\0\x08\0\0\0\1\0"s + static_cast<char>(depth) + "\0"s +
           static_cast<char>(compression) + std::string(23, '\0') + "\0\0\xFF\0\xFF\0\0\0"s + data;
}
std::string repeated(const std::string& row) {
    std::string rows;
    for (int i = 0; i < 8; ++i) rows += row;
    return rows;
}
// Eight zero bits choose red and eight one bits blue; two more bytes fill the row to a multiple of
// four.
const std::string oneBitBmp = bitmap(1, 0, repeated("\x00\xFF\0\0"s));
// Runs in the first row, single pixels in the second; a jump leads from the middle of the third to that of the last.
const std::string runsBmp =
    bitmap(8, 1, "\x08\0\x08\1\0\0\0\x10\0\0\0\0\0\0\0\0\1\1\1\1\1\1\1\1\0\0\x08\0\0\2\0\5\x08\1\0\1"s);

/// A gray square in which each block takes one bit.
std::string flatJpeg(int side) {
    // The high byte comes first, and two bytes hold sides up to 65535.
    const std::string length{static_cast<char>(side >> 8), static_cast<char>(side)};
    // Rounded up, as a block at the edge may be partly outside: a side of 500 needs 63 blocks.
    const int blocksAcross = (side + 7) / 8;
    // The code table has a single code of one bit, which means no change of brightness, so each
    // block is one zero bit. For a side of 3000 that is 375 * 375 = 140625 bits, or 17579 bytes
    // with the one added for the remainder.
    return "\xFF\xD8\xFF\xDB\0\x43\0"s + std::string(64, 1) + "\xFF\xC2\0\x0B\x08"s + length + length +
           "\1\1\x11\0\xFF\xC4\0\x14\0\1"s + std::string(16, 0) + "\xFF\xDA\0\x08\1\1\0\0\0\0"s +
           std::string(blocksAcross * blocksAcross / 8 + 1, 0) + "\xFF\xD9";
}

}  // namespace

TEST(DecodePicture, GivesThePixelsOfEachFormat) {
    struct Case {
        const char* name;
        const std::string& bytes;
        Color left;
        Color right;
    };
    for (const Case& entry :
         {Case{"png", interlacedPng, red, blue}, Case{"jpeg", progressiveJpeg, red, blue},
          Case{"cmyk", cmykJpeg, red, blue}, Case{"gif", interlacedGif, clear, blue}, Case{"tiff", tiff, red, blue},
          Case{"bmp", oneBitBmp, red, blue}, Case{"packed bmp", runsBmp, red, blue}}) {
        const Frame frame = decodePicture(entry.bytes);
        ASSERT_EQ(frame.width, 16) << entry.name;
        ASSERT_EQ(frame.height, 8) << entry.name;
        // The points lie well away from the border at x 8, where JPEG mixes the colours. One is in
        // the bottom row and one in the top row, so missing rows show as well.
        EXPECT_TRUE(isNear(colorAt(frame, 2, 7), entry.left)) << entry.name;
        EXPECT_TRUE(isNear(colorAt(frame, 13, 0), entry.right)) << entry.name;

        // The smaller size doesn't keep the proportions, so both directions are scaled by their
        // own factor.
        const Frame small = decodePicture(entry.bytes, {4, 3});
        ASSERT_EQ(small.pixels.size(), 4u * 3 * 4) << entry.name;
        EXPECT_TRUE(isNear(colorAt(small, 0, 1), entry.left)) << entry.name;
        EXPECT_TRUE(isNear(colorAt(small, 3, 2), entry.right)) << entry.name;
    }
}

TEST(DecodePicture, RefusesDamagedAndHugePictures) {
    // True just for a failure with the code for a bad file. A picture that decodes or a failure
    // with another code gives false, and any other exception ends the test.
    const auto fails = [](const std::string& bytes) {
        try {
            decodePicture(bytes);
        } catch (const Failure& failure) {
            return failure.code() == errorFileFormat;
        }
        return false;
    };
    EXPECT_TRUE(fails("hello"));
    // The width and height of a bitmap end at byte 25, those of PNG and GIF sooner, so the changes
    // below leave these sizes alone.
    constexpr std::size_t behindSize = 26;
    for (const std::string* bytes : {&interlacedPng, &interlacedGif, &tiff, &oneBitBmp, &runsBmp}) {
        EXPECT_TRUE(fails(bytes->substr(0, bytes->size() * 3 / 4))) << bytes->substr(0, 4);
        // No change of a byte may do harm; most give a failure, some another picture.
        for (std::size_t i = behindSize; i < std::min<std::size_t>(bytes->size(), 200); ++i) {
            std::string damaged = *bytes;
            // Flips the highest and the lowest bit, which makes a large and a small change to the
            // number at once.
            damaged[i] = static_cast<char>(damaged[i] ^ 0x81);
            fails(damaged);
        }
    }
    std::string huge = interlacedPng;
    // 65536 pixels each way would need 16 gigabytes at four bytes a pixel.
    huge.replace(16, 8, "\0\1\0\0\0\1\0\0"s);
    EXPECT_TRUE(fails(huge));
    // Jumps lead to the last of 15,000 rows.
    std::string jumps;
    // Each jump passes 255 rows in four bytes, so 240 bytes of data stand for a picture of 225
    // million pixels. The length of the data alone thus doesn't tell how large a bitmap with runs
    // may be.
    for (int i = 0; i < 60; ++i) jumps += "\0\2\0\xFF"s;
    huge = bitmap(8, 1, jumps);
    huge.replace(18, 8, "\x98\x3A\0\0\x98\x3A\0\0"s);
    EXPECT_TRUE(fails(huge));
    huge = interlacedGif;
    // This enlarges the screen of the GIF to 15000 by 15000, while the image inside it remains 16
    // by 8.
    huge.replace(6, 4, "\x98\x3A\x98\x3A");
    EXPECT_TRUE(fails(huge));
    huge = oneBitBmp;
    huge.replace(18, 8, "\0\0\1\0\0\0\1\0"s);
    EXPECT_TRUE(fails(huge));
}

TEST(DecodePicture, LargeJpegNeedsABitForEachBlock) {
    const std::string jpeg = flatJpeg(3000);
    // 375 is an eighth of 3000, one pixel for each block. Without any change of brightness every
    // pixel has the middle gray 0x80.
    EXPECT_EQ(decodePixels(jpeg, {375, 375}).bytes, std::string(375 * 375, '\x80'));
    // Half of the large file is refused because bits for many blocks are missing, yet half of the
    // small one below is still decoded at its full width.
    EXPECT_THROW(decodePixels(jpeg.substr(0, jpeg.size() / 2)), Failure);
    const std::string small = flatJpeg(500);
    EXPECT_EQ(decodePixels(small.substr(0, small.size() / 2)).width, 500);
}

TEST(DecodePicture, JpegsInScansWaitForRoom) {
    // Takes so much room that the decoder has to wait. It is declared before the thread and held
    // in an optional, so that it can be given back while the thread is running.
    std::optional<RoomForPixels> others(std::in_place, 1'000'000'000, std::stop_token(), RoomForPixels::decoding);
    std::atomic<bool> isDecoded = false;
    std::jthread decoding([&] { isDecoded = decodePixels(progressiveJpeg).width == 16; });
    // A slow machine can't make the next check fail: a thread that has not started yet hasn't
    // decoded anything either.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(isDecoded);
    // Gives the room back, which must wake the decoder; otherwise join would never return.
    others.reset();
    decoding.join();
    EXPECT_TRUE(isDecoded);
}

TEST(EncodePicture, PngComesBack) {
    for (const std::string* bytes : {&interlacedPng, &interlacedGif}) {
        const Frame frame = decodePicture(*bytes);
        const Frame again = decodePicture(encodePng(frame));
        EXPECT_EQ(again.width, frame.width);
        // PNG loses nothing, so the pixels must be equal and not just near, including the
        // transparent ones of the GIF.
        EXPECT_EQ(again.pixels, frame.pixels);
    }
}

TEST(EncodePicture, MetafileHoldsTheRowsFromTheBottomOnWhite) {
    // The lower row is black, once with alpha 0 and once with alpha 128. On white these become 255
    // and 255 - 128 = 127, the FF and 7F of the first stored row.
    const Frame frame{2, 2, {255, 0, 0, 255, 0, 0, 255, 255, 0, 0, 0, 0, 0, 0, 0, 128}};
    const std::string bytes = encodeWmf(frame);
    EXPECT_EQ(pictureFormat(bytes), PictureFormat::wmf);
    // A row is two pixels of three bytes, blue first, and two zero bytes that fill it up to eight.
    const std::string rows = "\xFF\xFF\xFF\x7F\x7F\x7F\0\0"s + "\0\0\xFF\xFF\0\0\0\0"s;
    const std::string end = "\3\0\0\0\0\0"s;
    EXPECT_TRUE(bytes.ends_with(rows + end));
    // The header counts all words, and those of the largest record.
    EXPECT_EQ(static_cast<unsigned char>(bytes[6]) * 2u, bytes.size());
    // The record with the bitmap has 6 bytes of size and function, 22 of parameters, 40 of bitmap
    // header and 16 of pixels: 84 bytes or 42 words.
    EXPECT_EQ(static_cast<unsigned char>(bytes[12]) * 2u, 6u + 22 + 40 + 16);
}
