#pragma once

#include <atomic>
#include <mutex>
#include <new>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "graphics/drawing/ClipBuilder.h"
#include "graphics/drawing/RendererProperties.h"
#include "graphics/drawing/Workload.h"
#include "interfaces/IKwLastError.h"

namespace folioport::graphics {

class BoxedText;

/// What DrawPath does with a path; the stroke lies over the fill.
struct Painting {
    std::optional<FillRule> fill;
    bool stroke = false;
};

/// The base of all that take drawing commands: it implements IKwRenderer and reduces it to a few hooks.
///
/// A hook reads state(). All its numbers are finite, a run's ranges and a picture's bytes are sound, and a brush that
/// fills is a colour, or a gradient that the taker has asked for. A hook that fails throws; its command then answers
/// the code.
class RendererBase : public RendererProperties, public virtual IKwLastError {
public:
    HRESULT NewPage() override;
    double Width() const override { return width_; }
    HRESULT SetWidth(double width) override { return setPageSize(width, Height()); }
    double Height() const override { return height_; }
    HRESULT SetHeight(double height) override { return setPageSize(Width(), height); }
    double DpiX() const override { return 72; }
    double DpiY() const override { return 72; }

    HRESULT BeginCommand(std::uint32_t type) override;
    HRESULT EndCommand(std::uint32_t type) override;
    std::int32_t ClipMode() const override;
    HRESULT SetClipMode(std::int32_t mode) override;

    HRESULT PathCommandMoveTo(double x, double y) override;
    HRESULT PathCommandLineTo(double x, double y) override;
    HRESULT PathCommandLinesTo(std::span<const double> points) override;
    HRESULT PathCommandCurveTo(double x1, double y1, double x2, double y2, double x3, double y3) override;
    HRESULT PathCommandCurvesTo(std::span<const double> points) override;
    HRESULT PathCommandArcTo(double x, double y, double width, double height, double startAngle,
                             double sweepAngle) override;
    HRESULT PathCommandClose() override;
    HRESULT PathCommandStart() override;
    HRESULT PathCommandEnd() override { return S_OK; }
    HRESULT PathCommandGetCurrentPoint(double& x, double& y) override;
    HRESULT DrawPath(std::int32_t type) override;

    HRESULT DrawGlyphs(const GlyphRun& run) override;
    HRESULT CommandDrawText(const std::string& text, double x, double y, double width, double height,
                            double baseLineOffset) override;
    HRESULT CommandDrawTextEx(const std::string& unicodeText, const std::string& gidText,
                              const std::string& sourceCodeText, double x, double y, double width, double height,
                              double baseLineOffset, std::uint32_t flags) override;
    HRESULT PathCommandText(const std::string& text, double x, double y, double width, double height,
                            double baseLineOffset) override;
    HRESULT PathCommandTextEx(const std::string& unicodeText, const std::string& gidText,
                              const std::string& sourceCodeText, double x, double y, double width, double height,
                              double baseLineOffset, std::uint32_t flags) override;

    HRESULT DrawPicture(std::shared_ptr<const Picture> picture, double x, double y, double width,
                        double height) override;
    HRESULT DrawImage(const Ref<IUnknown>& image, double x, double y, double width, double height) override;
    HRESULT DrawImageFromFile(const std::string& file, double x, double y, double width, double height) override;

    HRESULT AddLink(const std::string& target, double x, double y, double width, double height,
                    LinkFrame frame) override;
    HRESULT AddAnchor(const std::string& name, double x, double y) override;

    /// The text of the last failure. A success leaves it, since givers go on after a refused command.
    std::string LastError() const override;

    /// Drops open groups, the clip and all state, and stays on the page. From then on `stop` also ends the work on a
    /// single element, which is lost or torn.
    void resetState(std::stop_token stop = {});
    /// Until the next reset what takes long is counted there. An element that is too much is refused.
    void setWorkload(const Workload& work) { work_ = work; }
    /// Whether an element since then is lost or torn because memory ran out, so that the page can't count as drawn.
    bool ranOutOfMemory() const { return ranOutOfMemory_; }

protected:
    /// For hooks that take long; they throw Cancelled.
    const std::stop_token& stop() const { return stop_; }
    const Workload& work() const { return work_; }

    /// The page is A4 until its size is set.
    virtual void onNewPage() {}
    virtual void onPageSize(double /*width*/, double /*height*/) {}
    virtual void onPath(const Path& path, Painting painting) = 0;
    virtual void onRun(const GlyphRun& run) = 0;
    virtual void onPicture(const std::shared_ptr<const Picture>& picture, const Box& box) = 0;
    virtual void onLink(const std::string& /*target*/, const Box& /*box*/, LinkFrame) {}
    virtual void onAnchor(const std::string& /*name*/, Point /*place*/) {}
    virtual void onAnnotation(const std::string& /*xml*/) {}
    /// A gradient that the taker can't fill with comes as a clipped picture.
    virtual bool takesGradient(const Gradient&) const { return false; }

    /// Turns what `work` throws into a code, and keeps the text. Any thread may call it.
    template <class Work>
    HRESULT answer(Work&& work) const {
        try {
            work();
            return S_OK;
        } catch (const std::bad_alloc&) {
            ranOutOfMemory_ = true;
            return keepFailure();
        } catch (const std::exception&) {
            return keepFailure();
        }
    }

private:
    struct Group {
        std::uint32_t type = 0;
        std::int32_t clipMode = nonZeroWinding;
    };

    HRESULT keepFailure() const;
    HRESULT setPageSize(double width, double height);
    /// The type of the innermost group, those of paths and texts apart; 0 without one.
    std::uint32_t enclosingGroup() const;
    Path& figure();
    /// The first of a list of points begins a figure; inside one it is taken to be the current point.
    std::span<const double> afterFirstPoint(std::span<const double> points);

    void clipTo(const Path& path, const Matrix& toPage, FillRule rule);
    Path& clippingText();
    void settleTextClip();
    /// Every element begins with this; it throws when the element can't be placed.
    void beginElement(bool isFinite);

    void paintPath(Painting painting);
    void paintRun(const GlyphRun& run);
    bool needsGradientPicture() const;
    void fillWithGradientPicture(const Path& path, FillRule rule);
    bool fillWithTexture(const Path& path, FillRule rule);
    void drawBoxedText(const BoxedText& boxed);
    void paintPicture(const std::shared_ptr<const Picture>& picture, const Box& box);
    bool drawFile(const std::string& file, const Box& box);

    static constexpr Point a4{210, 297};

    double width_ = a4.x;
    double height_ = a4.y;
    std::vector<Group> groups_;
    std::vector<DrawingState> savedStates_;
    ClipBuilder clips_;
    std::optional<Path> textClip_;  // in page coordinates; it counts as soon as something else comes
    Path path_;
    bool newFigure_ = false;
    std::stop_token stop_;
    Workload work_;
    std::shared_ptr<const Picture> lastFile_;  // a file that is drawn again is the same picture

    mutable std::mutex errorMutex_;
    mutable std::string lastError_;
    mutable std::atomic<bool> ranOutOfMemory_ = false;
};

}  // namespace folioport::graphics
