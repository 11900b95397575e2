#pragma once

#include <QRect>

namespace folioport::controls {

/// What a skin knows of one kind of control. Points and client rectangle are relative to the skin rectangle: what lies
/// outside them keeps its size when the rectangle is stretched.
struct SkinEntry {
    virtual ~SkinEntry() = default;

    int PictureIndex = -1;
    QRect SkinRect;
    QPoint LTPoint, RTPoint, LBPoint, RBPoint;
    QRect ClRect;
};

}  // namespace folioport::controls
