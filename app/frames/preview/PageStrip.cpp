/*
 * Shows a document's pages as a column of numbered thumbnails: a wrapped-line layout places the
 * items and an item view paints them. The strip holds no pictures. While painting it asks its
 * owner for them through sizeOf and thumbnailOf, so both must be set before pages are painted. A
 * choice by the user goes out through OnChoose, while isSelecting_ keeps selection changes made by
 * the strip itself from coming back as choices. OnSight tells the owner that scrolling, resizing
 * or another pixel ratio may call for other thumbnails.
 */
#include "app/frames/preview/PageStrip.h"

#include <QPainter>
#include <algorithm>

#include "app/controls/DevicePixels.h"
#include "app/controls/drawSurface.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/model/UcpItem.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/itemview/views/UcpWrappedLineView.h"

namespace folioport::window {

using namespace itemview;

namespace {

constexpr QSize thumbnailBox(96, 128);
constexpr int numberHeight = 24;
constexpr int spacing = 8;

}  // namespace

/// The layout, on the window's own ground.
class PageStrip::Lines : public UcpWrappedLineView {
public:
    // Works the range out from the scroll offset, as every line is equally high. With lines of 160
    // and a spacing of 8, an offset of 500 in an area 600 high gives top 492, so first 492 / 168 =
    // 2 and end (492 + 600 + 167) / 168 = 7. The end may lie past the last page; visiblePages()
    // cuts it.
    std::pair<int, int> visible() {
        const int step = ActualItemHeight() + ActualLineSpacing();
        const int top = ScrollOffsetY() - ItemsOffsets().Top;
        return {std::max(0, top / step), (top + VisibleArea().height() + step - 1) / step};
    }

protected:
    void DrawBackground(UcpDrawDescriptor* descriptor) override {
        descriptor->painter().fillRect(descriptor->GetDrawRect(), Container()->palette().window());
    }
    void DrawBorders(UcpDrawDescriptor*) override {}
};

/// Draws a page as a small sheet with its number below.
class PageStrip::Pages : public UcpItemView {
public:
    explicit Pages(PageStrip& strip) : strip_(strip) {}

    void DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) override {
        QPainter& painter = descriptor->painter();
        const QPalette palette = strip_.palette();
        const QRect area = descriptor->GetDrawRect();
        const int page = item->GetIndex();
        if (state & (isSelected | isActivated)) {
            const auto face = state & isSelected ? QPalette::Highlight : QPalette::Midlight;
            const bool hasFocus = state & isFocused && strip_.hasFocus();
            controls::drawSurface(painter, area, 4, palette.color(face),
                                  hasFocus ? palette.color(QPalette::Link) : QColor());
        }
        const QRect number(area.x(), area.y() + area.height() - numberHeight, area.width(), numberHeight);
        painter.setPen(palette.color(state & isSelected ? QPalette::Text : QPalette::PlaceholderText));
        painter.drawText(number, Qt::AlignCenter, QString::number(page + 1));

        const controls::DevicePixels device(painter);
        // The sheet's size is in device pixels, so the box has to be mapped to them before the
        // sheet is centred in it.
        const QRect box = device.map(QRect(area.x(), area.y() + spacing, area.width(), thumbnailBox.height()));
        QRect sheet(QPoint(), strip_.thumbnailSize(strip_.sizeOf(page)));
        sheet.moveTopLeft(box.topLeft() + QPoint(box.width() - sheet.width(), box.height() - sheet.height()) / 2);
        const int line = device.map(1.0);
        // One line larger on every side than the sheet, which then covers all but a thin frame.
        painter.fillRect(sheet.adjusted(-line, -line, line, line), palette.color(QPalette::Mid));
        const QImage thumbnail = strip_.thumbnailOf(page);
        thumbnail.isNull() ? painter.fillRect(sheet, Qt::white) : painter.drawImage(sheet, thumbnail);
    }

private:
    PageStrip& strip_;
};

