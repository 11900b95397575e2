/*
 * Stores lists and the overrides that paragraphs refer to, each in order of arrival with a map
 * from id or index to position. Entries without a key are kept but can't be looked up.
 */
#include "document/model/tables/RtfListTable.h"

#include <algorithm>

namespace folioport::document {

const RtfListLevelProperty* RtfListProperty::getLevel(Number levelIndex) const {
    const auto found = std::ranges::find(Levels, levelIndex, &RtfListLevelProperty::LevelIndex);
    // A level without an index would equal an unset argument, so an unset index has to give null
    // here.
    return found == Levels.end() || !levelIndex.has_value() ? nullptr : &*found;
}

void RtfListTable::AddItem(RtfListProperty list) {
    // The size before appending is the new list's position; a repeated id keeps leading to the
    // first list.
    if (list.ListId.has_value()) byId_.try_emplace(*list.ListId, lists_.size());
    lists_.push_back(std::move(list));
}

const RtfListProperty* RtfListTable::GetList(Number listId) const {
    const auto found = listId.has_value() ? byId_.find(*listId) : byId_.end();
    return found == byId_.end() ? nullptr : &lists_[found->second];
}

void RtfListOverrideTable::AddItem(RtfListOverrideProperty listOverride) {
    if (listOverride.Index.has_value()) byIndex_.try_emplace(*listOverride.Index, overrides_.size());
    overrides_.push_back(std::move(listOverride));
}

const RtfListOverrideProperty* RtfListOverrideTable::GetList(Number index) const {
    const auto found = index.has_value() ? byIndex_.find(*index) : byIndex_.end();
    return found == byIndex_.end() ? nullptr : &overrides_[found->second];
}

}  // namespace folioport::document
