#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwXMLOfficeSource.h"
#include "tests/components/engine/EngineTest.h"

namespace folioport::engine {

/// Keeps what a page source tells, in words: "page", "progress 500000", "watermark", "complete", "error".
class SourceLog : public SourceListener {
public:
    std::function<void()> atEvent = [] {};
    std::int16_t cancel = 0;

    void OnError(std::int32_t) override { add("error"); }
    void OnComplete() override { add("complete"); }
    void OnProgress(std::int32_t, std::int32_t progress, std::int16_t& answer) override {
        answer = cancel;
        add("progress " + std::to_string(progress));
    }
    void OnCompletePage() override { add("page"); }
    void OnUpdateWM() override { add("watermark"); }

    /// All events since the last call.
    std::vector<std::string> take();
    /// False after a minute without the event.
    bool waitFor(const std::string& event);

private:
    void add(const std::string& event);

    std::mutex mutex_;
    std::condition_variable added_;
    std::vector<std::string> events_;
};

/// Documents in a cache that parses none by itself, and a page source over it.
class SourceTest : public EngineTest {
protected:
    SourceTest();

    /// Adds a document under the next id, from 0; its lines are pages, or commands of the fake formats.
    Ref<IKwOfficeFile> add(const std::string& lines, const std::string& extension = ".pdf");
    Ref<IKwOfficeFile> addParsed(const std::string& lines);
    static void parse(IKwOfficeFile& document);

    /// The text on a page; empty when there is none.
    static std::string textOn(IKwXMLOfficeSource& source, std::int32_t page);
    std::int32_t lastErrorId() const;
    std::string reason() const { return source_.as<IKwLastError>()->LastError(); }

    Ref<IKwOfficeFilesCache> cache_ = create<IKwOfficeFilesCache>("CKwOfficeFilesCache");
    Ref<IKwXMLOfficeSource> source_ = create<IKwXMLOfficeSource>("CKwXMLSingleOfficeSource");
    SourceLog heard_;
    Subscription hearing_ = source_->Subscribe(heard_);
};

}  // namespace folioport::engine
