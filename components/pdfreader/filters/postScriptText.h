#pragma once

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// The source's PostScript text and a line for `filter`, which interpreters have from `leastLevel` on.
inline std::optional<std::string> postScriptText(const Stream& source, int level, std::string_view indent,
                                                 std::string_view filter, int leastLevel = 2) {
    std::optional<std::string> text = level >= leastLevel ? source.postScriptFilterText(level, indent) : std::nullopt;
    if (text) text->append(indent).append(filter).append(" filter\n");
    return text;
}

}  // namespace folioport::pdfreader
