/*
 * Pairs each painter save with a stored rectangle, so that both come back together.
 */
#include "app/itemview/container/UcpDrawDescriptor.h"

namespace folioport::itemview {

// Undoes pushes left open, so the painter must still exist here.
UcpDrawDescriptor::~UcpDrawDescriptor() {
    while (!states_.empty()) PopState();
}

void UcpDrawDescriptor::PushState() {
    painter_.save();
    states_.push_back(rect_);
}

void UcpDrawDescriptor::PopState() {
    if (states_.empty()) return;
    painter_.restore();
    rect_ = states_.back();
    states_.pop_back();
}

}  // namespace folioport::itemview
