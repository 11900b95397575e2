#pragma once

#include <functional>

#include "components/pdfreader/content/OutputDev.h"
#include "components/pdfreader/devices/commands/RunSender.h"
#include "components/pdfreader/devices/raster/SnapshotPainter.h"
#include "interfaces/IKwDrawingKeeper.h"

namespace folioport::pdfreader {

/// Gives a page to a taker of drawing commands. It is to be drawn at `dpi`, so that device space is the taker's.
class RendererOutputDev final : public OutputDev {
public:
    static constexpr double dpi = graphics::millimetresPerInch;

    /// Paints the page once more; it is called at the first snapshot.
    using SnapshotSource = std::function<std::vector<Snapshot>(Snapshots kind)>;

    /// The renderer and the context must outlive it.
    RendererOutputDev(IKwRenderer& renderer, DrawingContext& context, SnapshotSource paintSnapshots);

    bool isYAxisDown() const override { return true; }
    bool wantsNonTextContent() const override { return !inSnapshot_; }
    bool wantsLetters() const override { return renderer_.Type() == IKwRenderer::docxRenderer; }

    void beginPage(int pageNumber, const GrState& state) override;
    /// Leaves the taker without a clip and a transform.
    void endPage() override;
    void visitLink(const PdfLink& link, const PdfCatalog& catalog) override;

    void fillPath(const GrState& state, const GrPath& path, FillRule rule) override {
        sendPath(state, path, rule, false);
    }
    void strokePath(const GrState& state, const GrPath& path) override { sendPath(state, path, std::nullopt, true); }
    void fillAndStrokePath(const GrState& state, const GrPath& path, FillRule rule) override {
        sendPath(state, path, rule, true);
    }
    void paintImage(const GrState& state, const GrImage& image) override;
    void drawGlyphs(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint) override;
    void drawTextString(const GrState& state, Point start, std::string_view bytes) override;

    bool keepsDrawings() const override { return keeper_ && !inTheRest_; }
    bool drawKept(const std::string& name) override { return keeper_->DrawKept(name) == S_OK; }
    bool beginKept(const std::string& name) override { return keeper_->BeginKept(name) == S_OK; }
    void endKept() override;

    Snapshots snapshots() const override { return wantsLetters() ? Snapshots::notForLetters : Snapshots::all; }
    void beginSnapshot() override;
    void endSnapshot(std::int64_t paintings) override;
    /// False when this run of the page has met others than the one that painted them, so some show the wrong things.
    bool hasRightSnapshots() const { return !snapshots_ || (areAlike_ && metSnapshots_ == snapshots_->size()); }

    /// Opaque, and without a clip. In `place` the page is the unit square. Throws Failure when they are refused.
    void sendPixels(const std::shared_ptr<const Picture>& picture, const Box& place);

private:
    void sendPath(const GrState& state, const GrPath& path, std::optional<FillRule> fill, bool stroke);
    void useWholePage();

    IKwRenderer& renderer_;
    IKwDrawingKeeper* keeper_;  // null when the taker is none
    TakerState taker_;
    RunSender runs_;
    bool withoutPictures_;  // the taker only wants to know where they are
    Point pageSize_;
    GrPath placedPath_;
    graphics::Workload work_;

    SnapshotSource paintSnapshots_;
    std::optional<std::vector<Snapshot>> snapshots_;
    std::size_t metSnapshots_ = 0;
    std::int64_t expectedPaintings_ = 0;  // in the present one
    bool areAlike_ = true;
    bool inSnapshot_ = false;
    bool inTheRest_ = false;
};

}  // namespace folioport::pdfreader
