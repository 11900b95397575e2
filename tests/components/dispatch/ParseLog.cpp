#include "tests/components/dispatch/ParseLog.h"

#include <algorithm>
#include <array>
#include <cstdio>

namespace folioport::dispatch {

void ParseLog::OnError(std::int32_t error) {
    std::array<char, 16> code{};
    std::snprintf(code.data(), code.size(), "%08x", static_cast<unsigned>(error));
    add(std::string("error ") + code.data());
}

std::vector<std::string> ParseLog::events() const {
    std::lock_guard lock(mutex_);
    return events_;
}

bool ParseLog::waitFor(const std::string& start) {
    std::unique_lock lock(mutex_);
    return added_.wait_for(lock, std::chrono::minutes(1), [&] {
        return std::ranges::any_of(events_, [&](const std::string& event) { return event.starts_with(start); });
    });
}

void ParseLog::clear() {
    std::lock_guard lock(mutex_);
    events_.clear();
}

void ParseLog::add(const std::string& event) {
    atEvent(event);
    std::lock_guard lock(mutex_);
    events_.push_back(event);
    added_.notify_all();
}

}  // namespace folioport::dispatch