PageStrip::PageStrip(QWidget* parent)
    : UcpContainer(parent), lines_(std::make_unique<Lines>()), pages_(std::make_unique<Pages>(*this)) {
    setObjectName("PagesContainer");
    setFixedWidth(144);
    collection_.SetAllowItemsDestroying(true);
    lines_->SetItemWidth(thumbnailBox.width());
    lines_->SetItemHeight(thumbnailBox.height() + spacing + numberHeight);
    lines_->SetLineSpacing(spacing);
    lines_->SetAutoSizeKind(UcpAutoSizeKind::askResizeItems);
    // The fixed width has to be set before this, as width() is read here.
    lines_->SetAutoSizeRange(width());
    lines_->ItemsOffsets() = {spacing, spacing, spacing, spacing};
    lines_->SetWheelStepSize(-1);
    lines_->SetAllowSelectionClear(false);
    lines_->SetAllowAreaSelection(false);
    lines_->SetAllowDragDrop(false);
    lines_->SetAllowActivatedItemState(true);
    lines_->GetSelectedItems()->SetMultiSelect(false);
    SetCollection(&collection_);
    SetItemView(pages_.get());
    SetView(lines_.get());

    lines_->OnSelectionChange = [this](UcpView* view, const UcpEventDescription*) {
        const UcpSelectedItems& selection = *view->GetSelectedItems();
        // With multiple selection off, index 0 is the chosen page.
        if (!isSelecting_ && selection.GetCount() > 0 && OnChoose) OnChoose(selection.GetItemIndex(0));
    };
    lines_->OnScrollOffsetsChanged = [this](UcpContainer*, int, int) {
        if (OnSight) OnSight();
    };
    OnResize = [this](UcpContainer*) {
        if (OnSight) OnSight();
    };
}

// Selection changes while the members are being destroyed must not reach OnChoose.
PageStrip::~PageStrip() { isSelecting_ = true; }

void PageStrip::SetPageCount(int count) {
    if (count == collection_.GetCount()) return;
    // Deleting items may change the selection, which is no choice of the user.
    isSelecting_ = true;
    collection_.BeginUpdate();
    if (count == 0) collection_.Clear();
    while (collection_.GetCount() > count) collection_.Delete(collection_.GetCount() - 1);
    while (collection_.GetCount() < count) collection_.Add(new UcpItem);
    collection_.EndUpdate();
    isSelecting_ = false;
}

void PageStrip::SetCurrentPage(int page) {
    UcpSelectedItems& selection = *lines_->GetSelectedItems();
    // This also ends the circle in which OnChoose leads the owner back here: the page is selected
    // by then.
    if (page < 0 || page >= collection_.GetCount() || selection.IsSelected(page)) return;
    isSelecting_ = true;
    selection.Select(page);
    selection.SetFocusedItemIndex(page);
    isSelecting_ = false;
    lines_->MakeVisible(page, true);
}

std::pair<int, int> PageStrip::visiblePages() {
    const auto [first, end] = lines_->visible();
    return {first, std::min(end, collection_.GetCount())};
}

QSize PageStrip::thumbnailSize(const QSizeF& millimetres) const {
    // An A4 page at ratio 1 becomes 91 x 128. The lower bound keeps a very narrow page from
    // rounding to no width at all.
    return millimetres.scaled(QSizeF(thumbnailBox) * devicePixelRatioF(), Qt::KeepAspectRatio)
        .toSize()
        .expandedTo({1, 1});
}

void PageStrip::repaintPage(int page) {
    if (UcpItem* item = collection_.GetItem(page)) item->ItemChange();
}

void PageStrip::paintEvent(QPaintEvent* event) {
    // ratio_ starts at 0, so the first paint reports too. The handler runs inside the paint and
    // should put its work off.
    if (std::exchange(ratio_, devicePixelRatioF()) != devicePixelRatioF() && OnSight) OnSight();
    UcpContainer::paintEvent(event);
}

}  // namespace folioport::window
