#pragma once

#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// Decodes sequential and progressive JPEG with Huffman codes and 8 bits. A picture in one scan is decoded as it is
/// read, and damage ends it; any other is decoded at once, as far as each scan is sound, and stays until `finish`.
class DCTStream final : public FilterStream {
public:
    /// A `colorTransform` of -1 leaves it to the data whether they are YCbCr; an Adobe marker always decides.
    DCTStream(std::unique_ptr<Stream> source, int colorTransform);
    ~DCTStream() override;

    void finish() override;
    StreamKind streamKind() const override { return streamDCT; }
    double costOfStart() const override { return cost_; }
    std::optional<ImageParameters> imageParameters() override;

private:
    struct Picture;

    Bytes nextBlock() override;
    void reset() override;
    std::unique_ptr<Picture> openPicture();
    void decodeAllScans(Picture& picture, int mostScans);

    int colorTransform_;
    double cost_ = 0;
    bool isStarted_ = false;
    bool hasEnoughData_ = false;
    std::optional<ImageParameters> parameters_;
    std::unique_ptr<Picture> picture_;
    int unitY_ = 0;
};

}  // namespace folioport::pdfreader
