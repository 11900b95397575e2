#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace folioport::graphics {

/// Tells which pixels of a picture's rows, or columns, make each pixel of a scaled copy, and with which weights.
/// Shrinking averages all that a pixel covers; enlarging interpolates up to twofold, and repeats pixels beyond.
class ScaledAxis {
public:
    /// The weights of a pixel sum to 2 to this power however many they are, so no weighted sum can overflow.
    static constexpr int weightBits = 15;

    /// Where the picture lies on an axis, and which pixels of it are wanted.
    struct Placement {
        double origin = 0;  // of the picture's first pixel
        double extent = 0;  // negative when the picture is flipped
        std::int32_t from = 0;
        std::int32_t to = 0;
    };
    struct Sources {
        std::int32_t first = 0;
        std::span<const std::uint16_t> weights;
    };

    ScaledAxis(std::int32_t sourceLength, const Placement& placement);

    static bool isInterpolated(double sourceLength, double extent) { return extent <= 2 * sourceLength; }

    std::size_t size() const { return firsts_.size(); }
    /// Index 0 is the first wanted pixel.
    Sources sourcesOf(std::size_t index) const {
        return {firsts_[index], {&weights_[starts_[index]], starts_[index + 1] - starts_[index]}};
    }
    /// The range of all pixels that are read.
    std::int32_t sourceFrom() const { return sourceFrom_; }
    std::int32_t sourceTo() const { return sourceTo_; }
    /// Whether these are just the wanted pixels.
    bool isCopy() const { return isCopy_; }

private:
    void addAverage(double from, double to);

    std::int32_t sourceLength_;
    std::int32_t sourceFrom_;
    std::int32_t sourceTo_ = 0;
    bool isCopy_;
    std::vector<std::int32_t> firsts_;
    std::vector<std::size_t> starts_{0};  // of each pixel's weights, and the end of the last
    std::vector<std::uint16_t> weights_;
};

}  // namespace folioport::graphics
