/*
 * Turns the reports of a load and a layout into events for parse listeners. It remembers how many
 * pages and how much progress it has told, so each page is told once and progress only rises. If a
 * layout follows, the load fills the first half and the layout the second.
 */
#include "components/dispatch/opened/ParseEvents.h"

namespace folioport::dispatch {

void ParseEvents::finish() {
    for (const std::int32_t count = countPages_(); toldPages_ < count && !stop_.stop_requested();) {
        tellPage();
        // With 4 pages of which 1 was told before, the steps are 2/4, 3/4 and the whole. The
        // product is made in 64 bits so that many pages can't overflow it.
        tellProgress(static_cast<std::int32_t>(std::int64_t{toldPages_} * wholeProgress / count));
    }
}

void ParseEvents::OnProgressEx(std::int32_t, std::int32_t percent, std::int16_t& cancel) {
    tellNewPages();
    tellProgress(needsLayout_ ? percent / 2 : percent);
    if (stop_.stop_requested()) cancel = 1;
}

void ParseEvents::OfLayout::OnProgress(std::int32_t percent) {
    events_.tellProgress(wholeProgress / 2 + percent * (progressPerPercent / 2));
}

void ParseEvents::OfLayout::OnProgressPage(std::int32_t percent) {
    events_.tell([&](ParseListener& listener) { listener.OnProgressParsePage(percent); });
}

void ParseEvents::tellPage() {
    ++toldPages_;
    tell([](ParseListener& listener) { listener.OnCompleteParsePage(); });
}

void ParseEvents::tellNewPages() {
    for (const std::int32_t count = countPages_(); toldPages_ < count && !stop_.stop_requested();) tellPage();
}

void ParseEvents::tellProgress(std::int32_t progress) {
    if (progress <= toldProgress_) return;
    toldProgress_ = progress;
    std::int16_t cancel = 0;
    tell([&](ParseListener& listener) { listener.OnProgressParseFile(0, progress, cancel); });
    // OnProgressEx() checks for the stop after this, so a listener's cancel reaches the load
    // within the same report.
    if (cancel != 0) stop_.request_stop();
}

}  // namespace folioport::dispatch
