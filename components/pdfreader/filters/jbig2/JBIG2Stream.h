#pragma once

#include "components/pdfreader/filters/jbig2/bitmaps/JBIG2Bitmap.h"
#include "components/pdfreader/objects/PdfObject.h"
#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// Decodes JBIG2 data into the rows of their page, one bit a pixel and 0 for black.
class JBIG2Stream final : public FilterStream {
public:
    /// `globals` is a stream of segments that several pictures share, or anything else when there is none.
    JBIG2Stream(std::unique_ptr<Stream> source, PdfObject globals, std::int64_t budget = JBIG2Budget::usual)
        : FilterStream(std::move(source)), globals_(std::move(globals)), budget_(budget) {}

    void finish() override;
    StreamKind streamKind() const override { return streamJBIG2; }
    double costOfStart() const override { return cost_; }

private:
    struct Globals;

    Bytes nextBlock() override;
    void restart() override;
    void reset() override { isDelivered_ = false; }

    void decodePage();
    std::shared_ptr<const Globals> sharedGlobals() const;
    std::shared_ptr<Globals> decodeGlobals() const;
    JBIG2Budget newBudget(std::int64_t units) const;

    PdfObject globals_;
    std::int64_t budget_;
    double cost_ = 0;
    std::optional<JBIG2Bitmap> page_;  // inverted
    bool isDelivered_ = false;
};

}  // namespace folioport::pdfreader
