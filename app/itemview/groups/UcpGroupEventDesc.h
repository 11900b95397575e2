#pragma once

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

/// An item of a group has come, gone or moved. An index of -1 says that it wasn't there before, or isn't any more.
class UcpGroupEventDesc : public UcpEventDescription {
public:
    UcpGroupEventDesc(int groupIndex, int oldIndex, int newIndex)
        : GroupIndex(groupIndex), OldIndex(oldIndex), NewIndex(newIndex) {}

    int GroupIndex, OldIndex, NewIndex;
};

}  // namespace folioport::itemview
