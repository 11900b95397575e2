#pragma once

#include <functional>
#include <utility>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/model/UcpStandardListCollection.h"
#include "app/itemview/views/UcpWrappedLineView.h"

namespace folioport::window {

/// The pages of a document as thumbnails, one under another.
class PageStrip : public itemview::UcpContainer {
public:
    explicit PageStrip(QWidget* parent = nullptr);
    ~PageStrip() override;

    int pageCount() { return pages_.GetCount(); }
    void SetPageCount(int count);
    void SetCurrentPage(int page);
    /// The pages in sight: the first, and the one after the last.
    std::pair<int, int> visiblePages();
    /// The box for a thumbnail, in device pixels.
    QSize thumbnailBox() const;
    /// Its thumbnail has been drawn.
    void repaintPage(int page);

    /// The user has chosen a page.
    std::function<void(int page)> OnChoose;
    std::function<void()> OnScroll;
    /// Null while there is none.
    std::function<QImage(int page)> thumbnailOf;

protected:
    void changeEvent(QEvent* event) override;

private:
    class PageItemView;

    itemview::UcpStandardListCollection pages_;
    itemview::UcpWrappedLineView lines_;
    std::unique_ptr<PageItemView> itemView_;
    bool isSelecting_ = false;
};

}  // namespace folioport::window
