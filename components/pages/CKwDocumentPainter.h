#pragma once

#include <memory>

#include "graphics/drawing/RendererBase.h"
#include "interfaces/IKwDocumentPainter.h"

namespace folioport {
namespace pages {
class Canvas;
class PrintSheet;
}  // namespace pages

/// Paints drawing commands into a frame, or for a printer. It paints nothing outside of the page's rectangle, clears
/// nothing, and leaves the fourth byte of a pixel 255 where it paints, unless that is to be its alpha.
class CKwDocumentPainter : public graphics::RendererBase, public virtual IKwDocumentPainter {
public:
    CKwDocumentPainter();
    ~CKwDocumentPainter() override;

    std::int32_t Type() const override { return painter; }
    /// Those of the page as it is fitted to the target.
    double DpiX() const override;
    double DpiY() const override;

    HRESULT SetTarget(const Ref<IKwUncompressedVideoFrame>& frame, double left, double top, double width, double height,
                      bool keepsAlpha = false) override;
    Ref<IKwUncompressedVideoFrame> WholeFrame() const override;
    HRESULT SetPrintTarget(const Ref<IUnknown>& device, double areaWidth, double areaHeight, double x, double y,
                           double width, double height, double angle) override;
    HRESULT EndPrint(const Ref<IUnknown>& device) override;

private:
    void onPath(const graphics::Path& path, graphics::Painting painting) override;
    void onRun(const GlyphRun& run) override;
    void onPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box) override;
    void onLink(const std::string& target, const graphics::Box& box, LinkFrame frame) override;
    bool takesGradient(const Gradient&) const override { return true; }

    void dropTarget();
    /// Fitted to the page. Throws Failure without a target.
    pages::Canvas& canvas();

    std::unique_ptr<pages::Canvas> canvas_;
    std::unique_ptr<pages::PrintSheet> sheet_;  // while printing
};

}  // namespace folioport
