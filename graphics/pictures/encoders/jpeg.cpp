#include <algorithm>
#include <array>
#include <cmath>
#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>

#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/encoders/requireEncodable.h"

namespace folioport::graphics {

namespace {

/// All state that a jump out of the library must leave whole.
class JpegEncoder {
public:
    ~JpegEncoder() { jpeg_destroy_compress(&jpeg_); }

    std::string encode(const Picture& picture, int quality, Resolution resolution, const std::stop_token& stop) {
        jpeg_.err = jpeg_std_error(&errors_);
        errors_.error_exit = [](j_common_ptr jpeg) { std::longjmp(of(jpeg->client_data).failed_, 1); };
        errors_.output_message = [](j_common_ptr) {};
        jpeg_.client_data = this;
        if (setjmp(failed_)) throw Failure(errorUnexpected, "a picture can't be written as JPEG");
        jpeg_create_compress(&jpeg_);
        collectOutput();
        describe(picture, quality);
        if (resolution.isKnown()) setResolution(resolution);
        jpeg_start_compress(&jpeg_, TRUE);
        while (jpeg_.next_scanline < jpeg_.image_height) {
            if (stop.stop_requested()) throw Cancelled();
            const char* pixels = &picture.bytes[jpeg_.next_scanline * picture.rowSize()];
            JSAMPROW row = reinterpret_cast<JSAMPROW>(const_cast<char*>(pixels));
            jpeg_write_scanlines(&jpeg_, &row, 1);
        }
        jpeg_finish_compress(&jpeg_);
        return std::move(bytes_);
    }

private:
    static JpegEncoder& of(void* clientData) { return *static_cast<JpegEncoder*>(clientData); }

    void collectOutput() {
        output_.init_destination = [](j_compress_ptr jpeg) { of(jpeg->client_data).keep(0); };
        output_.empty_output_buffer = [](j_compress_ptr jpeg) -> boolean {
            of(jpeg->client_data).keep(bufferSize);
            return TRUE;
        };
        output_.term_destination = [](j_compress_ptr jpeg) {
            of(jpeg->client_data).keep(bufferSize - jpeg->dest->free_in_buffer);
        };
        jpeg_.dest = &output_;
    }

    /// Takes the first bytes of the buffer, and gives all of it back to the library.
    void keep(std::size_t count) {
        bytes_.append(reinterpret_cast<const char*>(buffer_.data()), count);
        output_.next_output_byte = buffer_.data();
        output_.free_in_buffer = bufferSize;
    }

    void describe(const Picture& picture, int quality) {
        const bool isGray = picture.format == Picture::gray;
        jpeg_.image_width = picture.width;
        jpeg_.image_height = picture.height;
        jpeg_.input_components = isGray ? 1 : 3;
        jpeg_.in_color_space = isGray ? JCS_GRAYSCALE : JCS_RGB;
        jpeg_set_defaults(&jpeg_);
        jpeg_set_quality(&jpeg_, quality, TRUE);
        // Colour at half the resolution smears coloured text.
        if (quality >= usualJpegQuality) jpeg_.comp_info[0].h_samp_factor = jpeg_.comp_info[0].v_samp_factor = 1;
    }

    void setResolution(Resolution resolution) {
        constexpr UINT8 perInch = 1;
        const auto density = [](double dpi) { return static_cast<UINT16>(std::clamp(std::round(dpi), 1.0, 65535.0)); };
        jpeg_.density_unit = perInch;
        jpeg_.X_density = density(resolution.x);
        jpeg_.Y_density = density(resolution.y);
    }

    static constexpr std::size_t bufferSize = 16 * 1024;

    jpeg_error_mgr errors_{};
    std::jmp_buf failed_;
    jpeg_destination_mgr output_{};
    jpeg_compress_struct jpeg_{};
    std::array<JOCTET, bufferSize> buffer_;
    std::string bytes_;
};

}  // namespace

std::string encodeJpeg(const Picture& picture, int quality, Resolution resolution, const std::stop_token& stop) {
    requireEncodable(picture, {Picture::gray, Picture::rgb}, longestJpegSide, "JPEG");
    return JpegEncoder().encode(picture, quality, resolution, stop);
}

}  // namespace folioport::graphics
