#pragma once

#include <QToolButton>

namespace folioport::window {

/// A flat button with a text and an arrow, which opens `menu` above itself.
class MenuButton : public QToolButton {
public:
    explicit MenuButton(QMenu* menu);
    QSize sizeHint() const override;
    /// As wide as any text of the menu needs it, so that nothing beside it moves.
    int widestSize() const;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    int widthFor(const QString& text) const;

    QMenu* menu_;
};

}  // namespace folioport::window
