#pragma once

#include "app/mediacontrols/timeline/items/TDorvBaseLine3.h"

namespace folioport::mediacontrols {

class TDorvLine3;
class TDorvSelection3;

/// A line as its selections know it.
class SelectionLine : public TDorvBaseLine3 {
public:
    using TDorvBaseLine3::TDorvBaseLine3;

    /// The line that events tell of.
    virtual TDorvLine3* self() = 0;
    /// The gaps above and below the selections.
    virtual int TopSelectionOffset() const = 0;
    virtual int BottomSelectionOffset() const = 0;
    /// Every selection that has new times says so.
    virtual void timesChanged(TDorvSelection3* selection) = 0;
};

}  // namespace folioport::mediacontrols
