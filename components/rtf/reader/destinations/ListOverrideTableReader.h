/*
 * Declares the readers for list overrides, nested as classes the way their groups lie in each
 * other. The inner two write into objects that belong to the reader that starts them.
 */
#pragma once

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Reads `\listoverridetable`.
class ListOverrideTableReader final : public RtfAbstractReader {
public:
    class ListOverrideReader;

    using RtfAbstractReader::RtfAbstractReader;

    bool ExecuteCommand(const Word& word, Number parameter) override;
};

class ListOverrideTableReader::ListOverrideReader final : public RtfAbstractReader {
public:
    class lfolevelReader;

    ListOverrideReader(RtfReader& reader, RtfListOverrideProperty& listOverride)
        : RtfAbstractReader(reader), override_(listOverride) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;

private:
    // A local of the table reader, which adds it to the document after the group; it must outlive
    // this reader.
    RtfListOverrideProperty& override_;
};

class ListOverrideTableReader::ListOverrideReader::lfolevelReader final : public RtfAbstractReader {
public:
    lfolevelReader(RtfReader& reader, RtfListOverrideProperty::Level& level)
        : RtfAbstractReader(reader), level_(level) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;

private:
    // A local of the override's reader, which has set its LevelIndex already and adds it to the
    // levels afterwards.
    RtfListOverrideProperty::Level& level_;
};

}  // namespace folioport::rtf
