#pragma once

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Reads `\info`: what the document says about itself.
class RtfInfoReader final : public RtfAbstractReader {
public:
    using RtfAbstractReader::RtfAbstractReader;

    bool ExecuteCommand(const Word& word, Number parameter) override;

private:
    RtfTime* time_ = nullptr;  // that was named last
};

}  // namespace folioport::rtf
