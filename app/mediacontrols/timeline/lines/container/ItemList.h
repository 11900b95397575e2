#pragma once

#include <memory>
#include <vector>

#include "app/mediacontrols/timeline/items/TDorvBaseLine3.h"

namespace folioport::mediacontrols {

class TDorvLine3;
class TDorvLineGroup3;

/// The groups and lines of a container in one list, in which the lines of a group follow it. Nobody else changes the
/// list or the membership of lines.
class ItemList {
public:
    explicit ItemList(std::vector<std::unique_ptr<TDorvBaseLine3>>& items) : items_(items) {}

    int count() const { return static_cast<int>(items_.size()); }
    int groupCount() const { return groupCount_; }
    TDorvBaseLine3* at(int position) const;
    /// −1 for an item of another list.
    int positionOf(const TDorvBaseLine3* item) const;
    /// The position of a line or group by its own number; −1 when it doesn't exist.
    int positionOfLine(int lineIndex) const;
    int positionOfGroup(int groupIndex) const;
    /// The position of an entry, which is a group with its lines, or a line outside any; the end when there are fewer.
    int positionOfEntry(int entryIndex) const;
    /// The position behind a group and its lines, or behind a line.
    int behind(int position) const;
    /// The position before which a line lands that is moved to another entry: that entry itself, or behind it when the
    /// line comes from above.
    int landingOutsideGroups(int position, int target) const;

    void insert(int position, std::unique_ptr<TDorvBaseLine3> item, TDorvLineGroup3* group);
    /// The lines of a group that is taken stay, outside any group.
    std::unique_ptr<TDorvBaseLine3> take(int position);
    /// Puts it before the item that is at a position now.
    void moveLine(int position, TDorvLineGroup3* group, int before);
    void moveGroup(int position, int before);

    /// The nearest shown item from a position on, or back from it.
    TDorvBaseLine3* shownFrom(int position) const;
    TDorvBaseLine3* shownBackFrom(int position) const;

    /// Tells all items their numbers.
    void number() const;

private:
    void move(int first, int last, int before);

    std::vector<std::unique_ptr<TDorvBaseLine3>>& items_;
    int groupCount_ = 0;
};

}  // namespace folioport::mediacontrols
