/*
 * Writes a bitmap as a PNM, BMP or JPEG file. The three writers share one frame, which turns away
 * failed or empty bitmaps, opens the target, lets the format write its content and commits only
 * once that has gone through. Gray rows come straight from the bitmap's bytes, coloured ones by
 * way of Rgba. PNM and BMP are written row by row, while JPEG gathers the whole picture as RGB
 * before it is encoded.
 */
#include "graphics/pictures/encodePicture.h"
#include "graphics/raster/pixels/SBitmap.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TargetFile.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {
namespace {

bool isColored(const SBitmap& bitmap) { return bitmap.mode() != ModeMono1 && bitmap.mode() != ModeMono8; }

/// A gray row as it is stored. Both formats have 1 for black in a row of one bit; what pads it is 0.
std::string grayRowOf(const SBitmap& bitmap, std::int32_t y) {
    std::string row(bitmap.row(y), bitmap.row(y) + bytesOfRow(bitmap.mode(), bitmap.width()));
    if (bitmap.mode() == ModeMono8) return row;
    for (char& bits : row) bits = static_cast<char>(~bits);
    // Inverting has also flipped the padding, so it is cleared afterwards. For 10 pixels in 2
    // bytes the shift is 6, and the last byte keeps its upper two bits.
    row.back() = static_cast<char>(row.back() & 0xFF << (row.size() * 8 - bitmap.width()));
    return row;
}

std::vector<Rgba> colorsOfRow(const SBitmap& bitmap, std::int32_t y) {
    std::vector<Rgba> colors(bitmap.width());
    bitmap.readPixels(0, y, colors);
    return colors;
}

std::string rgbRowOf(const SBitmap& bitmap, std::int32_t y) {
    std::string row;
    for (const Rgba color : colorsOfRow(bitmap, y))
        appendNumber(row, color.red | color.green << 8 | color.blue << 16, 3);
    return row;
}

std::string bmpRowOf(const SBitmap& bitmap, std::int32_t y) {
    std::string row;
    if (isColored(bitmap)) {
        for (const Rgba color : colorsOfRow(bitmap, y))
            appendNumber(row, color.blue | color.green << 8 | color.red << 16);
    } else {
        row = grayRowOf(bitmap, y);
        // BMP rows end on a multiple of four bytes: a row of 10 bytes grows to 12, filled with
        // zeros.
        row.resize((row.size() + 3) / 4 * 4);
    }
    return row;
}

std::string bmpPaletteOf(SColorMode mode) {
    constexpr std::uint32_t grayStep = 0x010101, white = 0xFFFFFF;
    std::string palette;
    if (mode == ModeMono1) {
        // Entry 0 is white and entry 1 black, to match the inverted bits of grayRowOf().
        for (const std::uint32_t color : {white, 0u}) appendNumber(palette, color);
    } else if (mode == ModeMono8) {
        // Adding 1 to all three components at once gives 256 grays. The step past white still fits
        // into 32 bits, so the loop ends.
        for (std::uint32_t gray = 0; gray <= white; gray += grayStep) appendNumber(palette, gray);
    }
    return palette;
}

std::string bmpHeaderOf(const SBitmap& bitmap) {
    constexpr std::size_t fileHeaderSize = 14, infoHeaderSize = 40;
    const std::string palette = bmpPaletteOf(bitmap.mode());
    const std::size_t start = fileHeaderSize + infoHeaderSize + palette.size();
    // Row 0 is built just to learn its padded size, so the bitmap must have one; writeBitmapFile()
    // has turned away empty bitmaps before this runs.
    const std::size_t pixelBytes = bmpRowOf(bitmap, 0).size() * bitmap.height();
    std::string header = "BM";
    appendNumber(header, start + pixelBytes);
    appendNumber(header, 0);  // reserved
    appendNumber(header, start);
    appendNumber(header, infoHeaderSize);
    appendNumber(header, bitmap.width());
    // A positive height means that the rows are stored from the bottom up, the order in which
    // writeBMP() delivers them.
    appendNumber(header, bitmap.height());
    appendNumber(header, 1, 2);  // planes
    appendNumber(header, isColored(bitmap) ? 32 : bitmap.mode() == ModeMono8 ? 8 : 1, 2);
    appendNumber(header, 0);  // not compressed
    appendNumber(header, pixelBytes);
    // The fields so far take 38 bytes, and the 16 added here are zeros.
    header.resize(fileHeaderSize + infoHeaderSize);  // no resolution, and all colours of the palette count
    return header + palette;
}

template <class Write>
RasterResult writeBitmapFile(const SBitmap& bitmap, const std::filesystem::path& file, Write write) {
    if (bitmap.status() != RasterOk) return bitmap.status();
    if (bitmap.box().isEmpty()) return RasterWidthTooSmall;
    try {
        TargetFile target(file);
        BufferedFileWriter writer(target);
        write(writer);
        // The writer is closed before the commit, and an exception from either writing or closing
        // skips the commit. Exceptions other than the two kinds caught below go on to the caller.
        writer.close();
        target.commit();
        return RasterOk;
    } catch (const Failure& failure) {
        return failure.code() == errorFileAccess ? RasterFileOpenFailed : RasterEncoderFailed;
    } catch (const std::bad_alloc&) {
        return RasterNoMemory;
    }
}

}  // namespace

RasterResult SBitmap::writePNM(const std::filesystem::path& file) const {
    return writeBitmapFile(*this, file, [this](BufferedFileWriter& writer) {
        writer.Write(isColored(*this) ? "P6\n" : mode_ == ModeMono8 ? "P5\n" : "P4\n");
        // The line with the highest value, 255, belongs to P5 and P6 only; in a P4 file the pixels
        // follow the size at once.
        writer.Write(std::to_string(width_) + " " + std::to_string(height_) + (mode_ == ModeMono1 ? "\n" : "\n255\n"));
        for (std::int32_t y = 0; y < height_; ++y)
            writer.Write(isColored(*this) ? rgbRowOf(*this, y) : grayRowOf(*this, y));
    });
}

RasterResult SBitmap::writeBMP(const std::filesystem::path& file, const std::stop_token& stop) const {
    return writeBitmapFile(*this, file, [&](BufferedFileWriter& writer) {
        writer.Write(bmpHeaderOf(*this));
        for (std::int32_t y = height_ - 1; y >= 0; --y) {
            // Asked before each row, so a stop takes effect within one row, and throwing leaves
            // the target uncommitted.
            if (stop.stop_requested()) throw Cancelled();
            writer.Write(bmpRowOf(*this, y));
        }
    });
}

RasterResult SBitmap::writeJPEG(const std::filesystem::path& file) const {
    return writeBitmapFile(*this, file, [this](BufferedFileWriter& writer) {
        Picture picture{Picture::rgb, width_, height_};
        // Gray bitmaps are widened to three components as well, since the picture is declared as
        // RGB.
        for (std::int32_t y = 0; y < height_; ++y) picture.bytes += rgbRowOf(*this, y);
        writer.Write(encodeJpeg(picture));
    });
}

}  // namespace folioport::graphics
