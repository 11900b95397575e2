#include "components/rtf/reader/destinations/RtfOldListReader.h"

#include "components/rtf/reader/destinations/TextReader.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {

bool RtfOldListReader::ExecuteCommand(const Word& word, Number parameter) {
    switch (word.id) {
        case "pntxtb"_word: return readText(reader_, list_.TextBefore);
        case "pntxta"_word: return reader_.Skip();
        case "pnstart"_word:
        case "pnsp"_word:
        case "pnhang"_word: return true;
        default: return setField(list_, word, parameter);
    }
}

}  // namespace folioport::rtf
