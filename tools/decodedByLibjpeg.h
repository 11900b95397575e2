#pragma once

#include <cstdio>
#include <memory>
#include <string>
#include <string_view>

// Needs <cstdio> before it.
#include <jpeglib.h>

namespace folioport {

/// The peer of the PDF reader's decoder in tests and measurements: libjpeg's samples without smoothed upsampling.
/// Empty when libjpeg has anything to complain of.
inline std::string decodedByLibjpeg(std::string_view file) {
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
        const std::size_t rowSize = decoder.output_width * decoder.output_components;
        std::string samples(rowSize * decoder.output_height, 0);
        while (decoder.output_scanline < decoder.output_height) {
            JSAMPROW row = reinterpret_cast<JSAMPROW>(&samples[decoder.output_scanline * rowSize]);
            jpeg_read_scanlines(&decoder, &row, 1);
        }
        return samples;
    } catch (const Complaint&) {
        return {};
    }
}

}  // namespace folioport
