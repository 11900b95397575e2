#pragma once

#include <string>

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Appends the text of a group to a string.
class TextReader final : public RtfAbstractReader {
public:
    TextReader(RtfReader& reader, std::string& target) : RtfAbstractReader(reader), target_(target) {}

    bool ExecuteCommand(const Word& word, Number) override {
        if (word.table != Table::Special) return false;
        target_ += specialCharacters[word.field].text;
        return true;
    }
    void ExecuteText(std::string_view text) override { target_ += text; }

private:
    std::string& target_;
};

inline bool readText(RtfReader& reader, std::string& target) {
    TextReader text(reader, target);
    return reader.StartSubReader(text);
}

}  // namespace folioport::rtf
