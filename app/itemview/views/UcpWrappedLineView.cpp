/*
 * Works out the sizes of a wrapping grid from the sizes asked for and the width of the view.
 * measureItems puts the sizes in use into a LineLayout and leaves the members as they were, so
 * each measurement starts from the request and not from an earlier result.
 */
#include "app/itemview/views/UcpWrappedLineView.h"

#include <algorithm>

#include "app/itemview/model/UcpCollection.h"

namespace folioport::itemview {

void UcpWrappedLineView::SetAutoSizeKind(UcpAutoSizeKind kind) {
    if (kind == autoSizeKind_) return;
    autoSizeKind_ = kind;
    // The sizes in use depend on the kind, so they have to be measured again.
    InvalidateViewportParams();
}

void UcpWrappedLineView::setActual(int& member, int actual, int size, int least) {
    // Writing back a size just read must not replace the request: if 50 was asked for and 57 is in
    // use, setting 57 keeps the 50.
    if (size != actual) setSize(member, size, least);
}

void UcpWrappedLineView::measureItems(LineLayout& lines, const QRect& itemsRect) {
    const int width = itemsRect.width();
    // Items are spread only where they fill more than one line.
    const int fillable = ShowInGroups() || !collection() ? 0 : collection()->GetCount();
    lines.itemWidth = itemWidth_;
    lines.itemHeight = itemHeight_;
    lines.itemSpacing = itemSpacing_;
    lines.lineSpacing = lineSpacing_;
    switch (autoSizeKind_) {
        case UcpAutoSizeKind::askNone: break;
        case UcpAutoSizeKind::askResizeItems:
        case UcpAutoSizeKind::askResizeItemsProportional: {
            int& size = lines.itemWidth;
            // Begins with the widest item and counts how many fit. With width 205, item 50, range
            // 10 and spacing 5 that is 60 and two gaps; given more than three items, each becomes
            // (205 - 10) / 3 = 65 wide.
            size = std::min(itemWidth_ + autoSizeRange_, width - 1);
            if (itemWidth_ + autoSizeRange_ < width - 1) {
                const int gaps = (width - size) / (size + itemSpacing_);
                if (gaps + 1 < fillable) size = (width - gaps * itemSpacing_) / (gaps + 1);
            }
            // A view of width 0 would give -1 here.
            size = std::max(size, 1);
            // The height follows the width: 50 by 40, widened to 65, becomes 52 high.
            if (autoSizeKind_ == UcpAutoSizeKind::askResizeItemsProportional)
                lines.itemHeight = std::max(itemHeight_ * size / itemWidth_, 1);
            break;
        }
        case UcpAutoSizeKind::askResizeSpacings:
        case UcpAutoSizeKind::askResizeSpacingsProportional: {
            int& spacing = lines.itemSpacing;
            // Begins with the narrowest spacing to fit as many items as possible, then spreads
            // what is left. Width 230, item 50, spacing 10 and range 10 give three gaps of 0,
            // which grow to 30 / 3 = 10.
            spacing = std::max(itemSpacing_ - autoSizeRange_, 0);
            if (2 * itemWidth_ + spacing < width) {
                const int gaps = (width - itemWidth_) / (itemWidth_ + spacing);
                if (gaps > 0 && gaps + 1 < fillable) spacing = (width - (gaps + 1) * itemWidth_) / gaps;
                // Keeps a wide remainder from tearing items apart: at width 140 the one gap would
                // be 40 and is held at 20.
                spacing = std::min(spacing, itemSpacing_ + autoSizeRange_);
            }
            // Line spacing moves by the same number of pixels as item spacing, but not below 0.
            if (autoSizeKind_ == UcpAutoSizeKind::askResizeSpacingsProportional)
                lines.lineSpacing = std::max(spacing - itemSpacing_ + lineSpacing_, 0);
            break;
        }
    }
    // The first item needs only its width, each further one a whole step. One item remains even
    // where the view is too narrow for it.
    lines.itemsInLine = std::max((width - lines.itemWidth) / lines.columnStep() + 1, 1);
}

int UcpWrappedLineView::contentWidth(const LineLayout& lines) {
    const int items = ShowInGroups() ? lines.itemsInLine : std::min(lines.itemsInLine, collection()->GetCount());
    return items * lines.itemWidth + (lines.itemsInLine - 1) * lines.itemSpacing;
}

void UcpWrappedLineView::ComputeScrollRangesX(int& range, int& page) {
    // The base class is still needed for the page. A range equal to it leaves nothing to scroll
    // sideways.
    LinesView::ComputeScrollRangesX(range, page);
    range = page;
}

}  // namespace folioport::itemview
