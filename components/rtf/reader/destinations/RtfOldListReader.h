#pragma once

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Reads `\pn`, the numbering that a paragraph carries itself.
class RtfOldListReader final : public RtfAbstractReader {
public:
    RtfOldListReader(RtfReader& reader, RtfOldList& list) : RtfAbstractReader(reader), list_(list) {}

    void enterReader() override { reader_.state().character = {}; }
    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExitReader() override { list_.CharProperty = *reader_.state().character; }

private:
    RtfOldList& list_;
};

}  // namespace folioport::rtf
