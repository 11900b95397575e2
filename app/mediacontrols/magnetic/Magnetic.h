#pragma once

#include <QRect>
#include <vector>

namespace folioport::mediacontrols {

/// The sides of a moving window that can snap.
enum TDorvMagneticSide { msNone, msLeft, msTop, msRight, msBottom };

/// Where a window snaps to. `own` is its rectangle before the user moved or resized it, `rect` the new one, which is
/// changed where it snaps. Coordinates snap when they differ by less than `size`.
namespace Magnetic {

bool IsMagnetic(int a, int b, int size);
/// The side of `rect` that is near the opposite side of `other`.
TDorvMagneticSide IsMagnetic(const QRect& other, const QRect& rect, int size);

/// To another window after a move: flush with it, and aligned to its near edges.
TDorvMagneticSide PositionChanging(const QRect& other, const QRect& own, int size, QRect& rect);
/// After a change of size, where only edges move.
TDorvMagneticSide SizeChanging(const QRect& other, const QRect& own, int size, QRect& rect);
/// To the edges of the screens' work areas, after either. Answers whether any side has snapped.
bool ScreenMagnetic(const std::vector<QRect>& workAreas, const QRect& own, int size, QRect& rect);

}  // namespace Magnetic

}  // namespace folioport::mediacontrols
