#pragma once

#include <vector>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Unpacks the rows of a picture to one byte a sample. Of 16 bits the high byte is kept; missing samples are all ones.
class ImageSampleReader {
public:
    /// The source must outlive it. The caller has bounded the size of a row; `bits` is 1 to 16.
    ImageSampleReader(Stream& source, std::size_t width, std::size_t components, int bits);

    void rewind();
    /// Width times components samples, which stay until the reader or its source is used again.
    Bytes readRow();
    /// The samples of the next pixel.
    Bytes readPixel();
    void skipRow() { source_.skip(packedSize_); }

private:
    Bytes readPackedRow();

    Stream& source_;
    std::size_t components_;
    int bits_;
    std::size_t rowSize_;
    std::size_t packedSize_;
    std::vector<std::uint8_t> packed_;
    std::vector<std::uint8_t> samples_;
    Bytes unreadPixels_;
};

}  // namespace folioport::pdfreader
