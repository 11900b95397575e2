#pragma once

#include <QIcon>
#include <QPainter>
#include <QWidget>

namespace folioport::icons {

/// Shows an icon, as sharp as its screen and in the colours of the present skin.
class IconView : public QWidget {
public:
    explicit IconView(int size, const QIcon& icon = {}) : icon_(icon) { setFixedSize(size, size); }

    void setIcon(const QIcon& icon) {
        icon_ = icon;
        update();
    }

protected:
    void paintEvent(QPaintEvent*) override {
        QPainter painter(this);
        icon_.paint(&painter, rect());
    }

private:
    QIcon icon_;
};

}  // namespace folioport::icons
