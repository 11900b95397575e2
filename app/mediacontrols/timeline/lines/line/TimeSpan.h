/*
 * Carries a start and an end whose difference is its length.
 */
#pragma once

namespace folioport::mediacontrols {

struct TimeSpan {
    double start, end;

    double length() const { return end - start; }
    bool operator==(const TimeSpan&) const = default;
};

}  // namespace folioport::mediacontrols
