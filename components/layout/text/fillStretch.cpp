/*
 * Places the clusters of a paragraph one behind another in one stretch until it is full or a break
 * ends it. Each cluster is taken once; if a word doesn't fit, the places since the last possible
 * break are dropped again. What remains becomes a segment of the line, whose visible end, right
 * edge and flags the alignment needs. The state belongs to one stretch, so each gets a new filler.
 */
#include "components/layout/text/fillStretch.h"

#include <algorithm>

#include "components/layout/text/TabStops.h"

namespace folioport::layout {
namespace {

using Kind = Cluster::Kind;

class StretchFiller {
public:
    StretchFiller(LinePlan& line, Stretch stretch, bool narrowed, const LineSpace& space, const Settings& settings)
        : line_(line),
          text_(line.text),
          space_(space),
          tabs_(line.text, space, settings),
          segment_{.first = line.end(), .right = stretch.right},
          x_(space.inCell ? tabs_.startInCell(segment_.first, stretch) : stretch.left),
          narrowed_(narrowed),
          signsHang_(settings.signsHang && text_.style().signsHang && space.inBody && !narrowed),
          blanksShrink_(settings.mode >= 15 && text_.style().alignment == ParagraphStyle::Alignment::justified) {}

    void fill() {
        for (std::size_t i = segment_.first; i < text_.size() && take(i);) ++i;
        // The end comes from the plan, not from the loop: a closing break stops the loop but has
        // been placed.
        segment_.end = segment_.visibleEnd = line_.end();
        // If nothing fitted, no segment is added. An empty stretch that isn't full, as at the end
        // of the text, still gets one.
        if (segment_.end == segment_.first && segment_.full) return;
        while (segment_.visibleEnd > segment_.first && hangsOver(segment_.visibleEnd - 1)) --segment_.visibleEnd;
        // Zero can mean "none" because a sign hangs only behind something visible. It counts only
        // if it is still the last visible cluster after any step back.
        segment_.endsInHangingSign = hangingSign_ && hangingSign_ + 1 == segment_.visibleEnd;
        line_.segments.push_back(segment_);
    }

private:
    /// False when the stretch has ended.
    bool take(std::size_t i) {
        const Cluster& cluster = text_[i];
        // A break behind a soft hyphen counts only if the hyphen itself still fits, since it
        // becomes visible there. A label isn't parted from its text.
        if (cluster.breakBefore && i > segment_.first && !text_.spanOf(i - 1).inLabel &&
            (hyphenBefore(i) == 0 || x_ + hyphenBefore(i) <= reach())) {
            lastBreak_ = i;
            endWithoutWord_ = visibleEnd_;
        }
        if (cluster.kind == Kind::lineEnd) return takeBreak(i);
        if (cluster.kind == Kind::tab) return takeTab(i);
        if (!cluster.isVisible()) {
            if (cluster.kind == Kind::blank) blanks_ += cluster.advance;
            return place(cluster.kind == Kind::softHyphen ? 0 : cluster.advance);
        }

        if (startsOrEndsDisplay(i)) return endBefore(i, false);
        const Length width = cluster.kind == Kind::object ? widthOfObject(i) : cluster.advance;
        // The order matters: go back to the last break, else leave a narrowed stretch empty, else
        // break inside the word. A first visible cluster that is too wide is placed all the same
        // in a stretch that isn't narrowed, or the line would never get on.
        if (width > 0 && x_ + width > reach() && !hangs(i)) {
            if (lastBreak_) return endBefore(lastBreak_, true);
            if (narrowed_) return endBefore(segment_.first, true);
            if (lastVisible_) return endBefore(i, true);
        }
        lastVisible_ = &text_.spanOf(i);
        visibleEnd_ = x_ + width;
        return place(width);
    }

    /// How far words may reach: to the end of the stretch, and beyond it as far as the blanks can shrink to take in one
    /// more word. They lose a fifth of their width at most, and no more than half of what they would grow without it.
    Length reach() const {
        if (!blanksShrink_) return segment_.right;
        // With a right edge of 1000, a last break at 900 and blanks of 300, half the growth is 50
        // and a fifth of the blanks 60, so words may reach 1050.
        return segment_.right + std::clamp<Length>((segment_.right - endWithoutWord_) / 2, 0, blanks_ / 5);
    }

    /// Only one sign, behind text that fits.
    bool hangs(std::size_t i) {
        constexpr std::string_view signs[] = {".", ",", "\u3001", "\u3002", "\uFF0C", "\uFF0E"};
        // Once a sign hangs, `x_` lies beyond the edge, which keeps a second one from hanging.
        if (!signsHang_ || !lastVisible_ || x_ > segment_.right) return false;
        if (std::ranges::find(signs, text_.textOf(i, i + 1)) == std::end(signs)) return false;
        hangingSign_ = i;
        return true;
    }

