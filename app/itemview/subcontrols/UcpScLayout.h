#pragma once

#include "app/itemview/subcontrols/OwningList.h"
#include "app/itemview/subcontrols/UcpSubControl.h"

namespace folioport::itemview {

/// The sub-controls of one kind of area.
class UcpScLayout : public OwningList<UcpScLayout, UcpSubControl> {
public:
    UcpSubControl* GetSubControl(int index) const { return at(index); }
    /// The first control at a point. Its edges belong to it.
    std::shared_ptr<UcpSubControl> controlAt(const QPoint& point, const QRect& area) const;
    /// Each control draws itself at its place in the descriptor's rectangle.
    void Draw(UcpDrawDescriptor* descriptor);

    UcpScLayouts* Owner() const { return owner_; }
    void SetOwner(UcpScLayouts* owner) { owner_ = owner; }
    void UpdateSkinData();

private:
    UcpScLayouts* owner_ = nullptr;
};

}  // namespace folioport::itemview
