#pragma once

#include <stop_token>
#include <vector>

#include "components/pdfreader/content/GrResources.h"
#include "components/pdfreader/content/OutputDev.h"
#include "components/pdfreader/content/Restored.h"
#include "graphics/drawing/Workload.h"

namespace folioport::pdfreader {

class DrawingContext;
struct Content;

/// Runs the content of one page, and all that this draws, onto a device. What is damaged is skipped. It throws
/// Cancelled after a stop request, and Failure for a page that is too complex.
class GrInterpreter {
public:
    /// Forms, masks, cells and glyphs lie no deeper in each other.
    static constexpr std::size_t deepestRun = 32;

    /// All that is given by reference must outlive it. It neither begins nor ends a page on the device.
    GrInterpreter(OutputDev& device, DrawingContext& context, const PdfObject& resources, GrState state,
                  std::stop_token stop = {});

    OutputDev& device() { return device_; }
    DrawingContext& context() { return context_; }
    /// Always the same object. To change it for a while: `const Restored saved(interpreter.state());`
    GrState& state() { return state_; }
    const GrResources& resources() const { return *resources_; }
    /// From the default space of the page, or of the running form, to device space. Patterns lie in it.
    const Matrix& defaultSpaceMatrix() const { return defaultSpaceMatrix_; }
    const std::stop_token& stop() const { return stop_; }

    /// A page's stream, or its array of streams. The state is left as it was.
    void run(const PdfObject& contents);
    /// Not a stream that is running already.
    bool canRun(const PdfObject& stream) const;
    /// A form or a cell under the present matrix, with its own resources; it leaves its changes in the state.
    void runForm(const PdfObject& form);
    /// A glyph's procedure, likewise.
    void runGlyph(const PdfObject& procedure, const PdfObject& resources);

    /// With the state's colours or patterns.
    void paintPath(const GrPath& path, std::optional<FillRule> fill, bool stroke);

    /// What it has done so far, to tell what a form does.
    struct Doings {
        std::int64_t plainPaintings = 0;
        std::int64_t pixelPaintings = 0;
        std::int64_t runsWithForeignResources = 0;  // of streams that took some from around them
    };
    const Doings& doings() const { return doings_; }

    bool looksForSnapshots() const { return looksForSnapshots_; }
    /// Whatever paints goes through here, so that it falls into a snapshot when it needs one. `reach` answers the box
    /// of device space that it stays in.
    template <class Reach, class Paint>
    void paint(bool needsPixels, Reach&& reach, Paint&& paint) {
        if (looksForSnapshots_ && needsPixels != inSnapshot_) switchSnapshot();
        ++(needsPixels ? doings_.pixelPaintings : doings_.plainPaintings);
        if (looksForSnapshots_ && needsPixels) {
            ++paintingsOfSnapshot_;
            device_.beforePainting(state_, reach());
        }
        withoutSnapshots(paint);
    }
    /// For what may fill the clip.
    template <class Paint>
    void paint(bool needsPixels, Paint&& paint) {
        this->paint(
            needsPixels, [this] { return state_.clip.bounds; }, paint);
    }
    /// For what isn't painted onto the page, or lies in a snapshot already.
    template <class Paint>
    void withoutSnapshots(Paint&& paint) {
        const Restored looking(looksForSnapshots_, false);
        paint();
    }
    /// Whether a fill, a stroke or both, in the state's paints, mask and blend mode, are more than commands can say.
    bool needsPixels(bool fills, bool strokes) const;
    /// After the last painting of the page.
    void finish();

    /// One operator is one unit. Throws when the page is too complex.
    void countWork(std::int64_t units) const { work_.count(costOfOperator * units); }
    void checkStop() const {
        if (stop_.stop_requested()) throwCancelled();
    }

private:
    static constexpr double costOfOperator = 70;  // nanoseconds

    void runStream(const PdfObject& stream, const PdfObject& resources, bool isGlyph);
    void runContent(Content& content, bool isGlyph);
    void fillFlatRectangle(const GrPath& rectangle);
    bool needsPixelsFor(const GrPaint& paint) const;
    void switchSnapshot();
    [[noreturn]] static void throwCancelled();

    OutputDev& device_;
    DrawingContext& context_;
    const graphics::Workload work_;
    const GrResources pageResources_;
    const GrResources* resources_ = &pageResources_;
    GrState state_;
    Matrix defaultSpaceMatrix_;
    std::stop_token stop_;
    std::vector<const void*> running_;  // the streams, outermost first
    std::size_t remainingText_;         // the bytes that further running streams may have
    bool looksForSnapshots_;
    bool inSnapshot_ = false;
    std::int64_t paintingsOfSnapshot_ = 0;
    Doings doings_;
};

}  // namespace folioport::pdfreader
