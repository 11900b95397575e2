#pragma once

#include <memory>
#include <string_view>

struct libdeflate_decompressor;

namespace folioport::pdfwriter {

/// Unpacks whole streams of the filter "FlateDecode". It keeps the room for the largest: to touch fresh memory takes
/// much longer than to unpack a picture into it.
class Inflater {
public:
    /// Nothing for data that is damaged or doesn't give exactly `size` bytes. The answer holds until the next call.
    std::string_view inflate(std::string_view data, std::size_t size);

private:
    struct FreeDecompressor {
        void operator()(libdeflate_decompressor* decompressor) const;
    };

    std::unique_ptr<libdeflate_decompressor, FreeDecompressor> decompressor_;
    std::unique_ptr<char[]> output_;
    std::size_t capacity_ = 0;
};

}  // namespace folioport::pdfwriter
