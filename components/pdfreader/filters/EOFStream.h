#pragma once

#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// Stands for a filter that can't be made: it is empty and has failed.
class EOFStream final : public FilterStream {
public:
    using FilterStream::FilterStream;

    bool failed() const override { return true; }
    std::optional<std::string> postScriptFilterText(int, std::string_view) const override { return std::nullopt; }
    bool producesBinary(bool) const override { return false; }

private:
    Bytes nextBlock() override { return {}; }
    void reset() override {}
};

}  // namespace folioport::pdfreader
