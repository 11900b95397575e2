/*
 * Records a page as four layers from back to front, each painted as a story. A story sets brush
 * and pen to known values, gathers its floats with their places on the page, and paints those
 * behind the text, then the boxes in their order, then the floats in front. Plain groups are
 * painted within the same story. Floats and groups that clip or turn call paintStory again with a
 * new painter, inside a saved group, so that their changes to font, pen and transform end with
 * them.
 */
#include "components/layout/paint/paintPage.h"

#include <algorithm>

#include "components/common/requireSuccess.h"
#include "components/layout/paint/paintDrawing.h"
#include "components/layout/paint/paintRule.h"
#include "graphics/drawing/commands.h"

namespace folioport::layout {
namespace {

/// What is clipped or turned keeps its floats to itself.
bool isStoryOfItsOwn(const Group& group) { return group.clips || group.turn != TextTurn::none; }

// Paints one story. It remembers which font style the renderer has, so whatever else may change
// the font meanwhile, a drawing or a nested story, has to run inside a saved group; otherwise the
// text after it would appear in the wrong font.
class StoryPainter {
public:
    explicit StoryPainter(IKwRenderer& renderer) : renderer_(renderer) {}

    void paint(const Boxes& boxes, Length x, Length y) {
        findFloats(boxes, x, y);
        // Floats of the same order stay in the order in which they were found.
        std::ranges::stable_sort(floats_, {}, [](const Floating& each) { return each.box->source->zOrder; });
        paintFloats(true);
        paintBoxes(boxes, x, y);
        paintFloats(false);
    }

private:
    struct Floating {
        const FloatBox* box;
        Rect rect;
    };

    void findFloats(const Boxes& boxes, Length x, Length y) {
        for (const Box& box : boxes) {
            const Rect rect = box.rect.movedBy(x, y);
            if (const auto* floating = std::get_if<FloatBox>(&box.content)) floats_.push_back({floating, rect});
            const auto* group = std::get_if<Group>(&box.content);
            // The search doesn't enter a float or a group with a story of its own: the nested
            // paintStory finds the floats in there, and they would be painted twice.
            if (group && group->children && !isStoryOfItsOwn(*group)) findFloats(*group->children, rect.x, rect.y);
        }
    }

    void paintFloats(bool behindText) {
        for (const auto& [box, rect] : floats_) {
            if (box->source->behindText != behindText) continue;
            const graphics::CommandGroup saved(renderer_, IKwRenderer::saved);
            paintStory(*box->children, rect.x, rect.y, renderer_);
        }
    }

    void paintBoxes(const Boxes& boxes, Length x, Length y) {
        for (const Box& box : boxes) {
            std::visit([&](const auto& content) { paint(content, box.rect.movedBy(x, y)); }, box.content);
        }
    }

    void paint(const Group& group, const Rect& rect) {
        if (!group.children) return;
        if (!isStoryOfItsOwn(group)) return paintBoxes(*group.children, rect.x, rect.y);

        const graphics::CommandGroup saved(renderer_, IKwRenderer::saved);
        const graphics::Box area = inMillimetres(rect);
        // The clip is set before the turn, because the area is given in the coordinates outside
        // the group.
        if (group.clips) graphics::clipTo(renderer_, graphics::Path::rectangle(area));
        if (group.turn == TextTurn::none) return paintStory(*group.children, rect.x, rect.y, renderer_);
        // Clockwise, the children's origin goes to the top right corner and their x runs down the
        // page. In an area at (10, 30), 20 wide and 50 high, the point (5, 2) lands on (28, 35).
        // The other way, the origin goes to the bottom left corner, x runs up, and the same point
        // lands on (12, 75).
        const graphics::Matrix turn = group.turn == TextTurn::clockwise
                                          ? graphics::Matrix{0, 1, -1, 0, area.right(), area.y}
                                          : graphics::Matrix{0, -1, 1, 0, area.x, area.bottom()};
        graphics::setTransform(renderer_, turn.then(graphics::transformOf(renderer_)));
        paintStory(*group.children, 0, 0, renderer_);
    }

