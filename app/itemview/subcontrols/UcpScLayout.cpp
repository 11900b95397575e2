/*
 * Finds the control under a point, and passes drawing and skin changes on to its controls in list
 * order.
 */
#include "app/itemview/subcontrols/UcpScLayout.h"

#include "app/itemview/container/rectangles.h"

namespace folioport::itemview {

std::shared_ptr<UcpSubControl> UcpScLayout::controlAt(const QPoint& point, const QRect& area) const {
    if (area.isEmpty() || !UcpPointInRect(area, point)) return nullptr;
    // Where controls overlap, the earlier one gets the mouse, while the later one is painted over
    // it.
    for (const auto& control : elements())
        if (UcpPointInRect(control->GetControlRect(area), point)) return control;
    return nullptr;
}

void UcpScLayout::Draw(UcpDrawDescriptor* descriptor) {
    for (const auto& control : elements()) control->Draw(descriptor);
}

void UcpScLayout::UpdateSkinData() {
    for (const auto& control : elements()) control->UpdateSkinData();
}

}  // namespace folioport::itemview
