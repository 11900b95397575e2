/*
 * Checks that the format and size of a picture are read from its first bytes. The files are no
 * more than headers written by hand, each of 300 by 10 pixels except the metafiles, whose size
 * stays 0 by 0. Each accepted header is also cut at every length, and a second test lists bytes
 * that must give no result.
 */
#include <string>

#include <gtest/gtest.h>

#include "graphics/pictures/PictureInfo.h"

using namespace folioport;
using namespace folioport::graphics;
using namespace std::string_literals;

namespace {

// The size takes bytes 18 to 25, as width and height of four bytes each, followed by one plane and
// a depth of 24 bits.
std::string bitmap(std::string_view size) {
    return "BM\x46\0\0\0\0\0\0\0\x36\0\0\0\x28\0\0\0"s + std::string(size) + "\1\0\x18\0"s;
}

}  // namespace

TEST(PictureInfo, TellsFormatAndSize) {
    struct Case {
        std::string bytes;
        PictureFormat format;
        int width;
        int height;
    };
    // 300 is 0x012C, stored as 2C 01 where the low byte comes first and as 01 2C otherwise. In the
    // JPEG the first segment has length 12, counting its two length bytes, so the frame of 1 by 1
    // in it is skipped. The TIFFs give the width in two bytes and the height in four, and both
    // kinds must be read. A height of -10 in the bitmap counts as 10.
    const Case cases[] = {
        {"\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\1\x2C\0\0\0\x0A"s, PictureFormat::png, 300, 10},
        {"GIF89a\x2C\1\x0A\0"s, PictureFormat::gif, 300, 10},
        // A thumbnail's frame inside a segment isn't the picture's; fill bytes stand before the marker.
        {"\xFF\xD8\xFF\xE1\0\x0C\xFF\xC0\0\x11\x08\0\1\0\1\0\xFF\xFF\xFF\xC2\0\x11\x08\0\x0A\1\x2C\3"s,
         PictureFormat::jpeg, 300, 10},
        {"II*\0\x08\0\0\0\2\0\0\1\3\0\1\0\0\0\x2C\1\0\0\1\1\4\0\1\0\0\0\x0A\0\0\0"s, PictureFormat::tiff, 300, 10},
        {"MM\0*\0\0\0\x08\0\2\1\0\0\3\0\0\0\1\1\x2C\0\0\1\1\0\4\0\0\0\1\0\0\0\x0A"s, PictureFormat::tiff, 300, 10},
        {bitmap("\x2C\1\0\0\x0A\0\0\0"s), PictureFormat::bmp, 300, 10},
        {bitmap("\x2C\1\0\0\xF6\xFF\xFF\xFF"s), PictureFormat::bmp, 300, 10},  // rows from the top
        {"\xD7\xCD\xC6\x9A\0\0\0\0\0\0\0\0\0\0\0\0"s, PictureFormat::wmf, 0, 0},
        {"\1\0\x09\0\0\3\x1A\0\0\0\0\0\0\0\0\0"s, PictureFormat::wmf, 0, 0},
        {"\1\0\0\0\x6C\0\0\0\0\0\0\0\0\0\0\0"s, PictureFormat::emf, 0, 0},
    };
    for (const Case& entry : cases) {
        const auto info = pictureInfo(entry.bytes);
        ASSERT_TRUE(info) << mediaTypeOf(entry.format);
        EXPECT_EQ(info->format, entry.format);
        EXPECT_EQ(info->width, entry.width);
        EXPECT_EQ(info->height, entry.height);
        // The format alone must be clear from 16 bytes; a shorter header is taken whole.
        EXPECT_EQ(pictureFormat(std::string_view(entry.bytes).substr(0, 16)), entry.format);
        // The cut headers may give a result or none, but reading must not go past their end.
        for (std::size_t size = 0; size < entry.bytes.size(); ++size) pictureInfo(entry.bytes.substr(0, size));
    }
}

TEST(PictureInfo, RefusesDamagedAndOtherFiles) {
    // Among these are a PNG that ends within its width, a GIF of no size, a JPEG without a frame,
    // a segment and a TIFF directory that lead beyond the end, and a PNG width of 0xFF000000, too
    // large for a positive int.
    const std::string cases[] = {"",
                                 "BM is the beginning of a text",
                                 "<svg/>",
                                 "\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\1"s,
                                 "GIF89a\0\0\0\0"s,
                                 "\xFF\xD8\xFF\xE0\0\2\xFF\xD9"s,
                                 "\xFF\xD8\xFF\xE0\xFF\xFF"s,
                                 "II*\0\xFF\xFF\xFF\xFF"s,
                                 "\x89PNG\r\n\x1A\n\0\0\0\rIHDR\xFF\0\0\0\0\0\0\x0A"s};
    for (const std::string& bytes : cases) EXPECT_FALSE(pictureInfo(bytes)) << bytes;
}
