/*
 * Decodes a PNG file with libpng into rows of four bytes for each pixel. start() reads the header,
 * checks the size and asks for the conversions; decode() then passes on each row as it comes or,
 * for an interlaced picture, keeps all rows until the last pass. Errors in the library jump back
 * into start() or readRow(), and leave as exceptions from there.
 */
#include <csetjmp>
#include <cstring>
#include <string>

#include <png.h>

#include "graphics/pictures/decoders/decoders.h"

namespace folioport::graphics {

namespace {

/// All state that a jump out of the library must leave whole.
struct PngDecoder {
    // What the library hasn't read yet; readBytes() shortens it from the front.
    std::string_view bytes;
    std::string reason;
    png_structp png = nullptr;
    png_infop info = nullptr;
    int passes = 1;
    std::vector<std::uint8_t> pixels;

    ~PngDecoder() { png_destroy_read_struct(&png, &info, nullptr); }

    void decode(FrameBuilder& frame);
    void start();
    bool readRow(std::uint8_t* row);
};

[[noreturn]] void fail(png_structp png, png_const_charp reason) {
    static_cast<PngDecoder*>(png_get_error_ptr(png))->reason = reason;
    png_longjmp(png, 1);
}

void readBytes(png_structp png, png_bytep target, std::size_t size) {
    std::string_view& bytes = static_cast<PngDecoder*>(png_get_io_ptr(png))->bytes;
    if (size > bytes.size()) png_error(png, "it breaks off");
    std::memcpy(target, bytes.data(), size);
    bytes.remove_prefix(size);
}

void PngDecoder::start() {
    if (setjmp(png_jmpbuf(png))) throw pictureFailure(reason);
    png_set_read_fn(png, this, readBytes);
    constexpr png_uint_32 anyLength = 0x7FFFFFFF;  // the number of pixels is what counts
    png_set_user_limits(png, anyLength, anyLength);
    png_read_info(png, info);
    passes = png_set_interlace_handling(png);
    const png_uint_32 width = png_get_image_width(png, info), height = png_get_image_height(png, info);
    passes > 1 ? checkPictureSize(width, height, mostKeptPixels) : checkPictureSize(width, height);
    // These turn palettes, gray, 16-bit channels and transparent colours into red, green, blue and
    // alpha of 8 bits, opaque where the file has no alpha. They must be set before
    // png_read_update_info(), from which decode() gets the size of a row.
    png_set_expand(png);
    png_set_strip_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
    png_read_update_info(png, info);
}

// Apart from decode(), whose loop variables change between rows and would be indeterminate after a
// jump back into it.
bool PngDecoder::readRow(std::uint8_t* row) {
    if (setjmp(png_jmpbuf(png))) return false;
    png_read_row(png, row, nullptr);
    return true;
}

void PngDecoder::decode(FrameBuilder& frame) {
    png = png_create_read_struct(PNG_LIBPNG_VER_STRING, this, fail, [](png_structp, png_const_charp) {});
    if (png) info = png_create_info_struct(png);
    if (!info) throw std::bad_alloc();
    start();

    const std::size_t height = png_get_image_height(png, info);
    const std::size_t rowSize = png_get_rowbytes(png, info);
    frame.begin(png_get_image_width(png, info), static_cast<std::int64_t>(height));
    // The passes of an interlaced picture fill the rows bit by bit.
    pixels.resize(passes > 1 ? rowSize * height : rowSize);
    for (int pass = 0; pass < passes; ++pass) {
        for (std::size_t y = 0; y < height; ++y) {
            std::uint8_t* row = passes > 1 ? &pixels[y * rowSize] : pixels.data();
            if (!readRow(row)) throw pictureFailure(reason);
            // Earlier passes leave gaps in the rows, so only the last one may give them to the
            // builder.
            if (pass == passes - 1) frame.addRow(row);
        }
    }
}

}  // namespace

void decodePng(std::string_view bytes, FrameBuilder& frame) {
    PngDecoder decoder;
    decoder.bytes = bytes;
    decoder.decode(frame);
}

}  // namespace folioport::graphics
