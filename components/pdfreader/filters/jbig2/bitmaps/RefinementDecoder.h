#pragma once

#include "components/pdfreader/filters/jbig2/bitmaps/AdaptivePixel.h"
#include "components/pdfreader/filters/jbig2/bitmaps/JBIG2Bitmap.h"
#include "components/pdfreader/filters/jbig2/coding/MqDecoder.h"

namespace folioport::pdfreader {

/// A bitmap that is to be decoded, and a similar one whose upper left corner lies at (x, y) in it.
struct Refinement {
    std::int64_t width;
    std::int64_t height;
    const JBIG2Bitmap& reference;
    std::int64_t x = 0;
    std::int64_t y = 0;
};

/// Decodes bitmaps pixel by pixel, with a similar bitmap in the context. What it learns serves the next bitmap.
class RefinementDecoder {
public:
    /// Templates are numbered 0 and 1. The adaptive pixels come next in the data.
    RefinementDecoder(int templateNumber, Stream& data, JBIG2Budget& budget);

    MqContextTable& contexts() { return contexts_; }

    /// With typical prediction a row may keep the pixels that have only their own colour around them.
    JBIG2Bitmap decode(MqDecoder& decoder, const Refinement& refinement, bool hasTypicalPrediction = false);

private:
    void decodeRow(MqDecoder& decoder, const Refinement& refinement, JBIG2Bitmap& bitmap, std::int64_t y,
                   bool isTypical);

    bool isSmall_;             // template 1
    AdaptivePixels adaptive_;  // one in the bitmap, one in the reference
    JBIG2Budget& budget_;
    MqContextTable contexts_;
};

}  // namespace folioport::pdfreader
