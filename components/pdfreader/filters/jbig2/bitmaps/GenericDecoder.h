#pragma once

#include "components/pdfreader/filters/jbig2/bitmaps/AdaptivePixel.h"
#include "components/pdfreader/filters/jbig2/bitmaps/JBIG2Bitmap.h"
#include "components/pdfreader/filters/jbig2/coding/MqDecoder.h"

namespace folioport::pdfreader {

/// Decodes bitmaps pixel by pixel, each in the context of those before it. What it learns serves the next bitmap.
class GenericDecoder {
public:
    /// Templates are numbered 0 to 3.
    GenericDecoder(int templateNumber, const AdaptivePixels& adaptive, JBIG2Budget& budget);
    /// With the adaptive pixels that come next in the data.
    static GenericDecoder read(int templateNumber, Stream& data, JBIG2Budget& budget);
    static AdaptivePixels usualAdaptivePixels(int templateNumber);

    MqContextTable& contexts() { return contexts_; }

    /// With typical prediction a row may repeat the one above. Pixels that are black in `skip` stay white.
    JBIG2Bitmap decode(MqDecoder& decoder, std::int64_t width, std::int64_t height, bool hasTypicalPrediction = false,
                       const JBIG2Bitmap* skip = nullptr);

private:
    template <int templateNumber, bool isUsual>
    void decodeRow(MqDecoder& decoder, JBIG2Bitmap& bitmap, std::int64_t y, JBIG2Bitmap::Row skip);

    int template_;
    AdaptivePixels adaptive_;
    JBIG2Budget& budget_;
    MqContextTable contexts_;
};

}  // namespace folioport::pdfreader
