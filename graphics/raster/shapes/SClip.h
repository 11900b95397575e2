#pragma once

#include <memory>
#include <span>
#include <vector>

#include "graphics/raster/PixelBox.h"
#include "graphics/raster/Span.h"

namespace folioport::graphics {

class SScanner;

enum ClipResult { ClipInside, ClipOutside, ClipPartial };

/// The pixels that may be painted. A rectangle is four numbers; any other shape is scanned once and kept as spans,
/// which all copies of the clip share.
class SClip {
public:
    explicit SClip(const PixelBox& box = {}) : box_(box) {}

    /// Keeps every pixel that the rectangle covers a part of, so that clips side by side leave no seam.
    void intersectRect(const Box& rectangle) { box_ = box_.intersection(PixelBox::coveredBy(rectangle)); }
    /// The scanner must have been started within box().
    void intersectShape(SScanner& scanner);

    /// Nothing outside of it is painted.
    const PixelBox& box() const { return box_; }
    /// A box within a shape's box is always ClipPartial.
    ClipResult classifyRect(const PixelBox& box) const;
    /// What the spans take.
    std::size_t byteSize() const;

    /// Hands `take` the parts of the span that the clip lets through. `scratch` has room for the span's coverage.
    template <class Take>
    void cut(const Span& span, std::uint8_t* scratch, Take&& take) const {
        if (span.y < box_.top || span.y >= box_.bottom) return;
        const Span inBox = span.part(box_.left, box_.right);
        if (inBox.length <= 0) return;
        if (!shape_) return take(inBox);
        for (const Run& run : runsMeeting(inBox)) take(cutByRun(inBox, run, scratch));
    }

private:
    struct Run {
        static constexpr std::size_t whole = -1;

        std::int32_t x, end;
        std::size_t coverage;  // where it begins among the shape's, or `whole`
    };
    struct Shape {
        std::int32_t top = 0;
        std::vector<std::size_t> rowStarts;  // the first run of each row, and the end of the last row
        std::vector<Run> runs;
        std::vector<std::uint8_t> coverage;

        void add(const Span& span);
    };

    std::span<const Run> runsMeeting(const Span& span) const;
    Span cutByRun(const Span& span, const Run& run, std::uint8_t* scratch) const;

    PixelBox box_;
    std::shared_ptr<const Shape> shape_;  // has a row for each of the box
};

}  // namespace folioport::graphics
