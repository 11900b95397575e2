#pragma once

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

class UcpItem;

/// An item looks different. Neither its place nor its size has changed.
class UcpItemChangeEventDesc : public UcpEventDescription {
public:
    explicit UcpItemChangeEventDesc(UcpItem* item) : Item(item) {}

    UcpItem* Item;
};

}  // namespace folioport::itemview
