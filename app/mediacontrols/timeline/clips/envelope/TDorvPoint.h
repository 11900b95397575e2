#pragma once

namespace folioport::mediacontrols {

/// A value at a time.
struct TDorvPoint {
    double X = 0, Y = 0;

    bool operator==(const TDorvPoint&) const = default;
};

}  // namespace folioport::mediacontrols
