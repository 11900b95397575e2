/*
 * Decodes JPEG files with the library, either into the rows of a FrameBuilder or directly into a
 * gray or RGB picture. open() reads the header, checks the size and picks a scale; start() fixes
 * the colours and lets the library take its memory; readRow() then gets one row at a time. The
 * library reports errors by a jump, which each of these methods catches for itself and turns into
 * an exception. For pictures in several scans the library keeps its blocks in memory that this
 * code provides.
 */
#include <csetjmp>
#include <cstdio>
#include <cstdlib>
#include <list>
#include <memory>
#include <optional>
#include <span>

#include <jerror.h>
#include <jpeglib.h>

#include "graphics/pictures/JpegBounds.h"
#include "graphics/pictures/decoders/decoders.h"
#include "platform/memory/RoomForPixels.h"
#include "platform/memory/largeBuffers.h"

/// The blocks of one component, which a picture of several scans keeps until the last. The library leaves open what
/// this is.
struct jvirt_barray_control {
    // Comes from calloc(), so it must go back through free().
    std::unique_ptr<JBLOCK[], decltype(&std::free)> blocks;
    std::vector<JBLOCKROW> rows;
};

namespace folioport::graphics {

namespace {

/// All state that a jump out of the library must leave whole.
struct JpegDecoder {
    jpeg_error_mgr errors{};
    // Valid only while the function that called setjmp() is running. That is why open(), start()
    // and readRow() each set it again before they call the library.
    std::jmp_buf failed;
    char reason[JMSG_LENGTH_MAX] = "";
    jpeg_progress_mgr progress{};
    jpeg_decompress_struct picture{};
    std::uint64_t blockCount = 0;
    int mostScans = 1;
    std::optional<RoomForPixels> room;  // for the kept blocks
    // A list, because the library holds pointers to its elements while more are added.
    std::list<jvirt_barray_control> keptBlocks;
    std::vector<std::uint8_t> row;
    std::stop_token stop;

    ~JpegDecoder() { jpeg_destroy_decompress(&picture); }

