#pragma once

#include <string_view>

#include "components/rtf/words/Word.h"

namespace folioport::rtf {

class RtfReader;

/// Makes something of the tokens of one RTF group, a "destination". The word that opened the group is dealt with
/// already.
class RtfAbstractReader {
public:
    explicit RtfAbstractReader(RtfReader& reader, bool takesBytes = false) : takesBytes(takesBytes), reader_(reader) {}
    RtfAbstractReader(const RtfAbstractReader&) = delete;
    RtfAbstractReader& operator=(const RtfAbstractReader&) = delete;

    /// The group begins; its state may be changed.
    virtual void enterReader() {}
    /// False for a word that means nothing here. Character words then change the state of the group; a group that `\*`
    /// marks and such a word begins is skipped.
    virtual bool ExecuteCommand(const Word&, Number /*parameter*/) { return false; }
    virtual void ExecuteText(std::string_view /*text*/) {}
    /// Text as the file has it, in place of ExecuteText() for a reader that takes bytes.
    virtual void executeBytes(std::string_view /*text*/) {}
    /// The data of `\binN`.
    virtual void executeBinary(std::string_view /*data*/) {}
    /// The group ends, by its brace or with the file; its state is still there.
    virtual void ExitReader() {}

    const bool takesBytes;

protected:
    ~RtfAbstractReader() = default;

    RtfReader& reader_;
};

}  // namespace folioport::rtf
