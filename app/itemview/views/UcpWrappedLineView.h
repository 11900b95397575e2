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

/// A grid of thumbnails: lines that wrap at the width of the view.
class UcpWrappedLineView : public LinesView {
public:
    explicit UcpWrappedLineView(QObject* parent = nullptr);

    /// The sizes asked for; those in use are the `Actual` ones.
    int ItemSpacing() const { return itemSpacing_; }
    void SetItemSpacing(int spacing);
    int LineSpacing() const { return lineSpacing_; }
    void SetLineSpacing(int spacing);
    int ItemWidth() const { return itemWidth_; }
    void SetItemWidth(int width);
    int ItemHeight() const { return itemHeight_; }
    void SetItemHeight(int height);
    int ActualItemSpacing() const;
    int ActualLineSpacing() const;
    int ActualItemWidth() const;
    int ActualItemHeight() const;

    /// How far automatic sizing may go beyond the size or spacing asked for.
    int AutoSizeRange() const { return autoSizeRange_; }
    void SetAutoSizeRange(int range);
    UcpAutoSizeKind AutoSizeKind() const { return autoSizeKind_; }
    void SetAutoSizeKind(UcpAutoSizeKind kind);

private:
    int itemSpacing_ = 0;
    int lineSpacing_ = 0;
    int itemWidth_ = 50;
    int itemHeight_ = 50;
    int autoSizeRange_ = 10;
    UcpAutoSizeKind autoSizeKind_ = UcpAutoSizeKind::askNone;
};

}  // namespace folioport::itemview
