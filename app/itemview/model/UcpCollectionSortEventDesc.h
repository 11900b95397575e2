#pragma once

#include <vector>

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

/// The items stand in another order.
class UcpCollectionSortEventDesc : public UcpEventDescription {
public:
    explicit UcpCollectionSortEventDesc(const std::vector<int>& newIndices) : NewIndices(newIndices) {}

    /// The new index of each item, by its old one.
    const std::vector<int>& NewIndices;
};

}  // namespace folioport::itemview
