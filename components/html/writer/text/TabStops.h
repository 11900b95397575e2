#pragma once

#include <cstdint>
#include <string_view>

#include "document/model/RtfDocument.h"

namespace folioport::html::writer {

/// Follows the tabs of a paragraph as it is written. A browser only has stops at equal distances, so these become the
/// way to the document's first one; what follows a stop where lines end is moved there.
class TabStops {
public:
    /// All in twips: where the paragraph's text begins, and where lines end.
    TabStops(const document::RtfParagraphProperty& property, std::int64_t start, std::int64_t end);

    void beginLine() { reached_ = start_; }
    /// Widths are estimated, which is enough to tell the stops that lie behind a text from those before it.
    void passText(std::string_view text, std::int64_t halfPoints);
    /// True when the tab leads to the end of the line.
    bool passTab();

    /// The distance that the tabs so far want; 0 for the usual one.
    std::int64_t distance() const { return distance_; }

private:
    bool isAtEnd(const document::RtfTab& stop) const;

    const document::RtfTabs& stops_;
    std::int64_t start_, end_, reached_;
    std::int64_t distance_ = 0;
};

}  // namespace folioport::html::writer
