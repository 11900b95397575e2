#pragma once

#include <optional>

#include "components/pdfwriter/calls/WriterCore.h"
#include "components/pdfwriter/drawing/PageDrawing.h"
#include "components/pdfwriter/drawing/gradientPattern.h"
#include "graphics/drawing/RendererBase.h"

namespace folioport::pdfwriter {

/// The writer as a taker of drawing commands. They go to the current page of the document that IPDFWriter has made.
class DrawingCalls : public virtual WriterCore, public graphics::RendererBase {
public:
    std::int32_t Type() const override { return pdfWriter; }
    /// Those of the current page, however they were set.
    double Width() const override;
    double Height() const override;
    /// Of the last call of IPDFWriter when that failed, else of the last drawing command that did.
    std::string LastError() const override;

private:
    void onNewPage() override { pages().AddNewPage(); }
    void onPageSize(double width, double height) override;
    void onPath(const graphics::Path& path, graphics::Painting painting) override {
        drawing().drawPath(path, painting, state());
    }
    void onRun(const GlyphRun& run) override { drawing().drawRun(run, state()); }
    void onPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box) override {
        drawing().drawPicture(picture, box, state(), stop(), work());
    }
    void onLink(const std::string& target, const graphics::Box& box, LinkFrame frame) override;
    void onAnchor(const std::string& name, graphics::Point place) override;
    void onAnnotation(const std::string& xml) override;
    bool takesGradient(const Gradient& gradient) const override { return canBePattern(gradient); }

    void finishDrawing() override;
    void forgetDocument() override;
    PageDrawing& drawing();

    std::optional<PageDrawing> drawing_;
};

}  // namespace folioport::pdfwriter
