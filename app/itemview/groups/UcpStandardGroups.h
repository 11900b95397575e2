#pragma once

#include <vector>

#include "app/itemview/groups/UcpGroups.h"

namespace folioport::itemview {

/// A list of groups, which belong to whoever made them.
class UcpStandardGroups : public UcpGroups {
public:
    explicit UcpStandardGroups(UcpGroupedCollection* collection) : UcpGroups(collection) {}
    ~UcpStandardGroups() override;

    int IndexOf(const UcpGroup* group) const override;
    UcpGroup* GetItem(int index) const override;
    int GetCount() const override { return static_cast<int>(groups_.size()); }

    // What can't be done isn't: a wrong index, or a group that already is in a list.

    /// The index of the group, or -1.
    int Add(UcpGroup* group);
    void Insert(int index, UcpGroup* group);
    void Delete(int index);
    void Move(int from, int to);
    void Clear();

    void OnGroupDestroyed(UcpGroup* group) override;

private:
    std::vector<UcpGroup*> groups_;
};

}  // namespace folioport::itemview
