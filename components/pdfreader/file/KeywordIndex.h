#pragma once

#include <array>
#include <vector>

#include "components/pdfreader/streams/BaseStream.h"

namespace folioport::pdfreader {

enum class FileKeyword { obj, endobj, endstream, trailer };

/// Where the keywords of a damaged file stand, found in one pass so that no search crosses the same bytes again.
class KeywordIndex {
public:
    explicit KeywordIndex(const BaseStream& file);

    /// The first at or after `position`, also within a word or stream data; the end of the file when there is none.
    std::int64_t next(FileKeyword keyword, std::int64_t position) const;

private:
    void search(std::string_view text, std::size_t known, std::int64_t textPosition);

    std::array<std::vector<std::int64_t>, 4> positions_;
    std::int64_t end_;
};

}  // namespace folioport::pdfreader
