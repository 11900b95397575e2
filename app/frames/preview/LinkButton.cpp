/*
 * Draws a button as centred text in the link colour, underlined under the mouse and framed when it
 * has the focus.
 */
#include "app/frames/preview/LinkButton.h"

#include <QPainter>
#include <QStyleOptionFocusRect>

namespace folioport::window {

LinkButton::LinkButton(QWidget* parent) : QAbstractButton(parent) {
    setFocusPolicy(Qt::StrongFocus);
    setCursor(Qt::PointingHandCursor);
    // Makes Qt repaint when the mouse enters or leaves, which the underline depends on.
    setAttribute(Qt::WA_Hover);
}

// Leaves 4 pixels on each side of the text.
QSize LinkButton::sizeHint() const { return fontMetrics().size(0, text()) + QSize(8, 8); }

void LinkButton::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    QFont font = this->font();
    font.setUnderline(underMouse());
    painter.setFont(font);
    painter.setPen(palette().color(isEnabled() ? QPalette::Link : QPalette::PlaceholderText));
    painter.drawText(rect(), Qt::AlignCenter, text());
    if (!hasFocus()) return;
    QStyleOptionFocusRect option;
    option.initFrom(this);
    style()->drawPrimitive(QStyle::PE_FrameFocusRect, &option, &painter, this);
}

}  // namespace folioport::window
