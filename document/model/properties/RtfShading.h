#pragma once

#include "document/model/Number.h"

namespace folioport::document {

/// The ground behind text or a cell: a pattern of ForeColor on BackColor.
struct RtfShading {
    enum PatternCode {
        Horizontal = 1,
        Vertical,
        ForwardDiagonal,
        BackwardDiagonal,
        Cross,
        DiagonalCross,
        DarkHorizontal,
        DarkVertical,
        DarkForwardDiagonal,
        DarkBackwardDiagonal,
        DarkCross,
        DarkDiagonalCross,
        NoPattern  // cells only
    };

    Number Pattern;    // PatternCode
    Number Value;      // how much of ForeColor shows, in hundredths of a percent; goes before Pattern
    Number ForeColor;  // references into RtfColorTable
    Number BackColor;

    bool isSet() const { return *this != RtfShading(); }
    /// A shading replaces another as a whole.
    void Merge(const RtfShading& upper) {
        if (upper.isSet()) *this = upper;
    }
    bool operator==(const RtfShading&) const = default;
};

}  // namespace folioport::document
