#pragma once

#include <cstdint>
#include <string_view>

#include "document/model/RtfDocument.h"

namespace folioport::html::writer {

/// Follows the tabs of a paragraph as it is written. A browser only has stops at equal distances, so these become the
/// way to the document's first one; what follows a stop where lines end is moved there.
class TabStops {
public:
    /// All in twips: where the paragraph's text begins, where lines end, and the usual distance of stops.
    TabStops(const document::RtfParagraphProperty& property, std::int64_t start, std::int64_t end, std::int64_t usual);

    void beginLine() { reached_ = start_, roomBefore_ = 0; }
    /// Widths are estimated, which is enough to tell the stops that lie behind a text from those before it.
    void passText(std::string_view text, std::int64_t halfPoints);
    /// The stop that the tab leads to; null for one that the paragraph doesn't name.
    const document::RtfTab* passTab();
    /// Whether text at the stop ends where lines do. A leader before such text belongs to it.
    bool isAtEnd(const document::RtfTab& stop) const;

    /// The distance that the tabs so far want; 0 for the usual one.
    std::int64_t distance() const;

private:
    const document::RtfTabs& stops_;
    std::int64_t start_, end_, usual_, reached_, firstLine_;
    std::int64_t roomBefore_ = 0;  // that text at the latest stop fills to its left
    std::int64_t distance_ = 0, hanging_ = 0;
};

}  // namespace folioport::html::writer
