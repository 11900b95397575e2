#pragma once

#include <optional>
#include <unordered_map>

#include "components/pdfwriter/calls/WriterCore.h"
#include "components/pdfwriter/drawing/PageDrawing.h"
#include "components/pdfwriter/drawing/gradientPattern.h"
#include "graphics/drawing/RendererBase.h"
#include "interfaces/IKwDrawingKeeper.h"

namespace folioport::pdfwriter {

/// The writer as a taker of drawing commands. They go to the current page of the document that IPDFWriter has made.
class DrawingCalls : public virtual WriterCore, public graphics::RendererBase, public virtual IKwDrawingKeeper {
public:
    std::int32_t Type() const override { return pdfWriter; }
    /// Those of the current page, however they were set.
    double Width() const override;
    double Height() const override;
    /// Of the last call of IPDFWriter when that failed, else of the last drawing command that did.
    std::string LastError() const override;

    HRESULT DrawKept(const std::string& name) override;
    HRESULT BeginKept(const std::string& name) override;
    HRESULT EndKept() override;

private:
    /// A drawing on its way to a form: its sheet is as large as the page, but belongs to no document.
    struct Keeping {
        Keeping(CPdfDocument& document, const CPdfPage& page, const std::string& name);

        std::string name;
        CPdfPage sheet;
        PageDrawing drawing;
    };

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

    bool isPlainPage() const;
    void finishDrawing() override;
    void forgetDocument() override;
    PageDrawing& drawing();

    std::optional<PageDrawing> drawing_;
    std::optional<Keeping> keeping_;
    std::unordered_map<std::string, Reference> forms_;  // by the names of what was kept
};

}  // namespace folioport::pdfwriter
