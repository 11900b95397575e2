/*
 * Narrows a clip to a scanned shape and cuts spans by it. intersectShape() sends the scanner's
 * spans through the present clip and collects what is left as runs, row by row, with partial
 * coverage in one array. cut() later looks up a row's runs with runsMeeting() and applies them
 * with cutByRun(). The lookup relies on spans that came by rising rows and, within a row, from
 * left to right.
 */
#include "graphics/raster/shapes/SClip.h"

#include "graphics/raster/pixels/bytes.h"
#include "graphics/raster/shapes/SScanner.h"

namespace folioport::graphics {

void SClip::intersectShape(SScanner& scanner) {
    auto shape = std::make_shared<Shape>();
    PixelBox inked;
    std::vector<std::uint8_t> scratch(box_.width());
    while (scanner.nextRow()) {
        for (const Span& span : scanner.spans()) {
            cut(span, scratch.data(), [&](const Span& part) {
                shape->add(part);
                inked = inked.united(part.box());
            });
        }
    }
    shape->rowStarts.push_back(shape->runs.size());
    // Replaced only now, since cut() reads the old box and shape during the scan. Other copies of
    // the clip keep the old shape.
    box_ = inked;
    shape_ = std::move(shape);
}

void SClip::Shape::add(const Span& span) {
    if (runs.empty()) top = span.y;
    // Skipped rows get the start of the next run, which makes them empty: one run in row 5 and one
    // in row 7 give 0, 1, 1, and then the closing 2.
    rowStarts.resize(span.y - top + 1, runs.size());
    runs.push_back({span.x, span.end(), span.coverage ? coverage.size() : Run::whole});
    if (span.coverage) coverage.insert(coverage.end(), span.coverage, span.coverage + span.length);
}

ClipResult SClip::classifyRect(const PixelBox& box) const {
    const PixelBox common = box.intersection(box_);
    if (common.isEmpty()) return ClipOutside;
    return common == box && !shape_ ? ClipInside : ClipPartial;
}

std::size_t SClip::byteSize() const {
    if (!shape_) return 0;
    return std::span(shape_->rowStarts).size_bytes() + std::span(shape_->runs).size_bytes() + shape_->coverage.size();
}

std::span<const SClip::Run> SClip::runsMeeting(const Span& span) const {
    const std::size_t row = span.y - shape_->top;
    const Run* const rowEnd = shape_->runs.data() + shape_->rowStarts[row + 1];
    // With runs from 2 to 5 and from 8 to 12, a span from 5 to 9 meets only the second, as ends
    // are exclusive.
    const Run* const first = std::partition_point(shape_->runs.data() + shape_->rowStarts[row], rowEnd,
                                                  [&](const Run& run) { return run.end <= span.x; });
    const Run* last = first;
    while (last != rowEnd && last->x < span.end()) ++last;
    return {first, last};
}

Span SClip::cutByRun(const Span& span, const Run& run, std::uint8_t* scratch) const {
    Span part = span.part(run.x, run.end);
    if (run.coverage == Run::whole) return part;
    // For a run at x 10 whose coverage begins at 40, a part at x 13 takes its shares from 43 on.
    const std::uint8_t* const shares = &shape_->coverage[run.coverage + (part.x - run.x)];
    part.coverage = multiplyShares(part.coverage, shares, part.length, scratch);
    return part;
}

}  // namespace folioport::graphics
