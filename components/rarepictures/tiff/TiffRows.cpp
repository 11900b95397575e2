#include "components/rarepictures/tiff/TiffRows.h"

#include <algorithm>
#include <cstring>

namespace folioport::rarepictures {

TiffRows::TiffRows(const TiffFile& tiff)
    : tiff_(tiff),
      rowSize_(TIFFScanlineSize64(tiff)),
      bandHeight_(TIFFIsTiled(tiff) ? tiff.bandHeight() : 1),
      band_(std::make_unique_for_overwrite<char[]>(rowSize_ * bandHeight_)) {}

std::string_view TiffRows::next() {
    if (!TIFFIsTiled(tiff_)) {
        requireSoundTiff(TIFFReadScanline(tiff_, band_.get(), y_) >= 0);
    } else if (y_ % bandHeight_ == 0) {
        readTiles();
    }
    return {&band_[y_++ % bandHeight_ * rowSize_], rowSize_};
}

void TiffRows::readTiles() {
    const auto tileWidth = tiff_.field<std::uint32_t>(TIFFTAG_TILEWIDTH);
    const std::size_t tileRowSize = TIFFTileRowSize64(tiff_);
    requireSoundTiff(tileRowSize > 0);
    const auto tile = std::make_unique_for_overwrite<char[]>(TIFFTileSize64(tiff_));
    for (std::size_t x = 0, start = 0; start < rowSize_; x += tileWidth, start += tileRowSize) {
        requireSoundTiff(TIFFReadTile(tiff_, tile.get(), x, y_, 0, 0) >= 0);
        for (std::size_t y = 0; y < bandHeight_; ++y) {
            std::memcpy(&band_[y * rowSize_ + start], &tile[y * tileRowSize], std::min(tileRowSize, rowSize_ - start));
        }
    }
}

}  // namespace folioport::rarepictures
