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

    bool UseColumns() const { return useColumns_; }
    void SetUseColumns(bool use);
    /// Shown only together with `UseColumns`.
    bool ShowColumnHeader() const { return showColumnHeader_; }
    void SetShowColumnHeader(bool show);
    int ColumnHeaderHeight() const { return columnHeaderHeight_; }
    void SetColumnHeaderHeight(int height);
    int LineSpacing() const { return lineSpacing_; }
    void SetLineSpacing(int spacing);
    int ItemHeight() const { return itemHeight_; }
    void SetItemHeight(int height);
    int ItemWidth() const { return itemWidth_; }
    void SetItemWidth(int width);
    /// A row is as wide as the view, in place of `ItemWidth`.
    bool AutoItemWidth() const { return autoItemWidth_; }
    void SetAutoItemWidth(bool automatic);
    /// A row of columns ends with them, also in a wider view.
    bool AutoItemWidthByColumns() const { return autoItemWidthByColumns_; }
    void SetAutoItemWidthByColumns(bool automatic);

    /// The sorting is about to change; with `accept` left false another direction is refused.
    std::function<void(UcpStackView* sender, int column, bool& accept)> OnSortColumn;
    /// A divider was double-clicked: the handler may answer the width that suits the column.
    std::function<void(UcpStackView* sender, int column, int& width)> OnColumnFitSizeRequest;

    /// The width of a row in use.
    virtual int GetItemWidth();
    virtual UcpColumns* GetColumns();
    /// Where a column begins in the view, scrolled as it is.
    virtual int GetColumnOffset(int column);
    int GetColumnsWidth();
    /// The columns tell of a change through these.
    virtual void OnColumnChanged(UcpEventDescription* description);
    virtual void OnColumnsChanged(UcpEventDescription* description);

protected:
    virtual std::unique_ptr<UcpColumns> CreateColumns();

private:
    std::unique_ptr<UcpColumns> columns_;
    bool useColumns_ = false;
    bool showColumnHeader_ = false;
    int columnHeaderHeight_ = 20;
    int lineSpacing_ = 5;
    int itemHeight_ = 20;
    int itemWidth_ = 20;
    bool autoItemWidth_ = true;
    bool autoItemWidthByColumns_ = true;
};

}  // namespace folioport::itemview
