/*
 * Plays mouse, wheel and key input to a UcpContainer by sending Qt events straight to the widget,
 * so their effects are there when a call returns. Whole gestures are built from press, move and
 * release, which share the record of held buttons that goes into each mouse and wheel event. A
 * handler may destroy the container in the middle of a gesture; the mouse and key events that
 * remain are then dropped.
 */
#pragma once

#include <QApplication>
#include <QImage>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QWheelEvent>

#include "app/itemview/container/UcpContainer.h"

namespace folioport::itemview {

/// A container on the (offscreen) screen that is worked as a user does.
class ViewWindow {
public:
    explicit ViewWindow(QSize size) : container(std::make_unique<UcpContainer>()) {
        container->resize(size);
        container->show();
        QApplication::setActiveWindow(container.get());
        container->setFocus();
        QApplication::processEvents();  // the window becomes active
    }

    void press(QPoint point, Qt::KeyboardModifiers modifiers = {}, Qt::MouseButton button = Qt::LeftButton) {
        // In Qt the buttons of a press event include the new button and those of a release no
        // longer do, so the record changes before the event is sent.
        buttons_ |= button;
        send(QEvent::MouseButtonPress, point, button, modifiers);
    }
    void move(QPoint point, Qt::KeyboardModifiers modifiers = {}) {
        send(QEvent::MouseMove, point, Qt::NoButton, modifiers);
    }
    void release(QPoint point, Qt::KeyboardModifiers modifiers = {}, Qt::MouseButton button = Qt::LeftButton) {
        buttons_ &= ~Qt::MouseButtons(button);
        send(QEvent::MouseButtonRelease, point, button, modifiers);
    }
    void click(QPoint point, Qt::KeyboardModifiers modifiers = {}, Qt::MouseButton button = Qt::LeftButton) {
        press(point, modifiers, button);
        release(point, modifiers, button);
    }
    void doubleClick(QPoint point, Qt::MouseButton button = Qt::LeftButton) {
        click(point, {}, button);
        // Qt reports a double click as press, release, double click, release. The second press
        // arrives as MouseButtonDblClick, so press() would send the wrong type here.
        buttons_ |= button;
        send(QEvent::MouseButtonDblClick, point, button, {});
        release(point, {}, button);
    }
    /// Draws a rubber band, or drags what is at its start.
    void drag(QPoint from, QPoint to, Qt::KeyboardModifiers modifiers = {}) {
        press(from, modifiers);
        move(to, modifiers);
        release(to, modifiers);
    }
    /// Somebody else gets the release of what is pressed.
    void forgetButtons() { buttons_ = {}; }
    void key(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
        for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            // The key press may have destroyed the container, so this is asked before each of the
            // two events.
            if (!container) return;
            QKeyEvent event(type, key, modifiers);
            QApplication::sendEvent(container.get(), &event);
        }
    }
    /// 120 is one notch up.
    void wheel(int delta) {
        const QPointF point = container->rect().center();
        QWheelEvent event(point, container->mapToGlobal(point), {}, {0, delta}, buttons_, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(container.get(), &event);
    }

    // One fixed format lets pictures be compared with each other, whatever format grab() gives.
    QImage picture() { return container->grab().toImage().convertToFormat(QImage::Format_RGB32); }
    QColor pixel(int x, int y) { return picture().pixelColor(x, y); }

    std::unique_ptr<UcpContainer> container;

private:
    void send(QEvent::Type type, QPoint point, Qt::MouseButton button, Qt::KeyboardModifiers modifiers) {
        if (!container) return;
        QMouseEvent event(type, point, container->mapToGlobal(point), button, buttons_, modifiers);
        QApplication::sendEvent(container.get(), &event);
    }

    Qt::MouseButtons buttons_;
};

}  // namespace folioport::itemview
