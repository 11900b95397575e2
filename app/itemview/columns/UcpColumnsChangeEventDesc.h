#pragma once

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

/// A column was added (−1, n), removed (n, −1) or moved (from, to).
class UcpColumnsChangeEventDesc : public UcpEventDescription {
public:
    UcpColumnsChangeEventDesc(int oldIndex, int newIndex) : OldIndex(oldIndex), NewIndex(newIndex) {}

    int OldIndex;
    int NewIndex;
};

}  // namespace folioport::itemview
