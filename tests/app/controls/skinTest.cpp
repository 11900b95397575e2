#include <QApplication>
#include <QImage>
#include <QWidget>

#include <gtest/gtest.h>

#include "app/controls/SkinColors.h"

namespace folioport::controls {

TEST(Skin, Colours) {
    QWidget widget;
    widget.resize(20, 20);
    widget.setPalette(SkinColors::dark().ground);
    EXPECT_EQ(widget.grab().toImage().pixelColor(5, 5), SkinColors::dark().ground);
}

}  // namespace folioport::controls
