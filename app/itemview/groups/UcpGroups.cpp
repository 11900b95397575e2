/*
 * Passes a change of one group or of the whole list on to the collection; without a collection
 * nobody is told.
 */
#include "app/itemview/groups/UcpGroups.h"

#include "app/itemview/groups/UcpGroupedCollection.h"

namespace folioport::itemview {

void UcpGroups::GroupChanged(const UcpEventDescription* description) {
    if (collection_) collection_->OnGroupChanged(description);
}

void UcpGroups::GroupsChanged(const UcpEventDescription* description) {
    if (collection_) collection_->OnGroupsChanged(description);
}

}  // namespace folioport::itemview
