/*
 * Declares the readers for the list table, with lists, their levels and the bullet pictures as
 * nested classes. Results go into the document or into an object of the reader that started the
 * group, so the readers themselves hold no more than references.
 */
#pragma once

#include "components/rtf/reader/RtfReader.h"

namespace folioport::rtf {

/// Reads `\listtable`.
class ListTableReader final : public RtfAbstractReader {
public:
    class ListPictureReader;
    class ListReader;

    using RtfAbstractReader::RtfAbstractReader;

    bool ExecuteCommand(const Word& word, Number parameter) override;
};

/// The pictures that serve as bullets.
class ListTableReader::ListPictureReader final : public RtfAbstractReader {
public:
    using RtfAbstractReader::RtfAbstractReader;

    bool ExecuteCommand(const Word& word, Number parameter) override;
};

class ListTableReader::ListReader final : public RtfAbstractReader {
public:
    class ListLevelReader;

    ListReader(RtfReader& reader, RtfListProperty& list) : RtfAbstractReader(reader), list_(list) {}

    bool ExecuteCommand(const Word& word, Number parameter) override;

private:
    // A local of the table reader, which moves it into the document after the group.
    RtfListProperty& list_;
};

// Also started by the reader of list overrides for a `\listlevel` there, so it must not rely on a
// list round it. LevelIndex is left to whoever starts it.
class ListTableReader::ListReader::ListLevelReader final : public RtfAbstractReader {
public:
    ListLevelReader(RtfReader& reader, RtfListLevelProperty& level) : RtfAbstractReader(reader), level_(level) {}

    // Clears the inherited character formatting; without that, ExitReader() would copy it into the
    // level.
    void enterReader() override;
    bool ExecuteCommand(const Word& word, Number parameter) override;
    void ExitReader() override;

private:
    RtfListLevelProperty& level_;
};

}  // namespace folioport::rtf
