#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "interfaces/IKwOfficeUniversalConverter.h"
#include "interfaces/TaskXml.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/object/create.h"
#include "tests/fakes/ICallLog.h"

namespace folioport::engine {

/// Keeps what an engine tells, in words: "start 1", "complete 1", "error 1 80040303", "progress 500000", "end".
class Client : public BatchListener {
public:
    std::function<std::int16_t()> answer = [] { return std::int16_t{0}; };  // to an error
    std::function<void()> atEnd = [] {};

    void OnProcess(std::int32_t percent) override { add("progress " + std::to_string(percent)); }
    void OnError(std::int32_t error, std::int32_t id) override;
    void OnErrorWide(const std::string& description, std::int16_t& cancel) override;
    void OnDestinationFileStart(std::int32_t id) override { add("start " + std::to_string(id)); }
    void OnDestinationFileComplete(std::int32_t id) override { add("complete " + std::to_string(id)); }
    void OnComplete() override;

    std::vector<std::string> events() const;
    /// Those that begin with `kind`, sorted.
    std::vector<std::string> events(std::string_view kind) const;
    std::vector<std::string> descriptions() const;
    /// Waits until an event has come `count` times since the last clear(); false after a minute.
    bool waitFor(const std::string& event, std::size_t count = 1);
    void clear();

private:
    void add(std::string event);

    mutable std::mutex mutex_;
    std::condition_variable changed_;
    std::vector<std::string> events_;
    std::vector<std::string> descriptions_;
};

/// An engine and a folder for its files.
class EngineTest : public testing::Test {
protected:
    EngineTest();

    std::filesystem::path write(const std::string& name, std::string_view content);
    std::string read(const std::string& name) const;
    std::filesystem::path path(const std::string& name) const { return folder_.path() / name; }
    /// The text of a DOCX's main part; empty when it can't be read.
    static std::string mainPart(const std::filesystem::path& docx);

    /// Converts one file and answers "complete 0" or "error 0 CODE".
    std::string convert(const std::string& source, const std::string& target, OfficeFileType type = -1,
                        std::string_view options = {});
    /// Runs a batch to its end.
    void run(const std::string& taskXml);

    TemporaryFolder folder_{std::filesystem::path()};
    Client client_;
    Ref<IKwOfficeUniversalConverter> engine_;
    Subscription subscription_;
    Ref<ICallLog> log_;
};

}  // namespace folioport::engine
