#pragma once

#include "app/itemview/views/LinesView.h"

namespace folioport::itemview {

/// What automatic sizing changes so that the items fill their line.
enum class UcpAutoSizeKind {
    askNone,
    askResizeItems,
    askResizeSpacings,
    askResizeItemsProportional,
    askResizeSpacingsProportional
};

/// A grid of thumbnails: lines that wrap at the width of the view. It scrolls up and down only.
class UcpWrappedLineView : public LinesView {
public:
    using LinesView::LinesView;

    // The sizes asked for. Those in use follow from them and, with automatic sizing, from the width of the view. A new
    // size that equals the one in use is ignored.
    int ItemSpacing() const { return itemSpacing_; }
    void SetItemSpacing(int spacing) { setActual(itemSpacing_, ActualItemSpacing(), spacing, 0); }
    int LineSpacing() const { return lineSpacing_; }
    void SetLineSpacing(int spacing) { setActual(lineSpacing_, ActualLineSpacing(), spacing, 0); }
    int ItemWidth() const { return itemWidth_; }
    void SetItemWidth(int width) { setActual(itemWidth_, ActualItemWidth(), width, 1); }
    int ItemHeight() const { return itemHeight_; }
    void SetItemHeight(int height) { setActual(itemHeight_, ActualItemHeight(), height, 1); }
    int ActualItemSpacing() { return lines().itemSpacing; }
    int ActualLineSpacing() { return lines().lineSpacing; }
    int ActualItemWidth() { return lines().itemWidth; }
    int ActualItemHeight() { return lines().itemHeight; }

    /// How far automatic sizing may go beyond the size or spacing asked for.
    int AutoSizeRange() const { return autoSizeRange_; }
    void SetAutoSizeRange(int range) { setSize(autoSizeRange_, range, 1); }
    UcpAutoSizeKind AutoSizeKind() const { return autoSizeKind_; }
    void SetAutoSizeKind(UcpAutoSizeKind kind);

protected:
    void measureItems(LineLayout& lines, const QRect& itemsRect) override;
    int contentWidth(const LineLayout& lines) override;
    void ComputeScrollRangesX(int& range, int& page) override;

private:
    void setActual(int& member, int actual, int size, int least);

    int itemSpacing_ = 0;
    int lineSpacing_ = 0;
    int itemWidth_ = 50;
    int itemHeight_ = 50;
    int autoSizeRange_ = 10;
    UcpAutoSizeKind autoSizeKind_ = UcpAutoSizeKind::askNone;
};

}  // namespace folioport::itemview
