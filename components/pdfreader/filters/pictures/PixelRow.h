#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace folioport::pdfreader {

/// One row of a picture, with the samples of each component apart.
class PixelRow {
public:
    PixelRow(std::size_t width, std::size_t components) : width_(width), samples_(width * components) {}

    std::size_t size() const { return samples_.size(); }
    std::span<std::uint8_t> component(std::size_t index) { return {&samples_[index * width_], width_}; }
    /// Both work on the first three components.
    void convertYccToRgb();
    void invertColors();
    /// Writes pixel after pixel.
    void interleave(std::uint8_t* target) const;

private:
    std::size_t width_;
    std::vector<std::uint8_t> samples_;
};

}  // namespace folioport::pdfreader
