#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Counts the paragraphs of lists, to know their numbers as shown.
class ListNumbers {
public:
    /// The level of a list as an override has it, or null.
    static const RtfListLevelProperty* levelOf(const RtfDocument& document, const RtfListOverrideProperty& listOverride,
                                               std::int64_t level);

    /// A level may name the style whose paragraphs belong to it; 0 for a style that none names.
    void nameStyle(Number listId, std::string_view styleId, std::int64_t level) {
        styleLevels_.try_emplace(keyOf(listId, styleId), level);
    }
    std::int64_t levelOfStyle(Number listId, std::string_view styleId) const {
        const auto found = styleLevels_.find(keyOf(listId, styleId));
        return found == styleLevels_.end() ? 0 : found->second;
    }

    /// A level begins again after a paragraph of any level above, unless it names the lowest that counts: 1 for the
    /// first level, 0 for none.
    void setRestart(Number listId, std::size_t level, std::size_t lowest) {
        restarts_.try_emplace({listId.value_or(0), level}, lowest);
    }

    /// The number of the next paragraph, with what follows it; empty for a paragraph without one.
    std::vector<ParagraphItem> next(const RtfDocument& document, const RtfParagraphProperty& property,
                                    const Shared<RtfCharProperty>& mark, bool isEnglish);

private:
    using Counters = std::array<Number, listLevelCount>;

    static std::string keyOf(Number listId, std::string_view styleId) {
        return std::to_string(listId.value_or(0)) + '/' + std::string(styleId);
    }
    void count(const RtfDocument& document, const RtfListOverrideProperty& listOverride, std::size_t level,
               Counters& counters);
    const Shared<RtfCharProperty>& format(const Shared<RtfCharProperty>& mark, const RtfListLevelProperty& level);

    std::unordered_map<std::string, std::int64_t> styleLevels_;
    std::map<std::pair<std::int64_t, std::size_t>, std::size_t> restarts_;
    std::unordered_map<std::int64_t, Counters> counters_;     // by list
    std::set<std::pair<std::int64_t, std::size_t>> started_;  // overrides and levels that had their own start

    /// The formatting of a number, by that of the paragraph mark and by the level.
    struct Format {
        Shared<RtfCharProperty> mark;
        Shared<RtfCharProperty> number;
    };
    std::map<std::pair<const void*, const RtfListLevelProperty*>, Format> formats_;
};

}  // namespace folioport::document
