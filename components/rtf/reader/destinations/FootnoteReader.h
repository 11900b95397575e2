#pragma once

#include "components/rtf/reader/destinations/ParagraphReader.h"

namespace folioport::rtf {

/// Reads `\footnote`, also when it is an endnote, and puts the note into the text round it.
class FootnoteReader final : public ParagraphReader {
public:
    FootnoteReader(RtfReader& reader, ParagraphContentBuilder& outer);

    void enterReader() override;
    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExitReader() override;

private:
    ParagraphContentBuilder& outer_;
    std::unique_ptr<RtfFootnote> note_;
    bool hasNumber_ = false;
    RtfCharSpecial::KindCode outerMark_ = RtfCharSpecial::None;
};

}  // namespace folioport::rtf
