#pragma once

#include "app/itemview/groups/UcpGroupHeaderView.h"

namespace folioport::itemview {

class UcpScButton;

/// A caption over a thin line, and a button that expands and collapses the group.
class UcpStandardGroupHeaderView : public UcpGroupHeaderView {
public:
    explicit UcpStandardGroupHeaderView(QObject* parent = nullptr);

    bool ExpandButtonAtLeft() const { return expandButtonAtLeft_; }
    virtual void SetExpandButtonAtLeft(bool atLeft);
    /// One button serves all headers. Null when it has been taken out of the layouts.
    UcpScButton* GetExpandButton();

    void DrawGroupHeader(UcpGroup* group, UcpDrawDescriptor* descriptor) override;
    int SubControlsGetActiveLayoutAt(const QPoint& point, QRect& area) override;
    void SubControlsOnEvent(const UcpScEventDescription* event) override;

private:
    bool expandButtonAtLeft_ = false;
};

}  // namespace folioport::itemview
