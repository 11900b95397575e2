/*
 * Keeps groups and lines in one flat list, where a group's lines follow it directly. Membership is
 * stored twice, as the group's line count and as the line's pointer to its group, and insert(),
 * take() and moveLine() change both along with the list. Callers must choose positions that keep a
 * group's lines behind it, as nothing here checks that.
 */
#include "app/mediacontrols/timeline/lines/container/ItemList.h"

#include <algorithm>

#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"

namespace folioport::mediacontrols {

TDorvBaseLine3* ItemList::at(int position) const {
    return position >= 0 && position < count() ? items_[static_cast<std::size_t>(position)].get() : nullptr;
}

int ItemList::positionOf(const TDorvBaseLine3* item) const {
    const auto found = std::ranges::find(items_, item, &std::unique_ptr<TDorvBaseLine3>::get);
    return found == items_.end() ? -1 : static_cast<int>(found - items_.begin());
}

// In the order group, line, line, group, line, index 2 gives position 4. The range check makes
// sure that the loop ends.
int ItemList::positionOfLine(int lineIndex) const {
    if (lineIndex < 0 || lineIndex >= count() - groupCount_) return -1;
    if (groupCount_ == 0) return lineIndex;
    int position = 0;
    for (;; ++position)
        if (asLine(at(position)) && lineIndex-- == 0) return position;
}

int ItemList::positionOfGroup(int groupIndex) const {
    if (groupIndex < 0 || groupIndex >= groupCount_) return -1;
    int position = 0;
    for (;; position = behind(position))
        if (asGroup(at(position)) && groupIndex-- == 0) return position;
}

// A group counts as one entry with its lines: behind a first group of three lines, entry 1 is at
// 4. Too high an index gives count().
int ItemList::positionOfEntry(int entryIndex) const {
    int position = 0;
    while (entryIndex-- > 0 && position < count()) position = behind(position);
    return position;
}

int ItemList::behind(int position) const {
    const TDorvLineGroup3* group = asGroup(at(position));
    return position + 1 + (group ? group->LineCount() : 0);
}

// A move down ends behind the item at the target, and a group there is passed with its lines.
// Directly behind the line's own group the target stays: with the group at 0 and its lines at 1
// and 2, target 3 remains 3, and the line just leaves the group.
int ItemList::landingOutsideGroups(int position, int target) const {
    if (target <= position || target >= count()) return std::min(target, count());
    const TDorvLineGroup3* own = asLine(at(position))->Group();
    return own && target == behind(positionOf(own)) ? target : behind(target);
}

void ItemList::insert(int position, std::unique_ptr<TDorvBaseLine3> item, TDorvLineGroup3* group) {
    if (asGroup(item.get())) ++groupCount_;
    if (TDorvLine3* line = asLine(item.get())) line->setGroup(group);
    if (group) group->SetLineCount(group->LineCount() + 1);
    items_.insert(items_.begin() + position, std::move(item));
}

std::unique_ptr<TDorvBaseLine3> ItemList::take(int position) {
    if (TDorvLineGroup3* group = asGroup(at(position))) {
        // The lines stay in the list, now outside any group. The loop needs the old count, which
        // is therefore cleared afterwards.
        for (int i = 0; i < group->LineCount(); ++i) asLine(at(position + 1 + i))->setGroup(nullptr);
        group->SetLineCount(0);
        --groupCount_;
    } else if (TDorvLine3* line = asLine(at(position)); line->Group()) {
        line->Group()->SetLineCount(line->Group()->LineCount() - 1);
        line->setGroup(nullptr);
    }
    auto item = std::move(items_[static_cast<std::size_t>(position)]);
    items_.erase(items_.begin() + position);
    return item;
}

void ItemList::moveLine(int position, TDorvLineGroup3* group, int before) {
    TDorvLine3* line = asLine(at(position));
    if (group != line->Group()) {
        if (line->Group()) line->Group()->SetLineCount(line->Group()->LineCount() - 1);
        if (group) group->SetLineCount(group->LineCount() + 1);
        line->setGroup(group);
    }
    move(position, position + 1, before);
}

void ItemList::moveGroup(int position, int before) { move(position, behind(position), before); }

// The place is counted before anything moves: in A B C D, moving A before position 3 gives B C A
// D. A place within the moved range or at its ends changes nothing.
void ItemList::move(int first, int last, int before) {
    const auto begin = items_.begin();
    if (before < first)
        std::rotate(begin + before, begin + first, begin + last);
    else if (before > last)
        std::rotate(begin + first, begin + last, begin + before);
}

TDorvBaseLine3* ItemList::shownFrom(int position) const {
    for (position = std::max(position, 0); position < count(); ++position)
        if (at(position)->isShown()) return at(position);
    return nullptr;
}

// A position past the end starts at the last item; a negative one gives null.
TDorvBaseLine3* ItemList::shownBackFrom(int position) const {
    for (position = std::min(position, count() - 1); position >= 0; --position)
        if (at(position)->isShown()) return at(position);
    return nullptr;
}

void ItemList::number() const {
    int groups = 0;
    for (int position = 0; position < count(); ++position) {
        TDorvBaseLine3* item = at(position);
        item->setGlobalIndex(position);
        // What isn't a group is a line, so position less groups counts the lines before it: at
        // position 4 behind two groups, 2.
        item->setIndex(asGroup(item) ? groups++ : position - groups);
    }
}

}  // namespace folioport::mediacontrols
