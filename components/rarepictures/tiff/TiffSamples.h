#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "components/rarepictures/tiff/TiffFile.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::rarepictures {

/// Understands the rows of a gray, RGB or CMYK picture whose samples lie side by side, of any depth, with or without
/// alpha. The library knows only some of these, and loses the alpha of others.
class TiffSamples {
public:
    /// Nothing for any other picture.
    static std::optional<TiffSamples> of(const TiffFile& tiff);

    /// The format that the rows have as they are, but for being negative.
    std::optional<Picture::Format> plainFormat() const;
    bool isNegative() const { return colors_ == PHOTOMETRIC_MINISWHITE || colors_ == PHOTOMETRIC_SEPARATED; }

    /// Fills `pixels` with red, green, blue and alpha.
    void convert(std::string_view row, std::vector<std::uint8_t>& pixels) const;

private:
    /// From 0 to 255.
    std::uint8_t sampleAt(std::string_view row, std::size_t index) const;

    std::uint16_t colors_ = 0;
    int colorCount_ = 0;
    int sampleCount_ = 0;
    int bits_ = 0;
    bool isFloat_ = false;
    std::uint16_t alpha_ = EXTRASAMPLE_UNSPECIFIED;  // what the sample behind the colours is
};

/// Undoes the multiplication of a pixel's colours with its alpha.
void divideByAlpha(std::uint8_t* pixel);

}  // namespace folioport::rarepictures
