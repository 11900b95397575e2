#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <unordered_map>

#include "document/model/Number.h"
#include "document/model/Shared.h"
#include "document/model/text/RtfOldList.h"

namespace folioport::document {

struct Package;
struct Part;
struct RtfListLevelProperty;
struct RtfListOverrideProperty;
struct RtfListProperty;

/// Gives lists their numbers in the package and writes the numbering part.
class Numbering {
public:
    explicit Numbering(Package& package) : package_(package) {}

    /// The number of the list that a `\ls` means; unset when it leads to none.
    Number numberOf(Number listOverride);
    /// The number for a bullet that a paragraph carries itself. Equal bullets are one list.
    Number numberOf(const Shared<RtfOldList>& bullet);

    void write();

private:
    void writePictures(Part& part);
    std::string listText(const RtfListProperty& list) const;
    std::string levelText(std::int64_t index, const RtfListLevelProperty& level) const;
    std::string changesText(const RtfListOverrideProperty& listOverride) const;

    Package& package_;
    std::unordered_map<std::int64_t, int> lists_;  // by the index of the override
    std::map<std::string, int> bullets_;           // by their w:lvl
    std::set<std::int64_t> pictures_;              // positions of the picture bullets in the part
};

}  // namespace folioport::document
