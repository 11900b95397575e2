#pragma once

#include <cstdint>
#include <string_view>

#include "components/rtf/modelNames.h"
#include "components/rtf/words/otherWords.h"
#include "components/rtf/words/textWords.h"
#include "document/model/cells/tableFields.h"
#include "document/model/drawings/shapeFields.h"
#include "document/model/properties/borderFields.h"
#include "document/model/properties/characterFields.h"
#include "document/model/properties/informationFields.h"
#include "document/model/properties/paragraphFields.h"
#include "document/model/properties/sectionFields.h"
#include "document/model/tables/fontFields.h"
#include "document/model/tables/listFields.h"
#include "document/model/text/mathFields.h"
#include "document/model/text/specialCharacters.h"
#include "platform/text/textHash.h"

namespace folioport::rtf {

/// What a word belongs to: nearly always a table of fields.
enum class Table : std::uint8_t {
    Other,    // otherWords
    Special,  // specialCharacters
    Text,     // textWords
    Character,
    CharacterShading,
    Paragraph,
    ParagraphShading,
    Frame,
    Tab,
    PositionTab,
    Row,
    RowShading,
    Cell,
    CellShading,
    RawCellShading,
    StyleShading,
    Condition,        // conditionFields: of paragraph, row and cell alike
    Border,           // fields of the border that was named last
    CharacterBorder,  // words that name a border: positions in the tables of BorderField
    ParagraphBorder,
    RowBorder,
    CellBorder,
    SectionBorder,
    Section,
    SectionStory,
    Document,
    Information,
    InformationText,
    InformationTime,
    Time,
    Font,
    ThemeColor,  // themeColors
    ListLevel,
    List,
    ListOverride,
    OldList,
    Picture,
    Object,
    Shape,
    MathElement,  // mathWords
    MathSpecial,
    MathProperty,
};

/// The number of an RTF word, from its letters. It is long enough to stand for the word: no two share one by chance.
using WordId = TextHash;

/// One meaning of an RTF word. Words with several meanings, such as `\f`, have the one for body text first.
struct Word {
    std::string_view name;
    Table table = Table::Other;
    std::uint8_t field = 0;  // position in the table
    std::uint8_t code = 0;   // position in the codes of a field that has a word for each
    bool more = false;       // the next entry is another meaning of the word
    WordId id = 0;

    /// The meaning of the word in a table, or null.
    constexpr const Word* in(Table wanted) const {
        for (const Word* meaning = this;; ++meaning) {
            if (meaning->table == wanted) return meaning;
            if (!meaning->more) return nullptr;
        }
    }
};

/// The first meaning of an RTF word or control symbol (without its backslash), or null.
const Word* findWord(WordId id);
inline const Word* findWord(std::string_view name) { return findWord(textHash(name)); }

namespace detail {

constexpr bool isWord(std::string_view name, const auto& entries) {
    for (const auto& entry : entries)
        if (entry.word == name) return true;
    return false;
}

constexpr bool isFieldWord(std::string_view name, const auto& fields) {
    for (const auto& field : fields)
        if (field.word == name || isWord(name, field.codes)) return true;
    return false;
}

/// Only what readers ask for by name: the plain fields of a record need no case of their own.
constexpr bool isKnown(std::string_view name) {
    for (std::string_view word : otherWords)
        if (word == name) return true;
    for (const WordAlias& alias : wordAliases)
        if (alias.name == name) return true;
    return isWord(name, specialCharacters) || isWord(name, textWords) || isWord(name, conditionFields) ||
           isWord(name, themeColors) || isWord(name, sectionStories) || isWord(name, informationTexts) ||
           isWord(name, informationTimes) || isWord(name, paragraphBorders) || isWord(name, tableBorders) ||
           isWord(name, cellBorders) || isWord(name, sectionBorders) || isWord(name, characterBorders) ||
           isFieldWord(name, characterFields) || isFieldWord(name, paragraphFields) || isFieldWord(name, frameFields) ||
           isFieldWord(name, rowFields) || isFieldWord(name, cellFields) || isFieldWord(name, sectionFields) ||
           isFieldWord(name, documentFields) || isFieldWord(name, informationFields) || isFieldWord(name, timeFields) ||
           isFieldWord(name, fontFields) || isFieldWord(name, listLevelFields) || isFieldWord(name, listFields) ||
           isFieldWord(name, listOverrideFields) || isFieldWord(name, oldListFields) || isFieldWord(name, tabFields) ||
           isFieldWord(name, pictureFields) || isFieldWord(name, objectFields) || isFieldWord(name, shapeFields) ||
           isFieldWord(name, mathPropertyFields) || isFieldWord(name, mathSpecFields) ||
           isFieldWord(name, borderFields) || isFieldWord(name, characterShadingFields) ||
           isFieldWord(name, paragraphShadingFields) || isFieldWord(name, rowShadingFields) ||
           isFieldWord(name, cellShadingFields);
}

}  // namespace detail

/// `case "par"_word:` compares with `Word::id`. A word that no table has doesn't compile.
consteval WordId operator""_word(const char* letters, std::size_t length) {
    const std::string_view name(letters, length);
    if (!detail::isKnown(name)) throw "no table has this word";
    return textHash(name);
}

}  // namespace folioport::rtf
