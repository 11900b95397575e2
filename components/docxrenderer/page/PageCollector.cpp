#include "components/docxrenderer/page/PageCollector.h"

#include "components/docxrenderer/page/addPathMarks.h"
#include "components/docxrenderer/page/addPictureMark.h"
#include "components/docxrenderer/thresholds.h"
#include "graphics/drawing/runOutline.h"
#include "platform/object/Failure.h"

namespace folioport::docxrenderer {

using graphics::Box;

void PageCollector::openPage(bool isPaintable) {
    page_.emplace();
    isPaintable_ = isPaintable;
    order_ = 0;
    elementBytes_ = 0;
    onPageSize(Width(), Height());
}

std::optional<DrawnPage> PageCollector::closePage() {
    if (page_) page_->tape = takePage();
    clipAreas_ = {};
    return std::exchange(page_, std::nullopt);
}

DrawnPage& PageCollector::openedPage() {
    if (!page_) throw Failure(E_INVALIDARG, "no page has begun");
    return *page_;
}

bool PageCollector::isFull() {
    return elementBytes_ + openedPage().marks.size() * sizeof(Mark) + clipAreas_.bytes() > threshold::mostDrawingBytes;
}

bool PageCollector::makeRoom(std::size_t bytes) {
    constexpr std::size_t bytesOfState = 100;
    // It stays full, so the tape has no gaps.
    elementBytes_ = isFull() ? threshold::mostDrawingBytes + 1 : elementBytes_ + bytesOfState + bytes;
    return !isFull();
}

ClipArea PageCollector::clipArea() {
    const Box paper = openedPage().box();
    return isFull() ? ClipAreas().of(state().clip, paper) : clipAreas_.of(state().clip, paper);
}

void PageCollector::onPageSize(double width, double height) {
    constexpr double smallest = 1, largest = 1e9;
    openedPage().width = std::clamp(width / graphics::millimetresPerPoint, smallest, largest);
    openedPage().height = std::clamp(height / graphics::millimetresPerPoint, smallest, largest);
    clipAreas_ = {};
    const ClipArea paper{page_->box()};
    for (Mark& mark : page_->marks) paper.crop(mark.box);
    std::erase_if(page_->marks, [](const Mark& mark) { return mark.box.isEmpty(); });
}

void PageCollector::onPath(const graphics::Path& outline, graphics::Painting painting) {
    if (!makeRoom(std::span(outline.points()).size_bytes())) return;
    addPathMarks(openedPage().marks, outline, painting, state(), clipArea(), order_++);
    if (isPaintable_) PageRecorder::onPath(outline, painting);
}

void PageCollector::onRun(const GlyphRun& whole) {
    const std::size_t held = std::max(openedPage().glyphs.size(), openedPage().looks.size());
    if (held >= threshold::mostGlyphs) return;
    GlyphRun run = whole;
    run.glyphs = whole.glyphs.first(std::min(whole.glyphs.size(), threshold::mostGlyphs - held));

    GlyphRun withoutText = run;
    withoutText.glyphs = glyphs_.add(openedPage(), run, state(), clipArea().box, order_++);
    if (!isPaintable_ || !makeRoom(run.glyphs.size_bytes() + run.text.size())) return;
    PageRecorder::onRun(run);
    if (withoutText.glyphs.empty() || !run.font) return;
    addGlyphMarks(withoutText);
    PageRecorder::onRun(withoutText);
}

void PageCollector::addGlyphMarks(const GlyphRun& run) {
    constexpr double marginEm = 0.05;  // for emboldening and soft edges
    const double margin = marginEm * state().font.size * state().transform.scale();
    const ClipArea clip = clipArea();
    GlyphRun single = run;
    for (const Glyph& glyph : run.glyphs) {
        single.glyphs = {&glyph, 1};
        const graphics::Path outline = graphics::runOutline(single, state().font.size);
        if (outline.isEmpty()) continue;
        Box box = toPage().around(outline.bounds()).grown(margin);
        if (clip.crop(box)) page_->marks.push_back({.box = box, .order = order_, .kind = Mark::glyph});
    }
    ++order_;
}

void PageCollector::onPicture(const std::shared_ptr<const Picture>& picture, const Box& box) {
    if (!makeRoom(sizeof(PlacedPicture))) return;
    addPictureMark(openedPage(), picture, graphics::Matrix::onto(box).then(toPage()), state().brush.rgba().alpha,
                   clipArea(), order_++);
    if (isPaintable_) PageRecorder::onPicture(picture, box);
}

void PageCollector::onLink(const std::string& target, const Box& box, LinkFrame) {
    if (!makeRoom(target.size())) return;
    if (Box area = toPage().around(box); clipArea().crop(area)) page_->links.push_back({target, area});
}

void PageCollector::onAnchor(const std::string& name, graphics::Point place) {
    if (!makeRoom(name.size())) return;
    if (const graphics::Point onPage = toPage()(place); onPage.isFinite()) page_->anchors.push_back({name, onPage});
}

}  // namespace folioport::docxrenderer
