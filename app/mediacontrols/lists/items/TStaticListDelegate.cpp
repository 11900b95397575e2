/*
 * Measures and paints the rows of a list. paint gets the item from the view, which may create it
 * just then, and offers it to the OnCustomDrawItem handler before drawing by style: a picture with
 * a centred caption below, or a picture with the caption to its right. sizeHint and both drawing
 * methods take the picture's size from imageSize, so cells and contents fit each other.
 */
#include "app/mediacontrols/lists/items/TStaticListDelegate.h"

#include <QPainter>
#include <QStyleOptionFocusRect>
#include <algorithm>

#include "app/mediacontrols/lists/items/TStaticListView.h"
#include "app/mediacontrols/timeline/items/callHandler.h"
#include "app/util/drawing.h"
#include "app/util/strings.h"

namespace folioport::mediacontrols {
namespace {

constexpr int margin = 6;   // around a picture with its caption
constexpr int padding = 4;  // beside a caption

/// Without line feeds of its own.
QString captionOf(const TStaticListItem& item) { return QString(item.Caption()).replace('\n', ' '); }

void drawFocus(QPainter& painter, const QStyleOptionViewItem& option, const QRect& rect, const QWidget& view) {
    // Called after the label is filled and its text drawn, so the frame lies on top. An empty
    // label gets none.
    if (!(option.state & QStyle::State_HasFocus) || rect.isEmpty()) return;
    QStyleOptionFocusRect focus;
    focus.initFrom(&view);
    focus.rect = rect;
    view.style()->drawPrimitive(QStyle::PE_FrameFocusRect, &focus, &painter, &view);
}

}  // namespace

TStaticListDelegate::TStaticListDelegate(TStaticListView& view) : QAbstractItemDelegate(&view), view_(view) {}

QSize TStaticListDelegate::imageSize() const {
    // The first picture stands for all of them. Its logical size counts, so 64 pixels at a ratio
    // of 2 take 32; without a picture a fixed size by style keeps the cells from collapsing.
    const QImage image = view_.Images() ? view_.Images()->GetImage(0) : QImage();
    if (!image.isNull()) return image.deviceIndependentSize().toSize();
    return view_.ViewStyle() == vsIcon ? QSize(32, 32) : QSize(16, 16);
}

QSize TStaticListDelegate::sizeHint(const QStyleOptionViewItem& option, const QModelIndex&) const {
    const QSize image = imageSize();
    const QFontMetrics& metrics = option.fontMetrics;
    if (view_.ViewStyle() == vsIcon) {
        const int label = view_.ShowCaption() ? 2 * metrics.lineSpacing() + margin : 0;
        return {std::max(image.width(), 8 * metrics.averageCharWidth()) + 2 * margin,
                image.height() + label + 2 * margin};
    }
    const int label = view_.ShowCaption() ? 24 * metrics.averageCharWidth() : 0;
    // A 16 by 16 picture with the same font gives 16 + 168 + 12 = 196 in width and 16 + 6 = 22 in
    // height.
    return {image.width() + label + 2 * margin, std::max(image.height(), metrics.height()) + margin};
}

void TStaticListDelegate::paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const {
    // Stands before the item is fetched, because the handler below may delete items while paint
    // still holds a bare pointer to one. The model passes removed items to KeepDeleted::release.
    const KeepDeleted keepDeleted;
    TStaticListItem* item = view_.GetItem(index.row());
    if (!item) return;
    bool drawsDefault = true;
    callHandler(view_.OnCustomDrawItem, &view_, item, *painter, option.rect, drawsDefault);
    // After the handler the row may hold another item or be gone; the pointer no longer belongs to
    // it then, and drawing stops.
    if (!drawsDefault || view_.GetItem(index.row()) != item) return;

    painter->fillRect(option.rect, option.palette.base());
    QStyleOptionViewItem own = option;
    // Only this copy of the option loses the selected state; the selection itself stays.
    if (view_.HideSelection() && !view_.hasFocus()) own.state &= ~QStyle::State_Selected;
    switch (view_.ViewStyle()) {
        case vsIcon: return drawInIconStyle(*painter, own, *item);
        case vsSmallIcon: return;
        default: return drawInListStyle(*painter, own, *item);
    }
}

QColor TStaticListDelegate::selectionColor(const QPalette& palette) const {
    return palette.color(view_.hasFocus() ? QPalette::Highlight : QPalette::Dark);
}

// Thin lines need more of the colour than what lies under a text.
QColor TStaticListDelegate::frameColor(const QPalette& palette) const {
    return view_.SkinData() && view_.hasFocus() ? palette.color(QPalette::Link) : selectionColor(palette);
}

void TStaticListDelegate::drawInIconStyle(QPainter& painter, const QStyleOptionViewItem& option,
                                          TStaticListItem& item) const {
    const QRect& bounds = option.rect;
    const QSize image = imageSize();
    // Centred across the cell and one margin below its top: in a cell 68 wide, a picture of 32
    // starts 18 from the left.
    const QRect icon({bounds.x() + (bounds.width() - image.width()) / 2, bounds.y() + margin}, image);
    const bool isSelected = option.state & QStyle::State_Selected;
    if (isSelected) {
        // Two pixels larger on each side than the picture. The base colour then covers the middle,
        // so just a frame remains.
        painter.fillRect(icon.adjusted(-2, -2, 2, 2), frameColor(option.palette));
    } else if (view_.IconBorder()) {
        util::Draw3DFrame(painter, option.palette.color(QPalette::Highlight), true, icon.x() - 1, icon.y() - 1,
                          icon.x() + icon.width() + 1, icon.y() + icon.height() + 1);
    }
    // Must follow the frame and precede the picture, whose transparent parts would otherwise show
    // the selection colour.
    painter.fillRect(icon, option.palette.base());
    item.DrawIcon(painter, icon);
    if (!view_.ShowCaption()) return;

    const QFontMetrics& metrics = option.fontMetrics;
    QStringList lines;
    // sizeHint leaves room for two lines below the picture, so the caption is held to two.
    DorvUTILS::ClipString(lines, captionOf(item), metrics, bounds.width() - 2 * padding, 2);
    int width = 0;
    // The label is as wide as its longest line with padding on both sides, but no wider than the
    // cell, so the selection hugs the text.
    for (const QString& line : lines) width = std::max(width, metrics.horizontalAdvance(line) + 2 * padding);
    width = std::min(width, bounds.width());
    const QRect label(bounds.x() + (bounds.width() - width) / 2, icon.y() + icon.height() + margin, width,
                      static_cast<int>(lines.size()) * metrics.lineSpacing());
    if (isSelected) painter.fillRect(label, selectionColor(option.palette));
    painter.setPen(option.palette.color(isSelected ? QPalette::HighlightedText : QPalette::Text));
    painter.drawText(label, Qt::AlignCenter, lines.join('\n'));
    drawFocus(painter, option, label, view_);
}

void TStaticListDelegate::drawInListStyle(QPainter& painter, const QStyleOptionViewItem& option,
                                          TStaticListItem& item) const {
    const QRect& bounds = option.rect;
    const QSize image = imageSize();
    const QRect icon({bounds.x() + padding, bounds.y() + (bounds.height() - image.height()) / 2}, image);
    // In the cell of 196 from sizeHint, the picture starts at 4 and the label at 4 + 16 + 2 = 22.
    // That leaves a room of 174, of which the text gets 166.
    const int left = icon.x() + icon.width() + 2, room = bounds.x() + bounds.width() - left;
    // A cell too narrow for the picture stays empty; one with room for the picture alone loses
    // just its caption.
    if (room < 0) return;
    item.DrawIcon(painter, icon);
    const int textRoom = room - 2 * padding;
    if (!view_.ShowCaption() || textRoom <= 0) return;

    const QFontMetrics& metrics = option.fontMetrics;
    const QString text = DorvUTILS::ClipString(captionOf(item), metrics, textRoom);
    // Only a report with row selection fills the label to the end of the row. Otherwise the label
    // ends with its text.
    const bool fillsRow = view_.ViewStyle() == vsReport && view_.RowSelect();
    const int width = fillsRow ? room : std::min(metrics.horizontalAdvance(text) + 2 * padding, room);
    const QRect label(left, bounds.y(), width, bounds.height());
    const bool isSelected = option.state & QStyle::State_Selected;
    if (isSelected) painter.fillRect(label, selectionColor(option.palette));
    painter.setPen(option.palette.color(isSelected ? QPalette::HighlightedText : QPalette::Text));
    // The text has been cut to textRoom already, so the painter needn't clip it at the label.
    painter.drawText(label.adjusted(padding, 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter | Qt::TextDontClip, text);
    drawFocus(painter, option, label, view_);
}

}  // namespace folioport::mediacontrols
