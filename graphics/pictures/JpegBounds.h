#pragma once

#include <algorithm>
#include <cstdint>

namespace folioport::graphics {

/// What a JPEG must keep to that has so many blocks, which hold 8 × 8 samples of one component. A few bytes can claim a
/// picture that takes gigabytes, and go over it any number of times.
class JpegBounds {
public:
    explicit JpegBounds(std::uint64_t blocks) : blocks_(blocks) {}

    /// In bytes: each block takes a bit or more. Of a picture that isn't large any part may be missing.
    std::uint64_t leastSize() const {
        constexpr std::uint64_t fewBlocks = 10'000, blocksInByte = 8;
        return blocks_ > fewBlocks ? blocks_ / blocksInByte : 0;
    }

    /// One where there are too many blocks to keep all of them from scan to scan. Pictures have about ten.
    int mostScans() const {
        constexpr std::uint64_t mostKeptBlocks = 6'000'000, mostBlocksOfScans = 150'000'000, mostScans = 500;
        if (blocks_ > mostKeptBlocks) return 1;
        return static_cast<int>(std::min(mostBlocksOfScans / std::max<std::uint64_t>(blocks_, 1), mostScans));
    }

private:
    std::uint64_t blocks_;
};

}  // namespace folioport::graphics
