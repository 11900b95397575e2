#include "tests/fakes/CCallLog.h"

#include <mutex>
#include <utility>

namespace folioport {

namespace {

std::mutex mutex;
auto& lines = *new std::vector<std::string>;  // outlives the workers of an engine that was released in an event

}  // namespace

std::vector<std::string> CCallLog::calls() const {
    std::lock_guard lock(mutex);
    return lines;
}

void CCallLog::clear() {
    std::lock_guard lock(mutex);
    lines.clear();
}

void CCallLog::add(std::string call) {
    std::lock_guard lock(mutex);
    lines.push_back(std::move(call));
}

}  // namespace folioport
