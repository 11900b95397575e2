#pragma once

#include "components/rtf/reader/RtfReader.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {

/// Reads `\stylesheet` only for the character style of links: text repeats what its styles say.
class StyleSheetReader final : public RtfAbstractReader {
public:
    using RtfAbstractReader::RtfAbstractReader;

    void enterReader() override { reader_.state().character = {}; }
    bool ExecuteCommand(const Word& word, Number) override { return word.id != "cs"_word && reader_.Skip(); }
    void ExecuteText(std::string_view text) override {
        if (trim(text) == "Hyperlink;") reader_.linkStyle = reader_.state().character;
    }
};

}  // namespace folioport::rtf
