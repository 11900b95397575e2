#pragma once

#include "components/pdfreader/filters/jbig2/CodedSegment.h"
#include "components/pdfreader/filters/jbig2/JBIG2Segments.h"

namespace folioport::pdfreader {

/// Works through the segments of one stream, and puts their regions on its page.
class JBIG2Decoder {
public:
    /// Both must outlive it; `globals` may be null.
    JBIG2Decoder(JBIG2Budget& budget, const JBIG2Segments* globals) : budget_(budget), globals_(globals) {}

    /// Answers whether all were sound. One that isn't leaves the page as it was.
    bool processSegments(Stream& source);

    std::optional<JBIG2Bitmap> takePage() { return std::move(page_); }
    JBIG2Segments takeSegments() { return std::move(segments_); }

private:
    /// It has no place in a PDF, but some programs embed a whole file.
    static void skipFileHeader(Stream& source);
    struct RegionInformation {
        std::int64_t width;
        std::int64_t height;
        std::int64_t x;
        std::int64_t y;
        JBIG2Operator combination;
    };

    bool tryToProcess(const CodedSegment& segment);
    void process(const CodedSegment& segment);
    ReferredSegments lookUp(const std::vector<std::uint32_t>& numbers) const;
    void beginPage(Stream& data);
    void processRegion(const CodedSegment& segment, Stream& data);
    JBIG2Bitmap decodeRegion(const CodedSegment& segment, Stream& data, const RegionInformation& region);
    JBIG2Bitmap parseGenericRegion(Stream& data, const RegionInformation& region);
    JBIG2Bitmap parseRefinementRegion(Stream& data, const JBIG2Bitmap& reference, const RegionInformation& region);
    /// It grows down to the region, if its height was left open.
    JBIG2Bitmap& pageUnder(const RegionInformation& region);

    JBIG2Budget& budget_;
    const JBIG2Segments* globals_;
    JBIG2Segments segments_;
    std::optional<JBIG2Bitmap> page_;
    bool isPageBlack_ = false;
    bool isHeightOpen_ = false;
};

}  // namespace folioport::pdfreader