    void open(std::string_view bytes, WantedSize wanted);
    void checkBounds(std::size_t fileSize);
    void decode(FrameBuilder& frame);
    std::optional<Picture> decodePlainly(WantedSize wanted);
    bool hasInks() const { return picture.jpeg_color_space == JCS_CMYK || picture.jpeg_color_space == JCS_YCCK; }
    void start(J_COLOR_SPACE space);
    void readRow();
    [[noreturn]] void throwFailure() const;
};

// The library relies on this not returning. The message is written into the decoder before the
// jump, as throwFailure() reads it afterwards.
[[noreturn]] void fail(j_common_ptr picture) {
    auto& decoder = *static_cast<JpegDecoder*>(picture->client_data);
    picture->err->format_message(picture, decoder.reason);
    std::longjmp(decoder.failed, 1);
}

// The library calls this again and again as it works, also while it goes through the scans before
// the first row. So a file with very many scans ends early, and a stop request needn't wait for a
// row.
void watchProgress(j_common_ptr picture) {
    const auto& decoder = *static_cast<JpegDecoder*>(picture->client_data);
    if (decoder.picture.input_scan_number > decoder.mostScans || decoder.stop.stop_requested()) fail(picture);
}

jvirt_barray_ptr keepBlocks(j_common_ptr picture, int, boolean, JDIMENSION across, JDIMENSION down, JDIMENSION) {
    auto& kept = static_cast<JpegDecoder*>(picture->client_data)->keptBlocks;
    try {
        const std::size_t count = std::size_t{across} * down;
        auto* const blocks = static_cast<JBLOCKROW>(std::calloc(count, sizeof(JBLOCK)));
        kept.push_back({{blocks, std::free}, {}});
        if (!blocks) throw std::bad_alloc();
        preferLargePages(blocks, count * sizeof(JBLOCK));
        for (JDIMENSION y = 0; y < down; ++y) kept.back().rows.push_back(blocks + std::size_t{across} * y);
        return &kept.back();
    } catch (const std::bad_alloc&) {  // which the library wouldn't let through
    }
    // Stands behind the handler, since a jump out of it would leave the caught exception
    // unfinished. The list already owns whatever was allocated.
    ERREXIT1(picture, JERR_OUT_OF_MEMORY, 0);
    return nullptr;
}

// All blocks stay in memory, so there is nothing to load or write back, and the row pointers can
// be handed out directly.
JBLOCKARRAY findBlocks(j_common_ptr picture, jvirt_barray_ptr kept, JDIMENSION firstRow, JDIMENSION count, boolean) {
    if (std::size_t{firstRow} + count > kept->rows.size()) ERREXIT(picture, JERR_BAD_VIRTUAL_ACCESS);
    return &kept->rows[firstRow];
}

/// The smallest of the sizes that the library makes quickly, in eighths.
unsigned scaleFor(const jpeg_decompress_struct& picture, WantedSize wanted) {
    // Never goes below the wanted size, so that the builder can reduce the rest. For 4000 x 3000
    // wanted as 900 x 700, one eighth gives 500 x 375 and is too small; two eighths give 1000 x
    // 750.
    if (wanted.width <= 0 || wanted.height <= 0) return 8;
    for (const unsigned scale : {1u, 2u, 4u})
        if ((picture.image_width * scale + 7) / 8 >= unsigned(wanted.width) &&
            (picture.image_height * scale + 7) / 8 >= unsigned(wanted.height))
            return scale;
    return 8;
}

void JpegDecoder::throwFailure() const {
    // A stop also arrives here through fail(), so it has to be asked for before the reason is
    // used.
    if (stop.stop_requested()) throw Cancelled();
    throw pictureFailure(reason);
}

void JpegDecoder::open(std::string_view bytes, WantedSize wanted) {
    picture.err = jpeg_std_error(&errors);
    errors.error_exit = fail;
    // Warnings, such as for data that breaks off, aren't printed, and decoding goes on after them.
    errors.output_message = [](j_common_ptr) {};
    // Must be set before the library is called, as fail() finds the decoder through it;
    // jpeg_create_decompress() keeps it and the error manager.
    picture.client_data = this;
    if (setjmp(failed)) throwFailure();
    jpeg_create_decompress(&picture);
    // The library would clear all blocks first, in small memory pages. That takes longer than to decode a flat picture.
    picture.mem->request_virt_barray = keepBlocks;
    picture.mem->access_virt_barray = findBlocks;
    progress.progress_monitor = watchProgress;
    picture.progress = &progress;
    jpeg_mem_src(&picture, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&picture, TRUE);
    checkBounds(bytes.size());
    picture.scale_num = scaleFor(picture, wanted);
    picture.scale_denom = 8;
    jpeg_calc_output_dimensions(&picture);
}

// Needs the header and must run before start(), which counts its room by blockCount;
// watchProgress() compares with the mostScans set here.
void JpegDecoder::checkBounds(std::size_t fileSize) {
    checkPictureSize(picture.image_width, picture.image_height);
    for (const auto& component : std::span(picture.comp_info, picture.num_components))
        blockCount += std::uint64_t{component.width_in_blocks} * component.height_in_blocks;
    const JpegBounds bounds(blockCount);
    if (fileSize < bounds.leastSize()) throw pictureFailure("most of it is missing");
    mostScans = bounds.mostScans();
    if (mostScans == 1 && jpeg_has_multiple_scans(&picture)) throw pictureFailure("it is too large");
}

void JpegDecoder::start(J_COLOR_SPACE space) {
    // A block of 64 coefficients has 128 bytes and so counts as 21 pixels.
    constexpr std::uint64_t pixelsOfBlock = sizeof(JBLOCK) / 6;  // in a page's room
    // Has to come before jpeg_start_decompress(), which asks for the blocks and reads all scans of
    // such a file.
    if (jpeg_has_multiple_scans(&picture)) room.emplace(pixelsOfBlock * blockCount, stop, RoomForPixels::decoding);
    if (setjmp(failed)) throwFailure();
    picture.out_color_space = space;
    jpeg_start_decompress(&picture);
    row.resize(std::size_t{picture.output_width} * picture.output_components);
}

void JpegDecoder::readRow() {
    // Set for each row, so that a jump ends here and skips no destructor in the callers; the
    // exception then cleans up after them.
    if (setjmp(failed)) throwFailure();
    JSAMPROW target = row.data();
    if (jpeg_read_scanlines(&picture, &target, 1) != 1) throwFailure();
}

std::optional<Picture> JpegDecoder::decodePlainly(WantedSize wanted) {
    const auto exceeds = [](std::int32_t length, std::int32_t most) { return most > 0 && length > most; };
    Picture pixels{picture.num_components == 1 ? Picture::gray : Picture::rgb, std::int32_t(picture.output_width),
                   std::int32_t(picture.output_height)};
    // The library's eighths may still be larger than wanted. Nothing has been decoded by then, so
    // the caller loses only the reading of the header.
    if (hasInks() || exceeds(pixels.width, wanted.width) || exceeds(pixels.height, wanted.height)) return std::nullopt;
    start(pixels.format == Picture::gray ? JCS_GRAYSCALE : JCS_RGB);
    reserveLarge(pixels.bytes, row.size() * pixels.height);
    while (picture.output_scanline < picture.output_height) {
        readRow();
        pixels.bytes.append(reinterpret_cast<const char*>(row.data()), row.size());
    }
    return pixels;
}

void JpegDecoder::decode(FrameBuilder& frame) {
    start(hasInks() ? JCS_CMYK : JCS_EXT_RGBA);
    frame.begin(picture.output_width, picture.output_height);
    while (picture.output_scanline < picture.output_height) {
        readRow();
        if (hasInks()) {
            // Files of the makers of CMYK store the inks the other way round.
            const std::uint8_t flip = picture.saw_Adobe_marker ? 0 : 255;
            // After the flip 255 means no ink, so each colour is its own light times that of
            // black: 200 with a black of 128 gives 200 * 128 / 255 = 100. A file without the
            // marker stores that 200 as 55.
            for (std::size_t i = 0; i < row.size(); i += 4) {
                const int black = row[i + 3] ^ flip;
                for (int ink = 0; ink < 3; ++ink)
                    row[i + ink] = static_cast<std::uint8_t>((row[i + ink] ^ flip) * black / 255);
                row[i + 3] = 255;
            }
        }
        frame.addRow(row.data());
    }
}

}  // namespace

void decodeJpeg(std::string_view bytes, FrameBuilder& frame) {
    JpegDecoder decoder{.stop = frame.stop()};
    decoder.open(bytes, frame.wanted());
    decoder.decode(frame);
}

std::optional<Picture> decodePlainJpeg(std::string_view bytes, WantedSize wanted, const std::stop_token& stop) {
    JpegDecoder decoder{.stop = stop};
    decoder.open(bytes, wanted);
    return decoder.decodePlainly(wanted);
}

}  // namespace folioport::graphics
