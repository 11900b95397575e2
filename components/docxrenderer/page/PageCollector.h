#pragma once

#include "components/docxrenderer/page/ClipAreas.h"
#include "components/docxrenderer/page/DrawnPage.h"
#include "components/docxrenderer/text/glyphs/GlyphCollector.h"
#include "graphics/drawing/recording/PageRecorder.h"

namespace folioport::docxrenderer {

/// Fills a DrawnPage with what is drawn. It refuses all drawing while no page is open. A page that is full
/// takes only text, and that up to a bound of its own.
class PageCollector : public graphics::PageRecorder {
protected:
    /// Without `isPaintable` the page's tape stays empty.
    void openPage(bool isPaintable);
    /// Nothing when none is open.
    std::optional<DrawnPage> closePage();

private:
    void onPageSize(double width, double height) override;
    void onPath(const graphics::Path& outline, graphics::Painting painting) override;
    void onRun(const GlyphRun& run) override;
    void onPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box) override;
    void onLink(const std::string& target, const graphics::Box& box, LinkFrame) override;
    void onAnchor(const std::string& name, graphics::Point place) override;
    void onAnnotation(const std::string&) override {}

    void addGlyphMarks(const GlyphRun& run);
    DrawnPage& openedPage();
    bool isFull();
    /// Counts an element with `bytes` of its own, unless the page is full.
    bool makeRoom(std::size_t bytes);
    ClipArea clipArea();
    graphics::Matrix toPage() const { return state().transform.then(toPoints); }

    std::optional<DrawnPage> page_;
    bool isPaintable_ = false;
    std::uint32_t order_ = 0;  // of the next element
    std::size_t elementBytes_ = 0;
    ClipAreas clipAreas_;
    GlyphCollector glyphs_;
};

}  // namespace folioport::docxrenderer
