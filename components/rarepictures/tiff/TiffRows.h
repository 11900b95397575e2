#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "components/rarepictures/tiff/TiffFile.h"

namespace folioport::rarepictures {

/// Reads the rows of a TIFF picture as they are stored, from strips or from tiles. Throws Failure (errorFileFormat).
class TiffRows {
public:
    explicit TiffRows(const TiffFile& tiff);

    /// It holds until the next call.
    std::string_view next();

private:
    void readTiles();

    const TiffFile& tiff_;
    std::size_t rowSize_;
    std::uint32_t bandHeight_;
    std::unique_ptr<char[]> band_;  // one row, or one row of tiles
    std::uint32_t y_ = 0;
};

}  // namespace folioport::rarepictures
