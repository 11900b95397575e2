/*
 * Draws a flat button with its text on the left and an arrow on the right, and opens the menu at a
 * click. Sizes and painting share the same padding and arrow width, so they must change together.
 */
#include "app/frames/preview/MenuButton.h"

#include <QMenu>
#include <QPainter>
#include <QStyleOptionToolButton>
#include <algorithm>

#include "app/controls/drawChevron.h"

namespace folioport::window {

namespace {

constexpr int padding = 8, arrowWidth = 20;

}  // namespace

MenuButton::MenuButton(QMenu* menu) : menu_(menu) {
    setAutoRaise(true);
    // Lifts the menu by its own height, so that its lower edge meets the button's top. The height
    // is asked for at each click, as the texts may have changed.
    connect(this, &QAbstractButton::clicked, this,
            [this] { menu_->popup(mapToGlobal(QPoint(0, -menu_->sizeHint().height()))); });
}

int MenuButton::widthFor(const QString& text) const {
    return fontMetrics().horizontalAdvance(text) + 2 * padding + arrowWidth;
}

QSize MenuButton::sizeHint() const { return {widthFor(text()), fontMetrics().height() + padding}; }

// Measures the texts as they are now, so it has to be called again after they change.
int MenuButton::widestSize() const {
    int width = 0;
    for (const QAction* action : menu_->actions()) width = std::max(width, widthFor(action->text()));
    return width;
}

void MenuButton::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    QStyleOptionToolButton option;
    initStyleOption(&option);
    style()->drawPrimitive(QStyle::PE_PanelButtonTool, &option, &painter, this);
    if (hasFocus()) style()->drawPrimitive(QStyle::PE_FrameFocusRect, &option, &painter, this);
    const QColor color = option.palette.color(QPalette::ButtonText);
    painter.setPen(color);
    // At a width of 100 the text has the room from 8 to 80, and the arrow is placed at 88.
    painter.drawText(rect().adjusted(padding, 0, -arrowWidth, 0), Qt::AlignLeft | Qt::AlignVCenter, text());
    controls::drawChevron(painter, QPointF(width() - padding - 4, height() / 2.0), Qt::DownArrow, color);
}

}  // namespace folioport::window
