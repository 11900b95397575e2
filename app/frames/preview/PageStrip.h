#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/model/UcpStandardListCollection.h"

namespace folioport::window {

/// The pages of a document as thumbnails, one under another.
class PageStrip : public itemview::UcpContainer {
public:
    explicit PageStrip(QWidget* parent = nullptr);
    ~PageStrip() override;

    int pageCount() { return collection_.GetCount(); }
    void SetPageCount(int count);
    void SetCurrentPage(int page);
    /// The pages in sight: the first, and the one after the last.
    std::pair<int, int> visiblePages();
    /// In what size the thumbnail of a page of these millimetres is to be drawn, in device pixels.
    QSize thumbnailSize(const QSizeF& millimetres) const;
    /// There is a thumbnail for it now.
    void repaintPage(int page);

    /// In millimetres.
    std::function<QSizeF(int page)> sizeOf;
    /// Null while there is none.
    std::function<QImage(int page)> thumbnailOf;
    /// The user has chosen a page.
    std::function<void(int page)> OnChoose;
    /// Other thumbnails are in sight, or in another size.
    std::function<void()> OnSight;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    class Lines;
    class Pages;

    itemview::UcpStandardListCollection collection_;
    std::unique_ptr<Lines> lines_;
    std::unique_ptr<Pages> pages_;
    bool isSelecting_ = false;
    qreal ratio_ = 0;  // of the last paint
};

}  // namespace folioport::window
