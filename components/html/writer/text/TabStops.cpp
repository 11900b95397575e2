#include "components/html/writer/text/TabStops.h"

#include <algorithm>

namespace folioport::html::writer {

using document::RtfTab;

namespace {

bool stopsTabs(const RtfTab& stop) { return stop.Kind != RtfTab::Clear && stop.Kind != RtfTab::Bar; }
bool alignsRight(const RtfTab& stop) { return stop.Kind == RtfTab::Right || stop.Kind == RtfTab::Decimal; }

}  // namespace

TabStops::TabStops(const document::RtfParagraphProperty& property, std::int64_t start, std::int64_t end,
                   std::int64_t usual)
    : stops_(property.Tabs),
      start_(start),
      end_(end),
      usual_(usual),
      reached_(start + std::min<std::int64_t>(property.FirstIndent.value_or(0), 0)),
      firstLine_(reached_) {}

void TabStops::passText(std::string_view text, std::int64_t halfPoints) {
    constexpr std::int64_t twipsForHalfPoint = 4;  // a character is less than half as wide as its font is high
    const auto beginsCharacter = [](char byte) { return (byte & 0xC0) != 0x80; };
    const std::int64_t width = std::ranges::count_if(text, beginsCharacter) * halfPoints * twipsForHalfPoint;
    const std::int64_t before = std::min(width, roomBefore_);
    roomBefore_ -= before;
    reached_ += width - before;
}

const RtfTab* TabStops::passTab() {
    roomBefore_ = 0;
    if (reached_ < start_) {  // the indent of a hanging line is a stop too
        const auto isBefore = [&](const RtfTab& stop) {
            return stopsTabs(stop) && stop.Position > reached_ && stop.Position < start_;
        };
        if (std::ranges::none_of(stops_, isBefore)) hanging_ = start_ - firstLine_;
        reached_ = start_;
        return nullptr;
    }
    const RtfTab *first = nullptr, *passed = nullptr;
    for (const RtfTab& stop : stops_) {
        if (!stopsTabs(stop) || stop.Position <= start_) continue;
        if (!first) first = &stop;
        if (stop.Position > reached_) {
            const std::int64_t way = *stop.Position - reached_;
            if (stop.Kind != RtfTab::Left) roomBefore_ = stop.Kind == RtfTab::Centre ? way / 2 : way;
            reached_ = *stop.Position;
            if (distance_ == 0 && !isAtEnd(*first)) distance_ = *first->Position - start_;
            return &stop;
        }
        passed = &stop;
    }
    // A text may fill its lines, and still a page number belongs at the end.
    return passed && isAtEnd(*passed) ? passed : nullptr;
}

// A tab that led to a hanging indent wants no stop before it.
std::int64_t TabStops::distance() const {
    return hanging_ > (distance_ > 0 ? distance_ : usual_) ? hanging_ : distance_;
}

bool TabStops::isAtEnd(const RtfTab& stop) const {
    if (alignsRight(stop)) return stop.Position >= end_ - end_ / 10;
    if (!stop.Leader.isOn() || stop.Position < end_ - end_ / 5) return false;
    const auto next = std::ranges::find(stops_, stop.Position, &RtfTab::Position) + 1;
    return next != stops_.end() && alignsRight(*next);
}

}  // namespace folioport::html::writer
