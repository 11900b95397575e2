#pragma once

#include <functional>
#include <memory>

#include "app/itemview/views/LinesView.h"

namespace folioport::itemview {

class UcpColumns;

/// A list, one item in a row, or a table when its rows are cut into columns.
class UcpStackView : public LinesView {
public:
    explicit UcpStackView(QObject* parent = nullptr);
    ~UcpStackView() override;

    /// The sorting is about to change; with `accept` left false another direction is refused.
    std::function<void(UcpStackView* sender, int column, bool& accept)> OnSortColumn;
    /// A divider was double-clicked: the handler may change `width` to what suits the column.
    std::function<void(UcpStackView* sender, int column, int& width)> OnColumnFitSizeRequest;

    bool UseColumns() const { return useColumns_; }
    void SetUseColumns(bool use) { setOption(useColumns_, use); }
    /// Shown only together with `UseColumns`.
    bool ShowColumnHeader() const { return showColumnHeader_; }
    void SetShowColumnHeader(bool show) { setOption(showColumnHeader_, show); }
    int ColumnHeaderHeight() const { return columnHeaderHeight_; }
    void SetColumnHeaderHeight(int height) { setSize(columnHeaderHeight_, height, 1); }
    int LineSpacing() const { return lineSpacing_; }
    void SetLineSpacing(int spacing) { setSize(lineSpacing_, spacing, 0); }
    int ItemHeight() const { return itemHeight_; }
    void SetItemHeight(int height) { setSize(itemHeight_, height, 1); }
    int ItemWidth() const { return itemWidth_; }
    void SetItemWidth(int width) { setSize(itemWidth_, width, 1); }
    /// A row is as wide as the view, in place of `ItemWidth`.
    bool AutoItemWidth() const { return autoItemWidth_; }
    void SetAutoItemWidth(bool automatic) { setOption(autoItemWidth_, automatic); }
    /// A row of columns ends with them, also in a wider view.
    bool AutoItemWidthByColumns() const { return autoItemWidthByColumns_; }
    void SetAutoItemWidthByColumns(bool automatic) { setOption(autoItemWidthByColumns_, automatic); }

    /// The width of a row in use.
    int GetItemWidth() { return lines().itemWidth; }
    /// Made by CreateColumns when they are first asked for.
    UcpColumns* GetColumns();
    int GetColumnsWidth();
    /// Where a column begins in the view, scrolled as it is.
    int GetColumnOffset(int column);

    /// What the columns tell their view.
    virtual void OnColumnChanged(const UcpEventDescription* description);
    virtual void OnColumnsChanged(const UcpEventDescription* description);

    void SetSkinData(controls::Skin* skin) override;
    void SetSkinDataName(const QString& name) override;
    void ChangeSkinData() override;
    Qt::CursorShape GetCursorAt(int x, int y, bool& handled) override;

    void DispatchMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseMove(Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseLeave() override;
    void DispatchShowHint(int x, int y) override;
    void CancelPress() override;

protected:
    virtual std::unique_ptr<UcpColumns> CreateColumns();
    virtual QRect ComputeHeaderArea();

    void measureItems(LineLayout& lines, const QRect& itemsRect) override;
    int contentWidth(const LineLayout& lines) override;
    int headerWidth() override { return GetItemWidth(); }
    bool movesSideways() const override { return false; }
    bool gapHits() const override { return ShowInGroups(); }

    QRect ComputeBackgroundRect() override;
    void UpdateItemsBound() override;
    void ComputeScrollRangesX(int& range, int& page) override;
    void DrawAfterItems(UcpDrawDescriptor* descriptor) override;

private:
    void setOption(bool& member, bool value);
    bool isHeaderShown() const { return useColumns_ && showColumnHeader_; }
    bool isInHeader(int x, int y);

    std::unique_ptr<UcpColumns> columns_;
    bool useColumns_ = false;
    bool showColumnHeader_ = false;
    int columnHeaderHeight_ = 20;
    int lineSpacing_ = 5;
    int itemHeight_ = 20;
    int itemWidth_ = 20;
    bool autoItemWidth_ = true;
    bool autoItemWidthByColumns_ = true;
    bool mouseInHeader_ = false;
};

}  // namespace folioport::itemview
