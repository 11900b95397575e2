/*
 * Stores texts, times and other values directly in the document's information, finding the member
 * for a word through the tables of words. Times take two steps: one word selects the time, and the
 * words after it fill its parts.
 */
#include "components/rtf/reader/destinations/RtfInfoReader.h"

#include "components/rtf/reader/destinations/TextReader.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {

bool RtfInfoReader::ExecuteCommand(const Word& word, Number parameter) {
    RtfInformation& information = reader_.document().Information;
    if (const Word* meaning = word.in(Table::InformationText)) {
        std::string text;
        if (!readText(reader_, text)) return false;
        if (!text.empty()) information.*informationTexts[meaning->field].member = std::move(text);
        return true;
    }
    if (const Word* time = word.in(Table::InformationTime)) {
        time_ = &(information.*informationTimes[time->field].member);
        return true;
    }
    // Parts that come before any time was named are accepted and dropped.
    if (word.in(Table::Time)) return !time_ || setField(*time_, word, parameter);
    return setField(information, word, parameter);
}

}  // namespace folioport::rtf
