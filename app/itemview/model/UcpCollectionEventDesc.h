#pragma once

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

/// An item has come, gone or moved. An index of -1 says that it wasn't there before, or isn't any more.
class UcpCollectionEventDesc : public UcpEventDescription {
public:
    UcpCollectionEventDesc(int oldIndex, int newIndex) : OldIndex(oldIndex), NewIndex(newIndex) {}

    int OldIndex, NewIndex;
};

}  // namespace folioport::itemview
