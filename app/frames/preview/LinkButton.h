#pragma once

#include <QAbstractButton>

namespace folioport::window {

/// A button that looks like a link.
class LinkButton : public QAbstractButton {
public:
    explicit LinkButton(QWidget* parent = nullptr);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;
};

}  // namespace folioport::window
