/*
 * Carries one mouse event of a sub-control to its owner: the kind of event, button, modifiers and
 * position.
 */
#pragma once

#include <Qt>

#include "app/itemview/subcontrols/UcpScEventDescription.h"

namespace folioport::itemview {

class UcpScMouseEventDescription : public UcpScEventDescription {
public:
    enum Kind { ekMouseDown, ekMouseUp, ekMouseMove, ekClick, ekDblClick, ekMouseEnter, ekMouseLeave };

    explicit UcpScMouseEventDescription(UcpSubControl* subControl, Kind kind, Qt::MouseButton button = Qt::LeftButton,
                                        Qt::KeyboardModifiers modifiers = {}, int x = -1, int y = -1)
        : UcpScEventDescription(subControl), EventKind(kind), Button(button), Modifiers(modifiers), X(x), Y(y) {}

    Kind EventKind;
    Qt::MouseButton Button;
    Qt::KeyboardModifiers Modifiers;
    // Both stay at -1 when the sender gives no position, as UcpScButton does for ekMouseLeave.
    int X, Y;
};

}  // namespace folioport::itemview
