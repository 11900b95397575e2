/*
 * Fills the document's lists and the pictures that their levels use as bullets. A list and its
 * levels are read into local objects, which are stored only when their group was read; pictures
 * are stored in either case. Character formatting takes another way: it gathers in the state of
 * the level's group and is copied into the level at the end.
 */
#include "components/rtf/reader/destinations/ListTableReader.h"

#include "components/rtf/reader/destinations/PictureReader.h"
#include "components/rtf/reader/destinations/TextReader.h"
#include "components/rtf/words/fields.h"
#include "components/rtf/words/levelText.h"

namespace folioport::rtf {

bool ListTableReader::ExecuteCommand(const Word& word, Number) {
    if (word.id == "list"_word) {
        RtfListProperty list;
        ListReader listReader(reader_, list);
        if (!reader_.StartSubReader(listReader)) return false;
        reader_.document().Lists.AddItem(std::move(list));
        return true;
    }
    if (word.id == "listpicture"_word) {
        ListPictureReader pictures(reader_);
        return reader_.StartSubReader(pictures);
    }
    return false;
}

bool ListTableReader::ListPictureReader::ExecuteCommand(const Word& word, Number) {
    // Positions count here, so reading this alternative form of a picture as well would shift
    // those after it.
    if (word.id == "nonshppict"_word) return reader_.Skip();
    // `\shppict` is accepted without a reader of its own, so that the `\pict` inside it comes to
    // this one.
    if (word.id != "pict"_word) return word.id == "shppict"_word;
    // Levels refer to pictures by position, so a damaged one keeps its place.
    RtfShape shape;
    const bool wasRead = readPicture(reader_, shape);
    reader_.document().Lists.Pictures.push_back(std::move(shape));
    return wasRead;
}

bool ListTableReader::ListReader::ExecuteCommand(const Word& word, Number parameter) {
    if (word.id == "listname"_word) {
        if (!readText(reader_, list_.Name)) return false;
        // Removes the semicolon that ends the name, and any inside it too: "a;b;" becomes "ab".
        std::erase(list_.Name, ';');
        return true;
    }
    if (word.id == "listlevel"_word) {
        RtfListLevelProperty level;
        ListLevelReader levelReader(reader_, level);
        if (!reader_.StartSubReader(levelReader)) return false;
        // The number of levels stored before this one, so the first gets 0. A level that wasn't
        // read takes no number.
        level.LevelIndex = list_.Levels.size();
        list_.Levels.push_back(std::move(level));
        return true;
    }
    return setField(list_, word, parameter);
}

// The level keeps what it says itself, not what it inherits.
void ListTableReader::ListReader::ListLevelReader::enterReader() { reader_.state().character = {}; }

bool ListTableReader::ListReader::ListLevelReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        case "leveltext"_word: {
            std::string text;
            if (!readText(reader_, text)) return false;
            level_.LevelText = levelTextFromRtf(text);
            return true;
        }
        case "levelnumbers"_word: return reader_.Skip();
        // Each `\tx` adds one more tab; setField() isn't asked for it.
        case "tx"_word: level_.Tabs.Add({parameter}); return true;
        default: return setField(level_, word, parameter);
    }
}

// Relies on the state of the level's group still being the current one. enterReader() has emptied
// its character property, so only formatting from inside the group arrives here. Border and
// shading are reset after the copy and so don't get into the level.
void ListTableReader::ListReader::ListLevelReader::ExitReader() {
    level_.CharProperty = *reader_.state().character;
    level_.CharProperty.Border = {};
    level_.CharProperty.Shading = {};
}

}  // namespace folioport::rtf
