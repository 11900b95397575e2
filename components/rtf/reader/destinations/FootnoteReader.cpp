/*
 * Reads a note as a story of its own and hands it to the builder of the text round it when the
 * group ends. Meanwhile noteMark in the shared reader tells what `\chftn` stands for; the former
 * value is put back at the end, so a note inside another doesn't change the outer one's mark.
 */
#include "components/rtf/reader/destinations/FootnoteReader.h"

#include <utility>

namespace folioport::rtf {

FootnoteReader::FootnoteReader(RtfReader& reader, ParagraphContentBuilder& outer)
    : ParagraphReader(reader, Story), outer_(outer), note_(std::make_unique<RtfFootnote>()) {}

void FootnoteReader::enterReader() {
    ParagraphReader::enterReader();
    note_->Property = reader_.state().character;
    outerMark_ = std::exchange(reader_.noteMark, RtfCharSpecial::FootnoteMark);
}

bool FootnoteReader::ExecuteCommand(const Word& word, Number parameter) {
    // Only noted here for AddNote(); the base class still executes the word.
    if (word.id == "chftn"_word) hasNumber_ = true;
    if (word.id != "ftnalt"_word) return ParagraphReader::ExecuteCommand(word, parameter);
    note_->Endnote = true;
    reader_.noteMark = RtfCharSpecial::EndnoteMark;
    return true;
}

void FootnoteReader::ExitReader() {
    ParagraphReader::ExitReader();
    reader_.noteMark = outerMark_;
    note_->Content = takeContent();
    outer_.AddNote(std::move(note_), hasNumber_);
}

}  // namespace folioport::rtf
