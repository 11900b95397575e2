#pragma once

#include <vector>

#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// Decodes JPEG 2000 into its own colour components, each with 8 bits and at full size, and sYCC becomes RGB. The
/// picture is decoded at once and stays until `finish`.
class JPXStream final : public FilterStream {
public:
    /// With `holdsIndexes` the samples are given as they are, for an Indexed space.
    JPXStream(std::unique_ptr<Stream> source, bool holdsIndexes)
        : FilterStream(std::move(source)), holdsIndexes_(holdsIndexes) {}

    /// A byte for each pixel, once the first colours have been read; empty for a picture without opacity.
    Bytes opacity() const { return opacity_; }

    void finish() override;
    StreamKind streamKind() const override { return streamJPX; }
    double costOfStart() const override { return cost_; }
    std::optional<ImageParameters> imageParameters() override;

private:
    Bytes nextBlock() override;
    void reset() override { isDelivered_ = false; }
    std::vector<std::uint8_t> decode();

    bool holdsIndexes_;
    bool isDelivered_ = false;
    double cost_ = 0;
    std::optional<ImageParameters> parameters_;
    std::vector<std::uint8_t> pixels_;
    std::vector<std::uint8_t> opacity_;
};

}  // namespace folioport::pdfreader
