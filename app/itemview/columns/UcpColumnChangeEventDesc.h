/*
 * Says which column has changed and in what respect, for the notice that a column sends its owner.
 */
#pragma once

#include "app/itemview/model/UcpEventDescription.h"

namespace folioport::itemview {

enum class UcpChangeKind { ColumnWidth, ColumnVisible, ColumnCaption, ColumnAlignment, ColumnMargin };

/// A column has changed.
class UcpColumnChangeEventDesc : public UcpEventDescription {
public:
    UcpColumnChangeEventDesc(int columnIndex, UcpChangeKind kind) : ColumnIndex(columnIndex), Kind(kind) {}

    // −1 if the column had no owner.
    int ColumnIndex;
    UcpChangeKind Kind;
};

}  // namespace folioport::itemview
