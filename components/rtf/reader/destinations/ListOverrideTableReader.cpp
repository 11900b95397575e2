/*
 * Fills the document's table of list overrides. The readers follow the nesting of the groups:
 * table, override, level. Each one lets the next fill a local object and stores it only when
 * StartSubReader() returns true, so a group that wasn't read leaves no entry.
 */
#include "components/rtf/reader/destinations/ListOverrideTableReader.h"

#include "components/rtf/reader/destinations/ListTableReader.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {

bool ListOverrideTableReader::ExecuteCommand(const Word& word, Number) {
    if (word.id != "listoverride"_word) return false;
    RtfListOverrideProperty listOverride;
    ListOverrideReader overrideReader(reader_, listOverride);
    if (!reader_.StartSubReader(overrideReader)) return false;
    reader_.document().ListOverrides.AddItem(std::move(listOverride));
    return true;
}

bool ListOverrideTableReader::ListOverrideReader::ExecuteCommand(const Word& word, Number parameter) {
    if (word.id != "lfolevel"_word) return setField(override_, word, parameter);
    RtfListOverrideProperty::Level level;
    // Levels are numbered by position: the third `\lfolevel` finds two stored and gets 2. This has
    // to be set before the group is read, because a `\listlevel` inside copies it.
    level.LevelIndex = override_.Levels.size();
    lfolevelReader levelReader(reader_, level);
    if (!reader_.StartSubReader(levelReader)) return false;
    override_.Levels.push_back(std::move(level));
    return true;
}

bool ListOverrideTableReader::ListOverrideReader::lfolevelReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        // Accepted without being stored: the `\listlevel` group itself sets the property.
        case "listoverrideformat"_word: return true;
        case "listoverridestartat"_word:
        case "levelstartat"_word:
            // A word without a number leaves the start as it was.
            if (parameter.has_value()) level_.Start = parameter;
            return true;
        case "listlevel"_word: {
            RtfListLevelProperty property;
            property.LevelIndex = level_.LevelIndex;
            ListTableReader::ListReader::ListLevelReader levelReader(reader_, property);
            if (!reader_.StartSubReader(levelReader)) return false;
            level_.Property = std::move(property);
            return true;
        }
        default: return false;
    }
}

}  // namespace folioport::rtf
