/*
 * Holds the state of a group and reports its changes to the list it stands in; without a list
 * nothing is reported.
 */
#include "app/itemview/groups/UcpGroup.h"

#include "app/itemview/groups/UcpGroupStateEventDesc.h"
#include "app/itemview/groups/UcpGroups.h"

namespace folioport::itemview {

UcpGroup::~UcpGroup() {
    // Guards expire first, so that whoever the list tells finds the group gone already.
    expire();
    if (groups_) groups_->OnGroupDestroyed(this);
}

int UcpGroup::GetIndex() const { return groups_ ? groups_->IndexOf(this) : -1; }

void UcpGroup::SetExpanded(bool expanded) {
    if (expanded == expanded_) return;
    // Stored before the report, so that listeners read the new state.
    expanded_ = expanded;
    const UcpGroupStateEventDesc change(GetIndex(), UcpStateChangeKind::ExpandedChanged);
    GroupChanged(&change);
}

void UcpGroup::SetVisible(bool visible) {
    if (visible == visible_) return;
    visible_ = visible;
    const UcpGroupStateEventDesc change(GetIndex(), UcpStateChangeKind::VisibleChanged);
    GroupChanged(&change);
}

void UcpGroup::GroupChanged(const UcpEventDescription* description) {
    if (groups_) groups_->GroupChanged(description);
}

}  // namespace folioport::itemview
