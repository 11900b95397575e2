#pragma once

#include <QPoint>
#include <vector>

#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"

namespace folioport::mediacontrols {

/// Finds what lies at a point of a container, and only what is shown there.
class HitTests {
public:
    explicit HitTests(const TDorvLineContainer3& container) : container_(container) {}

    using Hit = TDorvLineContainer3::Hit;
    Hit hit(const QPoint& point, const TDorvBaseLine3* item) const;
    /// The first item that is hit, or null.
    TDorvBaseLine3* itemAt(const QPoint& point, Hit& hit) const;
    /// The item at a height; null outside all.
    TDorvBaseLine3* itemAt(int y) const;

    /// The item in front.
    TDorvDrawItem3* objectAt(const QPoint& point) const;
    std::vector<TimelineObject> objectsAt(const QPoint& point) const;

private:
    bool isAtHeight(const TDorvBaseLine3* item, int y) const;
    static std::vector<TDorvSelection3*> selectionsAt(TDorvLine3* line, int x);

    const TDorvLineContainer3& container_;
};

}  // namespace folioport::mediacontrols
