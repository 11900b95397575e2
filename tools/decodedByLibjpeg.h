#pragma once

#include <cstdio>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// Needs <cstdio> before it.
#include <jpeglib.h>

namespace folioport {

/// The peer of the PDF reader's decoder in tests and measurements: libjpeg's rows, without smoothed upsampling.
/// False when libjpeg has anything to complain of.
inline bool forEachRowOfLibjpeg(std::string_view file, const std::function<void(std::string_view)>& take) {
    struct Complaint {};
    jpeg_error_mgr errors;
    jpeg_decompress_struct decoder{.err = jpeg_std_error(&errors)};
    errors.output_message = [](j_common_ptr) { throw Complaint(); };
    jpeg_create_decompress(&decoder);
    const std::unique_ptr<jpeg_decompress_struct, void (*)(j_decompress_ptr)> owner(&decoder, jpeg_destroy_decompress);
    try {
        jpeg_mem_src(&decoder, reinterpret_cast<const JOCTET*>(file.data()), file.size());
        jpeg_read_header(&decoder, true);
        decoder.do_fancy_upsampling = decoder.do_block_smoothing = false;
        jpeg_start_decompress(&decoder);
        std::string row(decoder.output_width * decoder.output_components, 0);
        for (auto target = reinterpret_cast<JSAMPROW>(row.data()); decoder.output_scanline < decoder.output_height;
             take(row)) {
            jpeg_read_scanlines(&decoder, &target, 1);
        }
        return true;
    } catch (const Complaint&) {
        return false;
    }
}

/// All rows, or none.
inline std::string decodedByLibjpeg(std::string_view file) {
    std::string samples;
    return forEachRowOfLibjpeg(file, [&](std::string_view row) { samples += row; }) ? samples : "";
}

}  // namespace folioport
