#pragma once

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Reads one element of an equation, and with it those inside.
class RtfMathReader final : public RtfAbstractReader {
public:
    RtfMathReader(RtfReader& reader, RtfMath& math);

    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExecuteText(std::string_view text) override;

    /// The alignment of a paragraph for an equation that has it for itself, else unset.
    Number alignment() const;

private:
    bool readElement(const Word& word);

    RtfMath& math_;
    Number justification_;
};

/// Reads `\mmathPr`, the settings for all equations.
class RtfMathPropReader final : public RtfAbstractReader {
public:
    using RtfAbstractReader::RtfAbstractReader;

    bool ExecuteCommand(const Word& word, Number parameter) override;
};

}  // namespace folioport::rtf
