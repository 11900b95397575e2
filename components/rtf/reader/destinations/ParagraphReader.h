#pragma once

#include "components/rtf/reader/ParagraphContentBuilder.h"

namespace folioport::rtf {

/// Reads a group that holds paragraphs.
class ParagraphReader : public RtfAbstractReader {
public:
    enum Kind {
        Story,       // a text of its own: a header, a note, a text box
        Part,        // a piece of the text round it: an instruction, a number
        FieldResult  // the same; the text round it continues its last paragraph
    };

    ParagraphReader(RtfReader& reader, Kind kind, SectionReader* sections = nullptr)
        : RtfAbstractReader(reader), builder_(reader, sections), kind_(kind) {}

    void enterReader() override;
    bool ExecuteCommand(const Word& word, Number parameter) override {
        return builder_.ExecuteCommand(word, parameter);
    }
    void ExecuteText(std::string_view text) override { builder_.AddText(text); }
    void ExitReader() override { builder_.Finish(kind_ == FieldResult); }

    TextItemContainer takeContent() { return builder_.takeContent(); }

private:
    ParagraphContentBuilder builder_;
    Kind kind_;
};

}  // namespace folioport::rtf
