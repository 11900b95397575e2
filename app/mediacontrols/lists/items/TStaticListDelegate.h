/*
 * Declares the delegate that measures and paints the rows of a TStaticListView. It keeps no style
 * or picture of its own but asks the view at each call, so it has nothing to update when those
 * change.
 */
#pragma once

#include <QAbstractItemDelegate>

namespace folioport::mediacontrols {

class TStaticListItem;
class TStaticListView;

/// Draws the items of a list in its present style.
class TStaticListDelegate : public QAbstractItemDelegate {
public:
    explicit TStaticListDelegate(TStaticListView& view);

    void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    /// The same for all items.
    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;

private:
    QSize imageSize() const;
    QColor selectionColor(const QPalette& palette) const;
    QColor frameColor(const QPalette& palette) const;
    void drawInIconStyle(QPainter& painter, const QStyleOptionViewItem& option, TStaticListItem& item) const;
    void drawInListStyle(QPainter& painter, const QStyleOptionViewItem& option, TStaticListItem& item) const;

    // Also the QObject parent, which deletes the delegate with itself.
    TStaticListView& view_;
};

}  // namespace folioport::mediacontrols
