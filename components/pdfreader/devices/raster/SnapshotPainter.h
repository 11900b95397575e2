#pragma once

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/devices/raster/SImageOutputDev.h"
#include "platform/memory/RoomForPixels.h"

namespace folioport::pdfreader {

/// The pixels of a page that some of its content has changed, as they are after that.
struct Snapshot {
    std::shared_ptr<const Picture> picture;  // none when nothing changed
    Box place;                               // the page is the unit square
    std::int64_t paintings = 0;              // in it
    bool holdsTheRest = false;               // all that the page paints from its beginning on
};

/// Paints a page to get its snapshots.
class SnapshotPainter final : public SImageOutputDev {
public:
    /// A taker that sets letters anew, in front of all pictures, would show them twice under a highlight.
    enum class Letters { painted, leftOut };

    SnapshotPainter(DrawingContext& context, Snapshots kind, Letters letters, std::stop_token stop)
        : SImageOutputDev(context, {}, std::move(stop)), kind_(kind), letters_(letters), work_(context.work()) {}

    /// In their order; once they have four times the page's area, or have cost much work, the next one holds the rest.
    std::vector<Snapshot> takeSnapshots() { return std::move(snapshots_); }
    /// A snapshot with text of its own lies in front of the letters, so it needs those that were left out before it.
    /// The painting ends there, with Cancelled.
    bool missesLetters() const { return missesLetters_; }

    Snapshots snapshots() const override { return kind_; }
    void beginPage(int pageNumber, const GrState& state) override;
    void endPage() override;
    void beginSnapshot() override;
    void endSnapshot(std::int64_t paintings) override;
    void beforePainting(const GrState& state, const Box& reach) override;
    bool leavesOut(const GrState& state, ShownGlyphs glyphs) override;
    void drawGlyphs(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint) override;

private:
    static constexpr int bytesOfPixel = 3;

    /// Of a part of a row, laid on white.
    std::span<const std::uint8_t> presentColors(int left, int right, int y);
    std::uint8_t* formerColors(int x, int y) {
        return &former_[(std::size_t{1} * y * bitmapWidth() + x) * bytesOfPixel];
    }
    graphics::PixelBox changedBox();
    Snapshot snapshotOfChanges();
    void pack(Picture& picture) const;
    void keepColors(const graphics::PixelBox& box);

    std::optional<RoomForPixels> room_;
    Snapshots kind_;
    Letters letters_;
    Point pageSize_;
    // The page on white, as it was when the snapshot began; only in this box, as fresh memory costs much.
    std::unique_ptr<std::uint8_t[]> former_;
    graphics::PixelBox kept_;
    std::vector<std::uint8_t> row_;
    std::vector<Snapshot> snapshots_;
    std::size_t bytesAsPixels_ = 0;  // of all snapshots, if none were packed
    const graphics::Workload work_;
    double remainingPixels_ = 0;          // for pictures
    double remainingComparedPixels_ = 0;  // for all that was painted before and in them
    bool inSnapshot_ = false;
    bool inTheRest_ = false;
    bool hasLeftOutLetters_ = false;
    bool missesLetters_ = false;
};

}  // namespace folioport::pdfreader
