/*
 * Shows a window and sends mouse events to its native handle. The constructor does the showing,
 * because windowHandle() is null until the window has been created, and waits until it is exposed.
 * The window is kept by reference and must outlive the object.
 */
#pragma once

#include <QTest>
#include <QWidget>
#include <QWindow>

namespace folioport::mediacontrols {

/// Works a window as a user does: the window finds out which widget is meant. Points count from its left top corner.
class Mouse {
public:
    explicit Mouse(QWidget& window) : window_(window) {
        window.show();
        EXPECT_TRUE(QTest::qWaitForWindowExposed(&window));
    }

    void press(QPoint point, Qt::KeyboardModifiers modifiers = {}, Qt::MouseButton button = Qt::LeftButton) {
        QTest::mousePress(window_.windowHandle(), button, modifiers, point);
    }
    void move(QPoint point, Qt::KeyboardModifiers modifiers = {}) {
        QTest::mouseEvent(QTest::MouseMove, window_.windowHandle(), Qt::NoButton, modifiers, point);
    }
    void release(QPoint point, Qt::KeyboardModifiers modifiers = {}, Qt::MouseButton button = Qt::LeftButton) {
        QTest::mouseRelease(window_.windowHandle(), button, modifiers, point);
    }
    void click(QPoint point, Qt::KeyboardModifiers modifiers = {}, Qt::MouseButton button = Qt::LeftButton) {
        press(point, modifiers, button);
        release(point, modifiers, button);
    }
    void doubleClick(QPoint point) { QTest::mouseDClick(window_.windowHandle(), Qt::LeftButton, {}, point); }
    // The way needs at least one point. With {a, b} the button goes down at a, the pointer moves
    // to a and then b, and the button comes up at b.
    void drag(std::initializer_list<QPoint> way, Qt::KeyboardModifiers modifiers = {}) {
        press(*way.begin(), modifiers);
        for (QPoint point : way) move(point, modifiers);
        release(*(way.end() - 1), modifiers);
    }

private:
    QWidget& window_;
};

}  // namespace folioport::mediacontrols
