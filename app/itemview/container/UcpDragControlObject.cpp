/*
 * Remembers whether the target accepted and picks the cursor, which is the forbidden one once the
 * source container is gone.
 */
#include "app/itemview/container/UcpDragControlObject.h"

namespace folioport::itemview {

Qt::CursorShape UcpDragControlObject::GetDragCursor(bool accepted, int, int) {
    accepted_ = accepted;
    return accepted && control_ ? control_->DragCursor() : Qt::ForbiddenCursor;
}

}  // namespace folioport::itemview
