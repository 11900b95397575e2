#pragma once

#include <cmath>
#include <cstdint>

namespace folioport::layout {

/// Hundredths of a twip. Whole numbers, so that every machine breaks lines and pages alike.
using Length = std::int64_t;

inline constexpr Length onePoint = 2000;
/// A height that nothing reaches; sums with it don't overflow.
inline constexpr Length unbounded = Length(1) << 50;

constexpr Length points(double count) { return static_cast<Length>(count * onePoint + (count < 0 ? -0.5 : 0.5)); }
constexpr double inPoints(Length length) { return static_cast<double>(length) / onePoint; }
constexpr double inMillimetres(Length length) { return inPoints(length) * 25.4 / 72; }

constexpr Length fromMillimetres(double length) { return points(length * (72 / 25.4)); }

/// Something for each side.
template <class Value>
struct Sides {
    Value top{}, right{}, bottom{}, left{};

    bool operator==(const Sides&) const = default;
};

/// y grows downwards.
struct Rect {
    Length x = 0, y = 0, width = 0, height = 0;

    bool operator==(const Rect&) const = default;
    Length right() const { return x + width; }
    Length bottom() const { return y + height; }
    bool overlaps(const Rect& other) const {
        return x < other.right() && other.x < right() && y < other.bottom() && other.y < bottom();
    }
    Rect movedBy(Length dx, Length dy) const { return {x + dx, y + dy, width, height}; }
};

/// What content needs: when it breaks wherever it may, and when it breaks only where it must.
struct ContentWidths {
    Length minimum = 0;
    Length preferred = 0;

    bool operator==(const ContentWidths&) const = default;
};

}  // namespace folioport::layout
