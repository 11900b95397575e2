/*
 * Puts a view into a shown window, points at its items and reads the pixels that it paints. Points
 * are in the window's coordinates, so pictureOf maps them from the viewport.
 */
#pragma once

#include <QApplication>
#include <QColor>
#include <QImage>
#include <QVBoxLayout>
#include <QWidget>

#include <gtest/gtest.h>

#include "app/mediacontrols/lists/items/TStaticListView.h"
#include "tests/app/mediacontrols/Mouse.h"

namespace folioport::mediacontrols {

inline QImage filled(const QColor& color, QSize size = {40, 30}) {
    QImage image(size, QImage::Format_RGB32);
    image.fill(color);
    return image;
}

/// A list in a window with room beside it, where the pointer can leave it.
template <class View>
class ListWindow {
public:
    template <class... Arguments>
    explicit ListWindow(Arguments&&... arguments) : view(new View(&window_, std::forward<Arguments>(arguments)...)) {
        window_.resize(400, 300);
        view->setGeometry(0, 0, 400, 250);
        mouse.emplace(window_);
        QApplication::setActiveWindow(&window_);
        view->setFocus();
    }

    /// The middle of an item's picture, in the icon style.
    QPoint pictureOf(int index) const {
        const QRect cell = view->visualRect(view->model()->index(index, 0));
        return view->viewport()->mapTo(&window_, QPoint(cell.x() + cell.width() / 2, cell.y() + 20));
    }
    void hover(int index) { mouse->move(pictureOf(index)); }
    // The view ends at y = 250, so this point lies in the free strip below it.
    void leave() { mouse->move({200, 290}); }

    QImage picture() { return window_.grab().toImage(); }
    QColor at(QPoint point) { return picture().pixelColor(point); }

private:
    // Declared before the view, which takes it as its parent while being constructed.
    QWidget window_;

public:
    View* const view;
    // Filled late, because Mouse shows the window as soon as it is constructed, and the sizes must
    // be set by then.
    std::optional<Mouse> mouse;
};

}  // namespace folioport::mediacontrols