    void paint(const Glyphs& text, const Rect& rect) {
        chooseFont(text);
        renderer_.SetBrushColor1(text.color);
        if (text.outline) {
            // Text of 20 points gets an outline of half a point.
            constexpr double outlineShare = 1.0 / 40;
            renderer_.SetPenColor(text.color);
            renderer_.SetPenSize(inMillimetres(text.size) * outlineShare);
        }
        // The glyphs count from the box, and the boxes are const, so they are moved in a copy. The
        // buffer is kept from run to run to spare allocations.
        placed_.assign(text.run.glyphs.begin(), text.run.glyphs.end());
        const graphics::Box place = inMillimetres(rect);
        for (Glyph& glyph : placed_) {
            glyph.x += place.x;
            glyph.y += place.y;
        }
        GlyphRun run = text.run.view(text.outline ? GlyphRun::stroke : GlyphRun::fill);
        run.glyphs = placed_;
        requireDrawn(renderer_.DrawGlyphs(run), renderer_);
    }

    void chooseFont(const Glyphs& text) {
        renderer_.SetFontSize(inPoints(text.size));
        // Styles are compared by address. Text without a style keeps the font name and style that
        // are set and changes the size alone.
        if (!text.style || std::exchange(style_, text.style) == text.style) return;
        renderer_.SetFontName(style_->family->name);
        renderer_.SetFontStyle((style_->bold ? IKwRenderer::boldStyle : 0) |
                               (style_->italic ? IKwRenderer::italicStyle : 0));
    }

    void paint(const Ground& ground, const Rect& rect) { fillBox(inMillimetres(rect), ground.color, renderer_); }
    void paint(const Rule& rule, const Rect& rect) { paintRule(rule, inMillimetres(rect), renderer_); }

    void paint(const DrawingBox& drawing, const Rect& rect) {
        const graphics::CommandGroup saved(renderer_, IKwRenderer::saved);
        paintDrawing(drawing, rect, renderer_);
    }

    void paint(const LinkArea& link, const Rect& rect) {
        const graphics::Box area = inMillimetres(rect);
        renderer_.AddLink(*link.target, area.x, area.y, area.width, area.height);
    }

    void paint(const Anchor* anchor, const Rect& rect) {
        renderer_.AddAnchor(anchor->name, inMillimetres(rect.x), inMillimetres(rect.y));
    }

    // The visit needs an overload for every kind of content. Floats have their own passes, before
    // and after the boxes.
    void paint(const FloatBox&, const Rect&) {}
    void paint(const Footnote*, const Rect&) {}

    IKwRenderer& renderer_;
    std::vector<Floating> floats_;
    const TextStyle* style_ = nullptr;  // the renderer has its name and style
    std::vector<Glyph> placed_;
};

}  // namespace

void requireDrawn(HRESULT answer, const IKwRenderer& renderer) {
    if (answer != S_OK) common::requireSuccess(answer, renderer, "a page can't be recorded");
}

void paintStory(const Boxes& boxes, Length x, Length y, IKwRenderer& renderer) {
    // Text and grounds set a colour but neither alpha nor brush type, so values left by a drawing
    // or a half transparent fill would show in them.
    renderer.SetBrushType(IKwRenderer::solidBrush);
    renderer.SetBrushAlpha1(255);
    renderer.SetPenAlpha(255);
    renderer.SetPenDashStyle(IKwRenderer::solidLine);
    StoryPainter(renderer).paint(boxes, x, y);
}

void paintPage(const PageBoxes& page, IKwRenderer& renderer) {
    const graphics::Box paper = inMillimetres(Rect{0, 0, page.width, page.height});
    requireDrawn(renderer.NewPage(), renderer);
    requireDrawn(renderer.SetWidth(paper.width), renderer);
    requireDrawn(renderer.SetHeight(paper.height), renderer);
    if (page.color) fillBox(paper, *page.color, renderer);
    // Each layer sorts its own floats, so a float of the header lies beneath the body whatever its
    // order is.
    for (const Boxes* layer : {&page.behind, &page.headerAndFooter, &page.body, &page.inFront}) {
        paintStory(*layer, 0, 0, renderer);
    }
    const HRESULT ended = renderer.EndCommand(IKwRenderer::page);
    // Other kinds of renderer may answer otherwise at the end of a page without making it fail.
    if (renderer.Type() == IKwRenderer::recorder) requireDrawn(ended, renderer);
}

}  // namespace folioport::layout