    // Needs a cluster before `i`; both callers check that `i` is behind the segment's first.
    Length hyphenBefore(std::size_t i) const {
        return text_[i - 1].kind == Kind::softHyphen ? text_[i - 1].advance : 0;
    }

    bool hangsOver(std::size_t i) const {
        // A soft hyphen has a width only if the line broke there, and then it counts as visible.
        return !text_[i].isVisible() && text_[i].kind != Kind::tab &&
               (text_[i].kind != Kind::softHyphen || line_[i].width == 0);
    }

    bool place(Length width, Leader leader = Leader::none) {
        line_.places.push_back({x_, width, leader});
        x_ += width;
        return true;
    }

    bool endBefore(std::size_t i, bool full) {
        line_.places.resize(i - line_.first);
        // Soft hyphens are placed with no width; the one at the break gets its own now. `x_` stays
        // as it was, because nothing is placed afterwards.
        if (i > segment_.first) line_[i - 1].width += hyphenBefore(i);
        segment_.full = full;
        return false;
    }

    bool takeBreak(std::size_t i) {
        const Break& ending = std::get<Break>(text_.spanOf(i).item->content);
        place(0);
        // Outside the body, only line breaks end a line; others take a place without width and the
        // text goes on.
        if (ending.kind != Break::Kind::line && !space_.inBody) return true;
        line_.endingBreak = &ending;
        return false;
    }

    bool takeTab(std::size_t i) {
        const TabStops::Jump jump = tabs_.jump(i, x_, segment_.right);
        // A tab without room moves to the next line, except at the start of a segment, where it
        // would move on forever.
        if (jump.leavesLine && jump.width == 0 && i > segment_.first) return endBefore(i, true);
        // A narrowed stretch can't grow beyond its edge, so the tab has to wait for another.
        if (narrowed_ && jump.right > segment_.right) return endBefore(i, true);
        segment_.right = jump.right;
        // Justifying changes only what stands behind the last tab, so earlier blanks can't shrink
        // to make room.
        blanks_ = 0;
        return place(jump.width, jump.leader);
    }

    bool startsOrEndsDisplay(std::size_t i) const {
        const Span& span = text_.spanOf(i);
        // Pieces of one equation stay together, and so does a label with the equation behind it.
        return lastVisible_ && (span.display || lastVisible_->display) && span.item != lastVisible_->item &&
               !lastVisible_->inLabel;
    }

    Length widthOfObject(std::size_t i) const {
        constexpr Length shortSeparator = points(144);
        const Span& span = text_.spanOf(i);
        const auto* separator = std::get_if<NoteSeparator>(&span.item->content);
        if (!separator) return std::llround(text_[i].advance * shrinkingOf(span, space_));
        // A separator takes the room that is left, up to 144 points unless it has the full width.
        return std::clamp<Length>(segment_.right - x_, 0, separator->fullWidth ? unbounded : shortSeparator);
    }

    LinePlan& line_;
    const ShapedParagraph& text_;
    const LineSpace& space_;
    // Must stand before `x_`, whose initial value in a cell is computed with it and with
    // `segment_`.
    TabStops tabs_;
    LinePlan::Segment segment_;
    Length x_;
    bool narrowed_;
    bool signsHang_;
    bool blanksShrink_;
    std::size_t lastBreak_ = 0;
    std::size_t hangingSign_ = 0;
    const Span* lastVisible_ = nullptr;
    Length visibleEnd_ = 0;
    Length endWithoutWord_ = 0;  // the same at the last break
    Length blanks_ = 0;          // behind the last tab
};

}  // namespace

void fillStretch(LinePlan& line, Stretch stretch, bool narrowed, const LineSpace& space, const Settings& settings) {
    StretchFiller(line, stretch, narrowed, space, settings).fill();
}

double shrinkingOf(const Span& span, const LineSpace& space) {
    if (!span.box || !std::holds_alternative<DrawingBox>(span.box->content) || space.paper.width == 0) return 1;
    const Rect& size = span.box->rect;
    // Drawings that fit the paper keep their size even if they exceed the margins. One of 1200 by
    // 900 on paper 1000 wide, with 800 by 1200 between the margins, shrinks to two thirds.
    if (size.width <= space.paper.width && size.height <= space.paper.height) return 1;
    return std::min(static_cast<double>(space.margins.width) / std::max<Length>(size.width, 1),
                    static_cast<double>(space.margins.height) / std::max<Length>(size.height, 1));
}

}  // namespace folioport::layout
