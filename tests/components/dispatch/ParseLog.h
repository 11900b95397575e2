#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "interfaces/IKwOfficeFile.h"

namespace folioport::dispatch {

/// Keeps what a parse tells, in words: "page", "progress 500000", "complete", "error 80040304".
class ParseLog : public ParseListener {
public:
    std::function<void(const std::string& event)> atEvent = [](const std::string&) {};

    void OnError(std::int32_t error) override;
    void OnCompleteParseFile() override { add("complete"); }
    void OnProgressParseFile(std::int32_t, std::int32_t progress, std::int16_t&) override {
        add("progress " + std::to_string(progress));
    }
    void OnCompleteParsePage() override { add("page"); }

    std::vector<std::string> events() const;
    /// Waits until an event that begins so has come; false after a minute.
    bool waitFor(const std::string& start);
    void clear();

private:
    void add(const std::string& event);

    mutable std::mutex mutex_;
    std::condition_variable added_;
    std::vector<std::string> events_;
};

}  // namespace folioport::dispatch
