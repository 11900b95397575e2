#pragma once

#include "app/itemview/model/Guarded.h"

namespace folioport::itemview {

class UcpEventDescription;
class UcpGroup;
class UcpGroupedCollection;

/// The groups of a collection, in their order.
class UcpGroups : public Guarded {
public:
    explicit UcpGroups(UcpGroupedCollection* collection) : collection_(collection) {}
    virtual ~UcpGroups() = default;

    UcpGroupedCollection* Collection() const { return collection_; }

    virtual int IndexOf(const UcpGroup* group) const = 0;
    /// Null outside the list.
    virtual UcpGroup* GetItem(int index) const = 0;
    virtual int GetCount() const = 0;

    /// One group has changed.
    virtual void GroupChanged(const UcpEventDescription* description);
    /// The list has changed.
    virtual void GroupsChanged(const UcpEventDescription* description);
    /// The group dies while it's in the list.
    virtual void OnGroupDestroyed(UcpGroup* /*group*/) {}

private:
    UcpGroupedCollection* collection_;
};

}  // namespace folioport::itemview
