#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "document/model/drawings/RtfShape.h"
#include "document/model/properties/RtfCharProperty.h"
#include "document/model/properties/RtfParagraphProperty.h"

namespace folioport::document {

struct RtfListLevelProperty {
    enum AlignmentCode { Left = 0, Centre, Right };
    enum FollowCode { Tab = 0, Space, Nothing };

    Number LevelIndex;  // 0 to 8
    Number Format;      // NumberFormat
    Number Tentative;
    Number Alignment;
    Number Follow;
    Number Start;
    Number NoRestart;  // 1: goes on after a higher level
    Number Legal;      // 1: higher levels show as decimal numbers
    Number Picture;    // position in RtfListTable::Pictures
    Number FirstIndent;
    Number LeftIndent;
    Number StartIndent;
    std::string LevelText;  // "%1.%2)": a percent sign and a digit from 1 stand for the number of that level
    RtfTabs Tabs;
    RtfCharProperty CharProperty;

    bool operator==(const RtfListLevelProperty&) const = default;
};

/// A list with up to nine levels.
struct RtfListProperty {
    Number ListId;
    Number TemplateId;
    Number Simple;
    Number Hybrid;
    std::string Name;
    std::vector<RtfListLevelProperty> Levels;

    /// The level with this index, whatever its place.
    const RtfListLevelProperty* getLevel(Number levelIndex) const;
};

/// What paragraphs refer to: a list, with other starts or other levels where it says so.
struct RtfListOverrideProperty {
    struct Level {
        Number LevelIndex;
        Number Start;
        std::optional<RtfListLevelProperty> Property;
    };

    Number ListId;
    Number Index;
    std::vector<Level> Levels;
};

/// The lists of a document in their order; of several with the same id the first one counts.
class RtfListTable {
public:
    void AddItem(RtfListProperty list);
    const RtfListProperty* GetList(Number listId) const;

    bool empty() const { return lists_.empty(); }
    std::size_t size() const { return lists_.size(); }
    auto begin() const { return lists_.begin(); }
    auto end() const { return lists_.end(); }

    std::vector<RtfShape> Pictures;  // bullets

private:
    std::vector<RtfListProperty> lists_;
    std::unordered_map<std::int64_t, std::size_t> byId_;
};

class RtfListOverrideTable {
public:
    void AddItem(RtfListOverrideProperty listOverride);
    const RtfListOverrideProperty* GetList(Number index) const;

    bool empty() const { return overrides_.empty(); }
    std::size_t size() const { return overrides_.size(); }
    auto begin() const { return overrides_.begin(); }
    auto end() const { return overrides_.end(); }

private:
    std::vector<RtfListOverrideProperty> overrides_;
    std::unordered_map<std::int64_t, std::size_t> byIndex_;
};

}  // namespace folioport::document
