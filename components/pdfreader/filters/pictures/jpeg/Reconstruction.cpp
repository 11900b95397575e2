/*
 * Turns the coefficients of one row of units into finished pixels. First the blocks of each
 * component are transformed into sample buffers of the component's own size; then each pixel row
 * is stretched to full width, converted in color if needed, and interleaved. The buffers are made
 * once and used again for each row of units.
 */
#include "components/pdfreader/filters/pictures/jpeg/Reconstruction.h"

namespace folioport::pdfreader::jpeg {

Reconstruction::Reconstruction(const Headers& headers, bool hasYccColors)
    : headers_(headers),
      frame_(headers.frame),
      hasYccColors_(hasYccColors),
      row_(frame_.width, frame_.components.size()),
      pixels_(row_.size() * frame_.mostDown * blockSide) {
    for (int index = 0; index < std::ssize(frame_.components); ++index) {
        samples_.emplace_back(strideOf(index) * frame_.components[index].down * blockSide);
    }
}

Bytes Reconstruction::pixelsOf(Coefficients& coefficients, int unitY) {
    const int components = frame_.components.size();
    for (int index = 0; index < components; ++index) transform(coefficients, index, unitY);
    const int unitHeight = frame_.mostDown * blockSide;
    // The last row of units can reach below the picture: with a height of 100 and units of 16, the
    // seventh has 4 rows.
    const int height = std::min(unitHeight, frame_.height - unitY * unitHeight);
    for (int y = 0; y < height; ++y) {
        for (int index = 0; index < components; ++index) stretchRow(index, y);
        if (hasYccColors_) row_.convertYccToRgb();
        if (hasYccColors_ && components == 4) row_.invertColors();
        row_.interleave(&pixels_[y * row_.size()]);
    }
    return Bytes(pixels_).first(height * row_.size());
}

// Counts whole units, so blocks that reach beyond the right edge have room too.
std::size_t Reconstruction::strideOf(int component) const {
    return frame_.unitsAcross() * frame_.components[component].across * blockSide;
}

void Reconstruction::transform(Coefficients& coefficients, int index, int unitY) {
    const Component& component = frame_.components[index];
    const std::size_t stride = strideOf(index);
    for (int y = 0; y < component.down; ++y) {
        std::uint8_t* target = &samples_[index][y * blockSide * stride];
        for (const Block& block : coefficients.row(index, unitY * component.down + y)) {
            inverseTransform(block, headers_.quantizations[component.quantization], target, stride);
            target += blockSide;
        }
    }
}

void Reconstruction::stretchRow(int index, int y) {
    const Component& component = frame_.components[index];
    // The division comes before the stride, so that it gives a whole row: at half height, y = 5
    // takes row 2.
    const std::uint8_t* samples = &samples_[index][y * component.down / frame_.mostDown * strideOf(index)];
    const std::span<std::uint8_t> row = row_.component(index);
    if (component.across == frame_.mostAcross) {
        std::copy_n(samples, row.size(), row.begin());
    } else if (2 * component.across == frame_.mostAcross) {
        for (std::size_t x = 0; x < row.size() / 2; ++x) row[2 * x] = row[2 * x + 1] = samples[x];
        // An odd width leaves the last pixel out of the loop: with 5 pixels it takes sample 2.
        row.back() = samples[(row.size() - 1) / 2];
    } else {
        // For other ratios, such as 3 to 4, where pixel 5 takes sample 3.
        for (int x = 0; x < frame_.width; ++x) row[x] = samples[x * component.across / frame_.mostAcross];
    }
}

}  // namespace folioport::pdfreader::jpeg
