#pragma once

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Reads `\colortbl`. Each semicolon ends an entry, and an entry may be empty.
class RtfColorTableReader final : public RtfAbstractReader {
public:
    using RtfAbstractReader::RtfAbstractReader;

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExecuteText(std::string_view text) override;

private:
    std::optional<RtfColor> color_;
};

}  // namespace folioport::rtf
