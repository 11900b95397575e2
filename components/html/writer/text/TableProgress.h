#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "components/html/writer/text/Tracks.h"

namespace folioport::html::writer {

/// What the parts of a table share while it is written. What only the last one decides stays blank until then.
struct TableProgress {
    Tracks columns;
    std::string_view group;                           // "thead" or "tbody", whichever is open
    std::map<std::int64_t, std::int64_t> wordWidths;  // of the longest word in each column, in twips; for books
    std::string tableClass;
    std::map<std::pair<std::int64_t, std::int64_t>, std::string> columnSpans;  // by the first column and their count
};

}  // namespace folioport::html::writer
