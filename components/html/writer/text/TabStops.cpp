#include "components/html/writer/text/TabStops.h"

#include <algorithm>

namespace folioport::html::writer {

using document::RtfTab;

TabStops::TabStops(const document::RtfParagraphProperty& property, std::int64_t start, std::int64_t end)
    : stops_(property.Tabs),
      start_(start),
      end_(end),
      reached_(start + std::min<std::int64_t>(property.FirstIndent.value_or(0), 0)) {}

void TabStops::passText(std::string_view text, std::int64_t halfPoints) {
    constexpr std::int64_t twipsForHalfPoint = 4;  // a character is less than half as wide as its font is high
    const auto beginsCharacter = [](char byte) { return (byte & 0xC0) != 0x80; };
    reached_ += std::ranges::count_if(text, beginsCharacter) * halfPoints * twipsForHalfPoint;
}

bool TabStops::passTab() {
    if (reached_ < start_) {  // the indent of a hanging line is a stop too
        reached_ = start_;
        return false;
    }
    bool leadsToEnd = false;  // as does one behind a text that fills its lines
    for (const RtfTab& stop : stops_) {
        if (stop.Kind == RtfTab::Clear || stop.Kind == RtfTab::Bar || stop.Position <= start_) continue;
        leadsToEnd = isAtEnd(stop);
        if (distance_ == 0 && !leadsToEnd) distance_ = *stop.Position - start_;
        if (stop.Position <= reached_) continue;
        reached_ = *stop.Position;
        break;
    }
    return leadsToEnd;
}

bool TabStops::isAtEnd(const RtfTab& stop) const {
    return stop.Kind == RtfTab::Right && stop.Position >= end_ - end_ / 10;
}

}  // namespace folioport::html::writer
