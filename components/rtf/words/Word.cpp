#include "components/rtf/words/Word.h"

#include <algorithm>
#include <array>
#include <utility>

namespace folioport::rtf {
namespace {

// Collects the words of all tables and sorts them by id, so that meanings of one word lie side by side.
class WordCollector {
    constexpr void add(std::string_view name, Table table, std::size_t field, std::size_t code = 0) {
        while (!name.empty() && name.back() >= '0' && name.back() <= '9') name.remove_suffix(1);
        if (name.empty()) return;
        const WordId id = textHash(name);
        // `\qk0` and `\qk10` are one word of one field.
        for (std::size_t i = count; i > 0 && words[i - 1].table == table && words[i - 1].field == field; --i)
            if (words[i - 1].id == id) return;
        words[count++] = {name, table, static_cast<std::uint8_t>(field), static_cast<std::uint8_t>(code), false, id};
    }

    constexpr void addWords(const auto& entries, Table table) {
        for (std::size_t i = 0; i < std::size(entries); ++i) add(entries[i].word, table, i);
    }

    constexpr void addFields(const auto& fields, Table table) {
        for (std::size_t i = 0; i < fields.size(); ++i) {
            if (fields[i].word.empty()) {
                for (std::size_t code = 0; code < fields[i].codes.size(); ++code)
                    add(fields[i].codes[code].word, table, i, code);
            } else {
                add(fields[i].word, table, i);
            }
        }
    }

public:
    constexpr WordCollector() {
        for (std::size_t i = 0; i < specialCharacters.size(); ++i)
            if (specialCharacters[i].kind != RtfCharSpecial::AnnotationMark)
                add(specialCharacters[i].word, Table::Special, i);
        addWords(textWords, Table::Text);
        addFields(characterFields, Table::Character);
        addFields(characterShadingFields, Table::CharacterShading);
        addFields(paragraphFields, Table::Paragraph);
        addFields(paragraphShadingFields, Table::ParagraphShading);
        addFields(frameFields, Table::Frame);
        addFields(tabFields, Table::Tab);
        addFields(positionTabFields, Table::PositionTab);
        addFields(rowFields, Table::Row);
        addFields(rowShadingFields, Table::RowShading);
        addFields(cellFields, Table::Cell);
        addFields(cellShadingFields, Table::CellShading);
        addFields(rawCellShadingFields, Table::RawCellShading);
        addFields(styleShadingFields, Table::StyleShading);
        addWords(conditionFields, Table::Condition);
        addFields(borderFields, Table::Border);
        addWords(characterBorders, Table::CharacterBorder);
        addWords(paragraphBorders, Table::ParagraphBorder);
        addWords(tableBorders, Table::RowBorder);
        addWords(cellBorders, Table::CellBorder);
        addWords(sectionBorders, Table::SectionBorder);
        addFields(documentFields, Table::Document);
        addFields(sectionFields, Table::Section);
        addWords(sectionStories, Table::SectionStory);
        addFields(informationFields, Table::Information);
        addWords(informationTexts, Table::InformationText);
        addWords(informationTimes, Table::InformationTime);
        addFields(timeFields, Table::Time);
        addFields(fontFields, Table::Font);
        addWords(themeColors, Table::ThemeColor);
        addFields(listLevelFields, Table::ListLevel);
        addFields(listFields, Table::List);
        addFields(listOverrideFields, Table::ListOverride);
        addFields(oldListFields, Table::OldList);
        addFields(pictureFields, Table::Picture);
        addFields(objectFields, Table::Object);
        addFields(shapeFields, Table::Shape);
        addFields(mathPropertyFields, Table::MathProperty);
        addFields(mathSpecFields, Table::MathSpecial);
        for (std::string_view name : otherWords) add(name, Table::Other, 0);
        for (std::size_t i = 0; i < mathWords.size(); ++i) add(mathWords[i], Table::MathElement, i);

        const std::size_t known = count;
        for (const WordAlias& alias : wordAliases) {
            const WordId meaning = textHash(alias.meaning);
            for (std::size_t i = 0; i < known; ++i) {
                if (words[i].id != meaning) continue;
                words[count] = words[i];
                words[count].name = alias.name;
                words[count++].id = textHash(alias.name);
            }
        }

        std::array<std::pair<WordId, std::size_t>, capacity> order{};  // by id, then as collected
        for (std::size_t i = 0; i < count; ++i) order[i] = {words[i].id, i};
        std::sort(order.begin(), order.begin() + count);
        const auto collected = words;
        for (std::size_t i = 0; i < count; ++i) {
            words[i] = collected[order[i].second];
            if (i == 0 || words[i - 1].id != words[i].id) continue;
            words[i - 1].more = true;
            if (words[i - 1].name != words[i].name) throw "two words share an id";
        }
    }

    static constexpr std::size_t capacity = 1400;
    std::array<Word, capacity> words{};
    std::size_t count = 0;
};

constexpr WordCollector collector;

constexpr std::size_t slotCount = 4096;
constexpr std::size_t slotOf(WordId id) { return (id ^ id >> 32) % slotCount; }

// Positions in the collector, from 1 on, where a word's id puts them or in the next free slot.
constexpr auto slots = [] {
    std::array<std::uint16_t, slotCount> result{};
    for (std::size_t i = 0; i < collector.count; ++i) {
        if (i > 0 && collector.words[i - 1].more) continue;
        std::size_t slot = slotOf(collector.words[i].id);
        while (result[slot] != 0) slot = (slot + 1) % slotCount;
        result[slot] = static_cast<std::uint16_t>(i + 1);
    }
    return result;
}();

}  // namespace

const Word* findWord(WordId id) {
    for (std::size_t slot = slotOf(id); slots[slot] != 0; slot = (slot + 1) % slotCount) {
        const Word& word = collector.words[slots[slot] - 1];
        if (word.id == id) return &word;
    }
    return nullptr;
}

}  // namespace folioport::rtf
