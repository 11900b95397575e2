/*
 * Gives the engine's tests a client that records events as words and a fixture that runs batches
 * in a folder of its own. The engine calls the client from its threads, so the lists are kept
 * under one mutex, and each new event wakes those in waitFor(). run() clears the record, starts a
 * batch and waits for "end"; convert() builds on it for a single file.
 */
#include "tests/components/engine/EngineTest.h"

#include <algorithm>
#include <cstdio>

#include "interfaces/IOfficeUtils.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"

namespace folioport::engine {

void Client::OnError(std::int32_t error, std::int32_t id) {
    char code[16];
    std::snprintf(code, sizeof code, "%08x", static_cast<unsigned>(error));
    add("error " + std::to_string(id) + " " + code);
}

void Client::OnErrorWide(const std::string& description, std::int16_t& cancel) {
    {
        std::lock_guard lock(mutex_);
        descriptions_.push_back(description);
    }
    // The lock is released by now, since the answer may run a test's code that takes long, drops
    // the engine or reads this client.
    cancel = answer();
}

void Client::OnComplete() {
    // Comes before "end" is recorded, so whoever has waited for "end" knows that this hook is
    // through and no longer uses the test's variables.
    atEnd();
    add("end");
}

std::vector<std::string> Client::events() const {
    std::lock_guard lock(mutex_);
    return events_;
}

std::vector<std::string> Client::events(std::string_view kind) const {
    std::vector<std::string> found = events();
    std::erase_if(found, [&](const std::string& event) { return !event.starts_with(kind); });
    // Tasks may end in any order on several threads; sorting makes the result comparable. It sorts
    // as text, so "complete 10" comes before "complete 2".
    std::ranges::sort(found);
    return found;
}

std::vector<std::string> Client::descriptions() const {
    std::lock_guard lock(mutex_);
    return descriptions_;
}

bool Client::waitFor(const std::string& event, std::size_t count) {
    std::unique_lock lock(mutex_);
    return changed_.wait_for(lock, std::chrono::minutes(1),
                             [&] { return static_cast<std::size_t>(std::ranges::count(events_, event)) >= count; });
}

void Client::clear() {
    std::lock_guard lock(mutex_);
    events_.clear();
    descriptions_.clear();
}

void Client::add(std::string event) {
    std::lock_guard lock(mutex_);
    events_.push_back(std::move(event));
    changed_.notify_all();
}

EngineTest::EngineTest() {
    log_ = create<ICallLog>("CCallLog");
    // Tests wait for the first call in the log, and one left from before would end that wait too
    // soon.
    log_->clear();
    engine_ = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    subscription_ = engine_->Subscribe(client_);
    // Apart from sources and results, so that a test can ask whether the engine left anything in
    // it.
    std::filesystem::create_directory(path("temporary"));
    engine_->SetTempDirectory(path("temporary"));
}

std::filesystem::path EngineTest::write(const std::string& name, std::string_view content) {
    std::filesystem::create_directories(path(name).parent_path());
    writeFile(path(name), content);
    return path(name);
}

std::string EngineTest::read(const std::string& name) const { return readFile(path(name)); }

std::string EngineTest::mainPart(const std::filesystem::path& docx) {
    Ref<IKwArchive> archive;
    if (create<IOfficeUtils2>("COfficeUtils")->OpenArchive(docx, archive) != S_OK) return {};
    return archive->LoadFile("word/document.xml", 1'000'000).value_or("");
}

std::string EngineTest::convert(const std::string& source, const std::string& target, OfficeFileType type,
                                std::string_view options) {
    TaskXml tasks;
    tasks.add({0, path(source)}, {path(target), type, options});
    run(tasks.take());
    for (const std::string& event : client_.events()) {
        if (event.starts_with("complete") || event.starts_with("error")) return event;
    }
    return "nothing";
}

void EngineTest::run(const std::string& taskXml) {
    // An "end" from an earlier batch would satisfy the wait below at once.
    client_.clear();
    // A failed ASSERT leaves only this function; convert() goes on and answers from the events
    // there are.
    ASSERT_EQ(engine_->Start(taskXml), S_OK);
    ASSERT_TRUE(client_.waitFor("end"));
}

}  // namespace folioport::engine
