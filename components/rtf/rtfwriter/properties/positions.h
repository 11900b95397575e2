#pragma once

#include "components/rtf/words/fields.h"

namespace folioport::rtf {

/// Appends the words of a record that can be placed on the page. A position at or left of its anchor has a word of its
/// own, "posnegx" for "posx".
template <class Record>
void appendPlacedWords(std::string& rtf, const Record& record) {
    for (const Field<Record>& field : FieldTable<Record>::fields) {
        const Number value = record.*field.member;
        const bool isPosition = field.member == &Record::X || field.member == &Record::Y;
        if (isPosition && value.has_value() && value <= 0) {
            std::string word(field.word);
            appendWord(rtf, word.insert(word.size() - 1, "neg"), *value);
        } else {
            appendField(rtf, field.rule, field.word, field.codes, value);
        }
    }
}

}  // namespace folioport::rtf
