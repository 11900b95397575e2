#pragma once

#include <cstdint>
#include <functional>
#include <stop_token>

#include "interfaces/IKwOfficeFile.h"

namespace folioport::dispatch {

/// Tells the listeners how far one parse is, from what its load and its layout report on its thread. Nothing comes
/// after a stop, and a listener's cancel is one.
class ParseEvents : public ProgressListener {
public:
    /// `countPages` answers how many there are by now. When the load isn't to give them, it fills only the first half
    /// of the progress.
    ParseEvents(const Listeners<ParseListener>& listeners, std::stop_source stop,
                std::function<std::int32_t()> countPages, bool needsLayout)
        : listeners_(listeners),
          stop_(std::move(stop)),
          countPages_(std::move(countPages)),
          needsLayout_(needsLayout) {}

    ViewerListener& ofLayout() { return layout_; }
    /// Tells of the pages that nobody has heard of, each with its progress.
    void finish();

    void OnProgressEx(std::int32_t id, std::int32_t percent, std::int16_t& cancel) override;

private:
    class OfLayout : public ViewerListener {
    public:
        explicit OfLayout(ParseEvents& events) : events_(events) {}

        void OnComplete(HRESULT) override {}
        void OnProgress(std::int32_t percent) override;
        void OnProgressPage(std::int32_t percent) override;
        void OnCompletePage() override { events_.tellNewPages(); }

    private:
        ParseEvents& events_;
    };

    template <class Event>
    void tell(Event&& event) const {
        if (!stop_.stop_requested()) listeners_.notify(event);
    }
    void tellPage();
    void tellNewPages();
    void tellProgress(std::int32_t progress);

    const Listeners<ParseListener>& listeners_;
    std::stop_source stop_;
    const std::function<std::int32_t()> countPages_;
    const bool needsLayout_;
    OfLayout layout_{*this};
    std::int32_t toldPages_ = 0;
    std::int32_t toldProgress_ = 0;
};

}  // namespace folioport::dispatch
