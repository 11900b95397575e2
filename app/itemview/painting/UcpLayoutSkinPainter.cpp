/*
 * Cuts the descriptor's rectangle into pieces and draws each under a name made of the prefix and
 * its place. Beginning a row or column narrows freeRect_ to a strip and puts the rest on
 * rectStack_; splits draw parts of that strip, and the matching end draws its remainder and brings
 * the rest back. EndLayout draws what is free at last, so rows and columns have to be closed
 * before it.
 */
#include "app/itemview/painting/UcpLayoutSkinPainter.h"

#include <algorithm>
#include <cmath>

#include "app/itemview/container/UcpDrawDescriptor.h"

namespace folioport::itemview {

namespace {

// Cuts a strip off a rectangle: from its left or top (size > 0) or from its right or bottom. The rest stays.
QRect cutStrip(QRect& rect, bool across, int size) {
    const int length = across ? rect.width() : rect.height();
    // Taken as qint64 because the lowest int has no positive counterpart. A strip is at most as
    // long as the rectangle, so the rest can be empty but not negative.
    const int cut = static_cast<int>(std::min<qint64>(std::abs(qint64(size)), length));
    // With a height of 100, size 30 cuts 0 to 30 and leaves 30 to 100; size -30 cuts 70 to 100 and
    // leaves 0 to 70.
    const int begin = size > 0 ? 0 : length - cut;
    const int restBegin = size > 0 ? cut : 0;
    auto part = [&](int from, int count) {
        return across ? QRect(rect.x() + from, rect.y(), count, rect.height())
                      : QRect(rect.x(), rect.y() + from, rect.width(), count);
    };
    // Worked out before rect is overwritten, since part() reads it by reference.
    QRect strip = part(begin, cut);
    rect = part(restBegin, length - cut);
    return strip;
}

QLatin1String positionName(const QRect& piece, const QRect& whole) {
    const bool atLeft = piece.x() == whole.x(), atRight = piece.x() + piece.width() == whole.x() + whole.width();
    const bool atTop = piece.y() == whole.y(), atBottom = piece.y() + piece.height() == whole.y() + whole.height();
    static constexpr const char* names[4][4] = {
        {"Solid", "L", "R", "C"}, {"T", "LT", "RT", "CT"}, {"B", "LB", "RB", "CB"}, {"M", "LM", "RM", "CM"}};
    // The first index tells which of top and bottom are touched, the second left and right. A
    // full-width piece at the top gives [1][0], "T"; one that touches no edge gives [3][3], "CM".
    return QLatin1String(names[(atTop ? 0 : 2) + (atBottom ? 0 : 1)][(atLeft ? 0 : 2) + (atRight ? 0 : 1)]);
}

}  // namespace

bool UcpLayoutSkinPainter::BeginLayout(const QString& prefix, UcpDrawDescriptor& descriptor) {
    if (descriptor_) return false;
    descriptor_ = &descriptor;
    // Has to follow the line that sets descriptor_, without which ChangePrefix does nothing.
    ChangePrefix(prefix);
    whole_ = freeRect_ = descriptor.GetDrawRect();
    lastRect_ = lastClientRect_ = {};
    lastDrawn_ = false;
    rectStack_.clear();
    return true;
}

bool UcpLayoutSkinPainter::EndLayout() {
    if (!descriptor_) return false;
    drawPiece(freeRect_);
    descriptor_ = nullptr;
    return true;
}

bool UcpLayoutSkinPainter::BeginRowAbs(int size) { return begin(false, size); }

bool UcpLayoutSkinPainter::BeginRowRel(double share) { return begin(false, static_cast<int>(share * whole_.height())); }

bool UcpLayoutSkinPainter::BeginColumnAbs(int size) { return begin(true, size); }

bool UcpLayoutSkinPainter::BeginColumnRel(double share) {
    return begin(true, static_cast<int>(share * whole_.width()));
}

bool UcpLayoutSkinPainter::begin(bool isColumn, int size) {
    if (!descriptor_ || freeRect_.isEmpty()) return false;
    QRect rest = freeRect_;
    // The strip is all that was free, so nothing is left when it ends.
    if (size == 0)
        rest = {};
    else
        freeRect_ = cutStrip(rest, isColumn, size);
    rectStack_.push_back({rest, isColumn});
    return true;
}

bool UcpLayoutSkinPainter::EndRow() { return end(false); }

bool UcpLayoutSkinPainter::EndColumn() { return end(true); }

bool UcpLayoutSkinPainter::end(bool isColumn) {
    if (!descriptor_ || rectStack_.empty() || rectStack_.back().IsColumn != isColumn) return false;
    // Drawn before the pop, while freeRect_ is still the rest of the strip. If splits have used it
    // up, only the last-piece values are reset.
    drawPiece(freeRect_);
    freeRect_ = rectStack_.back().Rect;
    rectStack_.pop_back();
    return true;
}

bool UcpLayoutSkinPainter::SplitAbs(int size) {
    if (!descriptor_ || freeRect_.isEmpty() || size == 0 || rectStack_.empty()) return false;
    // Pieces run across the strip's own cut: side by side in a row, one below the other in a
    // column.
    drawPiece(cutStrip(freeRect_, !rectStack_.back().IsColumn, size));
    return true;
}

bool UcpLayoutSkinPainter::SplitRel(double share) {
    // Tested here too, because back() on an empty stack is undefined.
    if (rectStack_.empty()) return false;
    return SplitAbs(static_cast<int>(share * (rectStack_.back().IsColumn ? whole_.height() : whole_.width())));
}

void UcpLayoutSkinPainter::ChangePrefix(const QString& prefix) {
    if (!descriptor_) return;
    prefix_ = prefix.trimmed();
    if (!prefix_.isEmpty() && !prefix_.endsWith('.')) prefix_ += '.';
}

void UcpLayoutSkinPainter::drawPiece(const QRect& rect) {
    // Set before the early return, so the last-piece values also describe a piece that wasn't
    // drawn.
    lastRect_ = rect;
    lastClientRect_ = {};
    lastDrawn_ = false;
    if (rect.isEmpty() || prefix_.isEmpty()) return;
    painter_.SetRectName(prefix_ + positionName(rect, whole_));
    // The descriptor's rectangle is replaced for this one piece, and PopState gives the caller the
    // old one back.
    descriptor_->PushState();
    descriptor_->GetDrawRect() = rect;
    lastDrawn_ = painter_.DrawSkinRect(*descriptor_, &lastClientRect_);
    if (!lastDrawn_) lastClientRect_ = rect;
    descriptor_->PopState();
}

}  // namespace folioport::itemview
