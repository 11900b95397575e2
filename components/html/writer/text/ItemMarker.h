#pragma once

#include <cstdint>
#include <string_view>

#include "document/model/seen/SeenStory.h"

namespace folioport::html::writer {

/// How a browser can show the number of a list item.
struct ItemMarker {
    static constexpr std::string_view off = "none";

    std::string_view element;  // "ul" or "ol"
    std::string_view type;     // its list-style-type; `off` when a browser's would differ from the document's
    std::int64_t number = 0;   // when it counts

    static ItemMarker of(const document::RtfDocument& document, const document::SeenParagraph& paragraph);
};

}  // namespace folioport::html::writer
