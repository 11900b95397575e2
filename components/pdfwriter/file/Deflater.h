#pragma once

#include <memory>
#include <string_view>

struct libdeflate_compressor;

namespace folioport::pdfwriter {

/// Compresses whole streams for the filter "FlateDecode".
class Deflater {
public:
    /// The answer holds until the next call.
    std::string_view Deflate(std::string_view bytes);

private:
    struct FreeCompressor {
        void operator()(libdeflate_compressor* compressor) const;
    };

    std::unique_ptr<libdeflate_compressor, FreeCompressor> compressor_;
    std::unique_ptr<char[]> output_;
    std::size_t capacity_ = 0;
};

}  // namespace folioport::pdfwriter
