/*
 * Paints one list item, either as background with thumbnail and caption or as a table row.
 * DrawItem lets the skin painter lay out the background in one or two pieces and keeps the free
 * area of each; the column layout goes to DrawColumns, which cuts one piece per visible column. In
 * both paths finishBackground runs next, because it may fill the item and it sets the pen that the
 * captions use. Only then are the contents drawn, each into the descriptor's rectangle, which is
 * replaced between PushState and PopState. Scaled thumbnails are cached across paints.
 */
#include "app/itemview/views/UcpStandardListItemView.h"

#include <QVarLengthArray>
#include <algorithm>

#include "app/controls/DevicePixels.h"
#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumns.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/model/UcpStandardListItem.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/drawCaption.h"

namespace folioport::itemview {
namespace {

// Null for another type of item, for an item without a graphic container and for a null picture,
// so callers need a single check.
const QImage* pictureOf(UcpItem* item) {
    const auto* standard = dynamic_cast<UcpStandardListItem*>(item);
    if (!standard || !standard->GraphicContainer()) return nullptr;
    const QImage& picture = standard->GraphicContainer()->GetGraphic();
    return picture.isNull() ? nullptr : &picture;
}

/// The view, if it shows columns.
UcpStackView* tableOf(const UcpContainer* container) {
    // A dynamic_cast of null gives null, so a missing container needs no branch of its own further
    // on.
    auto* view = dynamic_cast<UcpStackView*>(container ? container->View() : nullptr);
    return view && view->UseColumns() ? view : nullptr;
}

}  // namespace

void UcpStandardListItemView::SetThumbSize(int size) {
    // 0 and values below -99 are ignored and the old size stays. There is no upper limit here,
    // since thumbPart cuts pixels down to the length at hand.
    if (size != 0 && size >= -99) set(thumbSize_, size);
}

void UcpStandardListItemView::SetSkinData(controls::Skin* skin) {
    // The painter has skin settings beside those of the base class. The three skin setters must
    // tell both, or the background and the text colour of finishBackground could follow different
    // skins.
    painter_.SetSkinData(skin);
    UcpItemView::SetSkinData(skin);
}

void UcpStandardListItemView::SetSkinDataName(const QString& name) {
    painter_.SetSkinDataName(name);
    UcpItemView::SetSkinDataName(name);
}

void UcpStandardListItemView::ChangeSkinData() {
    painter_.ChangeSkinData();
    UcpItemView::ChangeSkinData();
}

QString UcpStandardListItemView::GetHintText(int x, int y) {
    UcpView* view = Container() ? Container()->View() : nullptr;
    const auto* item = dynamic_cast<UcpStandardListItem*>(view ? view->GetItemAt(x, y) : nullptr);
    return item ? item->GetHint() : QString();
}

QString UcpStandardListItemView::BuildBackgroundRectNamePrefix(UcpItem*, UcpDrawDescriptor*,
                                                               UcpItemStateFlags state) const {
    // Only the state varies the name here. Item and descriptor are there for overrides that choose
    // a background by them.
    return "ItemViews." + SkinPrefix() + ".Background." + ItemStateToNamePrefix(state);
}

void UcpStandardListItemView::DrawItem(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) {
    if (!item) return;
    // Leaves before any layout has begun, as DrawColumns lays out and finishes the background
    // itself.
    if (layout_ == UcpLayout::lColumns) return DrawColumns(item, descriptor, state);

    QRect thumb, caption;
    bool isDrawn = false;
    painter_.BeginLayout(BuildBackgroundRectNamePrefix(item, descriptor, state), *descriptor);
    if (layout_ == UcpLayout::lThumbText) {
        const bool across =
            thumbAlignment_ == UcpThumbAlignment::taThumbLeft || thumbAlignment_ == UcpThumbAlignment::taThumbRight;
        const QSize size = descriptor->GetDrawRect().size();
        across ? painter_.BeginRowAbs(0) : painter_.BeginColumnAbs(0);
        // With thumbSize_ 30 and a width of 200 the first piece takes 30 pixels, with -30 it takes
        // 60.
        const bool isSplit = painter_.SplitAbs(thumbPart(across ? size.width() : size.height()));
        // Must be read before EndRow or EndColumn, after which clientArea describes the second
        // piece. If the split fails, the empty rectangle makes `draw` skip this part.
        const QRect first = isSplit ? clientArea() : QRect();
        isDrawn = painter_.LastDrawn();
        across ? painter_.EndRow() : painter_.EndColumn();
        const QRect second = clientArea();
        isDrawn |= painter_.LastDrawn();
        const bool isThumbFirst =
            thumbAlignment_ == UcpThumbAlignment::taThumbLeft || thumbAlignment_ == UcpThumbAlignment::taThumbTop;
        // For taThumbRight and taThumbBottom the first piece, the one that thumbSize_ measures,
        // takes the caption and the thumbnail gets the rest.
        thumb = isThumbFirst ? first : second;
        caption = isThumbFirst ? second : first;
        painter_.EndLayout();
    } else {
        // Without a split the item is a single piece, read after EndLayout. The rectangle that
        // isn't assigned stays empty, so its part is not drawn.
        painter_.EndLayout();
        isDrawn = painter_.LastDrawn();
        (layout_ == UcpLayout::lThumb ? thumb : caption) = clientArea();
    }
    finishBackground(descriptor, state, isDrawn);

    // The call through a member pointer is still virtual, so overrides of DrawThumb and DrawTextA
    // are reached. PopState comes before the next part, which sets a rectangle of its own.
    const auto draw = [&](const QRect& area, auto part) {
        if (area.isEmpty()) return;
        descriptor->PushState();
        descriptor->GetDrawRect() = area;
        (this->*part)(item, descriptor, state);
        descriptor->PopState();
    };
    draw(thumb, &UcpStandardListItemView::DrawThumb);
    draw(caption, &UcpStandardListItemView::DrawTextA);
}

int UcpStandardListItemView::thumbPart(int length) const {
    // The minus sign only marks a percentage: -33 of 50 pixels gives 1650 / 100, rounded down to
    // 16. Pixels are limited to the length, so 30 of 20 gives 20.
    return thumbSize_ < 0 ? length * -thumbSize_ / 100 : std::min(length, thumbSize_);
}

QRect UcpStandardListItemView::clientArea() const {
    // An empty client rectangle counts as none, and the contents get the whole piece.
    return painter_.LastClientRect().isEmpty() ? painter_.LastRect() : painter_.LastClientRect();
}

/// Marks the item where the skin has drawn nothing, and chooses the pen for its texts.
void UcpStandardListItemView::finishBackground(UcpDrawDescriptor* descriptor, UcpItemStateFlags state, bool isDrawn) {
    QPainter& painter = descriptor->painter();
    const QRect rect = descriptor->GetDrawRect();
    const bool isFilled = !isDrawn && state & isSelected;
    // This grey stands in for the skin's selection, so it is left out as soon as the skin has
    // drawn any counted piece.
    if (isFilled) painter.fillRect(rect, QColor(143, 143, 143));
    if (!isDrawn && state & isFocused) {
        painter.setPen(Qt::black);
        painter.setBrush(Qt::NoBrush);
        // The frame lies outside the item with one pixel free between them. drawRect puts its
        // right and bottom lines one pixel further out, hence 1 and not 2: for an item from x 10
        // to 109 the lines are at 8 and 111.
        painter.drawRect(rect.adjusted(-2, -2, 1, 1));
    }
    // Comes last because the focus frame changes the pen too. The skin's text colour is not used
    // on the grey fill, where the text is white; without a skin or skin name it is black.
    if (!isFilled && SkinData() && !SkinDataName().isEmpty())
        painter.setPen(
            SkinData()->palette().color(state & isDisabled ? QPalette::Disabled : QPalette::Active, QPalette::Text));
    else
        painter.setPen(isFilled ? Qt::white : Qt::black);
}

QRect UcpStandardListItemView::ComputeThumbRect(UcpItem* item, const QRect& area) const {
    const QImage* picture = pictureOf(item);
    if (!picture || area.isEmpty()) return {};
    // A tiny picture with a high pixel ratio could round to 0: one pixel at ratio 3 is a third of
    // a unit. At least 1 by 1 keeps the size usable.
    const QSize size = picture->deviceIndependentSize().toSize().expandedTo({1, 1});
    const bool isLarger = size.width() > area.width() || size.height() > area.height();
    // Both sides must be smaller. In an area of 100 by 100 a picture of 60 by 40 may be enlarged,
    // while one of 100 by 40 already fills the width and is centred.
    const bool isSmaller = size.width() < area.width() && size.height() < area.height();
    const bool isScaled = isLarger || (stretchSmallThumb_ && isSmaller);
    return UcpStretchRect(area, size, isScaled ? UcpStretchType::stFit : UcpStretchType::stCenter);
}

void UcpStandardListItemView::DrawThumb(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) {
    const QRect rect = ComputeThumbRect(item, descriptor->GetDrawRect());
    const QImage* picture = pictureOf(item);
    if (!picture || rect.isEmpty()) return;
    const controls::DevicePixels device(descriptor->painter());
    // In device pixels, so that it can be compared with the picture's own size in pixels.
    const QRect target = device.map(rect);
    // At a fractional ratio the edges may be rounded apart from the picture's own.
    const QSize difference = target.size() - picture->size();
    // One pixel of difference is tolerated: a picture 101 wide for a target of 100 is drawn as it
    // is, which avoids a blurring rescale.
    const bool fits = std::abs(difference.width()) <= 1 && std::abs(difference.height()) <= 1;
    const QImage drawn = fits ? *picture : scaled(*picture, target.size(), descriptor->painter());
    const qreal opacity = descriptor->painter().opacity();
    // Half of the opacity already set, not of full opacity. The old value is put back below, since
    // the painter goes on to draw other parts.
    if (state & isDisabled) descriptor->painter().setOpacity(opacity / 2);
    // Takes the size of `drawn`, not of the target, so that drawImage doesn't scale once more.
    descriptor->painter().drawImage(QRect(target.topLeft(), drawn.size()), drawn);
    descriptor->painter().setOpacity(opacity);
}

QImage UcpStandardListItemView::scaled(const QImage& picture, QSize pixels, const QPainter& painter) {
    // cacheKey changes when a picture's contents do, so an altered picture never finds its old
    // copy. Width and height share one number, the width in the upper 32 bits.
    const QPair key(picture.cacheKey(), quint64(pixels.width()) << 32 | quint64(pixels.height()));
    if (const QImage* known = scaledPictures_.object(key)) return *known;
    // The target has its final proportions already, and the result must have exactly this size to
    // match the key and the cost.
    QImage image = picture.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    // Room for what a view shows, the cut lines at its top and bottom included.
    const QPaintDevice& view = *painter.device();
    // The limit is set before the insertion, because QCache deletes at once an object that costs
    // more than the limit. For that reason `image` is returned and not the cached object. A device
    // of 800 by 600 and thumbnails of 100 by 100 give 1120000 pixels, room for 112 of them.
    scaledPictures_.setMaxCost(2 * view.width() * (view.height() + pixels.height()));
    scaledPictures_.insert(key, new QImage(image), pixels.width() * pixels.height());
    return image;
}

void UcpStandardListItemView::DrawTextA(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags) {
    // The state isn't needed, as finishBackground has already put it into the pen.
    if (const auto* standard = dynamic_cast<UcpStandardListItem*>(item))
        drawCaption(descriptor->painter(), descriptor->GetDrawRect(), standard->Caption(), captionAlignment_);
}

void UcpStandardListItemView::DrawColumns(UcpItem* item, UcpDrawDescriptor* descriptor, UcpItemStateFlags state) {
    UcpStackView* table = tableOf(Container());
    // Without a table or with another type of item nothing is drawn, not even a background.
    if (!table || !dynamic_cast<UcpStandardListItem*>(item)) return;
    const UcpColumns& columns = *table->GetColumns();
    struct Cell {
        int column;
        QRect area;
    };
    // The areas are collected first, since finishBackground has to know about all columns before
    // any content is drawn. Up to 16 cells need no heap memory.
    QVarLengthArray<Cell, 16> cells;
    bool isDrawn = false;
    painter_.BeginLayout(BuildBackgroundRectNamePrefix(item, descriptor, state), *descriptor);
    painter_.BeginRowAbs(0);
    for (int i = columns.FindFirstVisibleColumnIndex(); i >= 0; i = columns.FindNextVisibleColumnIndex(i)) {
        // A failed split ends the row: the columns after it get no cell and no content.
        if (!painter_.SplitAbs(columns.GetItem(i)->Width())) break;
        cells.append({i, clientArea()});
        isDrawn |= painter_.LastDrawn();
    }
    painter_.EndRow();
    painter_.EndLayout();
    finishBackground(descriptor, state, isDrawn);

    for (const Cell& cell : cells) {
        if (cell.area.isEmpty()) continue;
        descriptor->PushState();
        // This is the column's index, not its place among the visible ones. If column 0 is hidden,
        // the row shows neither thumbnail nor caption.
        if (cell.column == 0) {
            // In a cell 200 wide with thumbSize_ 30, the caption begins 33 pixels from the left.
            // The thumbnail's room is kept without a picture too, so captions stay aligned. In a
            // cell of 20 the thumbnail takes all, and drawCaption ignores the empty rest.
            const int thumb = thumbPart(cell.area.width());
            descriptor->GetDrawRect().setRect(cell.area.x(), cell.area.y(), thumb, cell.area.height());
            DrawThumb(item, descriptor, state);
            descriptor->GetDrawRect() = cell.area.adjusted(thumb + 3, 0, 0, 0);
            DrawTextA(item, descriptor, state);
        } else {
            descriptor->GetDrawRect() = cell.area;
            DrawColumn(item, descriptor, cell.column, state);
        }
        descriptor->PopState();
    }
}

void UcpStandardListItemView::DrawColumn(UcpItem* item, UcpDrawDescriptor* descriptor, int column, UcpItemStateFlags) {
    UcpStackView* table = tableOf(Container());
    const auto* standard = dynamic_cast<UcpStandardListItem*>(item);
    const UcpColumn* shown = table ? table->GetColumns()->GetItem(column) : nullptr;
    // Column 0 belongs to the caption, so column 1 shows SubItems()[0] and a column equal to the
    // size shows the last one. Rows with fewer texts than columns leave the cells blank.
    if (!shown || !standard || column < 1 || column > standard->SubItems().size()) return;
    drawCaption(descriptor->painter(), descriptor->GetDrawRect(), standard->SubItems()[column - 1], shown->Alignment(),
                shown->Margin());
}

}  // namespace folioport::itemview
