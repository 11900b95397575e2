#pragma once

#include <QPointer>

#include "app/itemview/container/UcpContainer.h"

namespace folioport::itemview {

/// A drag that began in a container.
class UcpDragControlObject {
public:
    explicit UcpDragControlObject(UcpContainer* control) : control_(control) {}

    UcpContainer* Control() const { return control_; }
    /// Whether the target under the pointer took the drag at the last move.
    bool Accepted() const { return accepted_; }
    /// Notes the answer of the target, and gives the cursor for it.
    Qt::CursorShape GetDragCursor(bool accepted, int x, int y);

private:
    QPointer<UcpContainer> control_;
    bool accepted_ = false;
};

}  // namespace folioport::itemview
