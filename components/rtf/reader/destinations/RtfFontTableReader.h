#pragma once

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Reads `\fonttbl`. Each entry ends with a semicolon; it may have a group of its own.
class RtfFontTableReader final : public RtfAbstractReader {
public:
    using RtfAbstractReader::RtfAbstractReader;

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExecuteText(std::string_view text) override;
    void ExitReader() override;

private:
    RtfFont font_;
};

}  // namespace folioport::rtf
