#include <array>
#include <atomic>
#include <future>
#include <iostream>
#include <random>
#include <thread>

#include "interfaces/IKwOfficeFilesCache.h"
#include "tests/components/engine/EngineTest.h"

namespace folioport::engine {
namespace {

using namespace std::chrono_literals;

constexpr std::int32_t documentCount = 8;
constexpr int threadCount = 4;
#ifdef __SANITIZE_THREAD__
constexpr int stepCount = 1500;
#else
constexpr int stepCount = 4000;
#endif

struct DocumentScript {
    std::string_view text;
    bool givesPages = true;
};
constexpr std::array documentScripts{
    DocumentScript{"one\n"}, DocumentScript{"progress 300000\nwait 1\nprogress 900000\nfour\nfive\nsix\nseven\n"},
    DocumentScript{"wait 1\nfail 80040304\n", false}, DocumentScript{"one\ntwo\nbroken page\n", false},
    DocumentScript{"wait 2\ntwo\nthree\nfour\nfive\nsix\nseven\neight\nnine\nten\n"}};

/// Checks the events of every parse as they come.
class ParseJudge : public ParseListener {
public:
    explicit ParseJudge(const DocumentScript& script) : script_(script) {}

    void OnError(std::int32_t error) override {
        EXPECT_FALSE(script_.givesPages) << error;
        progress_ = 0;
    }
    void OnCompleteParseFile() override {
        EXPECT_TRUE(script_.givesPages);
        EXPECT_EQ(progress_, 1'000'000);
        progress_ = 0;
    }
    void OnProgressParseFile(std::int32_t, std::int32_t progress, std::int16_t&) override {
        EXPECT_LE(progress, 1'000'000);
        progress_ = progress;
    }

private:
    const DocumentScript& script_;
    std::atomic<std::int32_t> progress_ = 0;
};

class DocumentsUnderLoad : public EngineTest {
protected:
    struct Subscriber {
        std::unique_ptr<ParseJudge> judge;
        Subscription subscription;
    };

    DocumentsUnderLoad() {
        for (std::size_t script = 0; script < documentScripts.size(); ++script)
            write(source(script), documentScripts[script].text);
        engine_->SetOfficeFilesCache(cache_);
        engine_->SetAddParam("ThreadCount", 3);
    }

    static std::string source(std::size_t script) { return std::to_string(script) + ".txt"; }
    static std::size_t scriptOf(std::int32_t id) { return id % documentScripts.size(); }

    void add(std::int32_t id) {
        const auto document = create<IKwOfficeFile>("CKwOfficeFile");
        document->SetTempDirectory(path("temporary"));
        EXPECT_EQ(document->OpenFile(path(source(scriptOf(id))), {}), S_OK);
        auto judge = std::make_unique<ParseJudge>(documentScripts[scriptOf(id)]);
        Subscription subscription = document->Subscribe(*judge);
        cache_->AddFile(id, document);
        std::lock_guard lock(mutex_);
        subscribers_.push_back({std::move(judge), std::move(subscription)});
    }

    void convert(int seed) {
        TaskXml tasks;
        for (std::int32_t id = 0; id < documentCount; ++id) {
            if ((seed >> id) % 2 != 0) continue;
            tasks.add({id, path(source(scriptOf(id)))},
                      {{path("out") / (std::to_string(id) + ".pdf"), fileType::pdf},
                       {path("out") / (std::to_string(id) + ".docx"), fileType::docx}});
        }
        tasks.add({documentCount, path(source(0))}, {path("out/last.pdf"), fileType::pdf});
        EXPECT_EQ(engine_->Start(tasks.take()), S_OK);
        ++batchesStarted_;
    }

    void step(std::mt19937& random) {
        const auto id = static_cast<std::int32_t>(random() % documentCount);
        const auto document = cache_->GetFile(id);
        if (!document) return add(id);
        Ref<IKwUncompressedVideoFrame> frame;
        switch (random() % 12) {
            case 0: return add(id);
            case 1: cache_->RemoveFile(id); break;
            case 2: document->CloseFile(); break;
            case 3: document->OpenFile(path(source(scriptOf(id))), {}); break;
            case 4: document->StopParse(); break;
            case 5: cache_->SetMaxFilesStarted(1 + static_cast<std::int32_t>(random() % 5)); break;
            case 6:
                document->SuspendParse();
                std::this_thread::sleep_for(1ms);
                document->ResumeParse();
                break;
            case 7: convert(static_cast<int>(random() % 256)); break;
            case 8: engine_->Stop(); break;
            case 9: document->StartParse(); break;
            default:
                document->SetWidth(30);
                document->SetHeight(30);
                if (const std::int32_t count = document->GetPageCount()) {
                    document->ReadPage(static_cast<std::int32_t>(random() % count), frame);
                }
        }
    }

    Ref<IKwOfficeFilesCache> cache_ = create<IKwOfficeFilesCache>("CKwOfficeFilesCache");
    std::atomic<std::size_t> batchesStarted_ = 0;
    std::mutex mutex_;
    std::vector<Subscriber> subscribers_;
};

TEST_F(DocumentsUnderLoad, areSharedCleanly) {
    const int givenSeed = GTEST_FLAG_GET(random_seed);
    const int seed = givenSeed != 0 ? givenSeed : 7;
    SCOPED_TRACE("--gtest_random_seed=" + std::to_string(seed));
    std::filesystem::create_directory(path("out"));

    std::vector<std::future<void>> threads;
    for (int thread = 0; thread < threadCount; ++thread) {
        threads.push_back(std::async(std::launch::async, [&, thread] {
            std::mt19937 random(seed + thread);
            for (int number = 0; number < stepCount / threadCount; ++number) step(random);
        }));
    }
    for (const auto& thread : threads) {
        if (thread.wait_for(5min) == std::future_status::ready) continue;
        std::cerr << "It hangs; run again with --gtest_random_seed=" << seed << std::endl;
        std::abort();
    }
    for (std::int32_t id = 0; id < documentCount; ++id) {
        const auto document = cache_->GetFile(id);
        if (!document || document->Status() == IKwOfficeFile::closed) add(id);
    }
    convert(0);
    EXPECT_TRUE(client_.waitFor("end", batchesStarted_));
    engine_ = {};
    cache_ = {};
    subscribers_.clear();
    EXPECT_TRUE(std::filesystem::is_empty(path("temporary")));

    // Whatever was converted while others parsed, stopped and closed it is whole.
    for (std::int32_t id = 0; id < documentCount; ++id) {
        const std::string target = "out/" + std::to_string(id) + ".pdf";
        const DocumentScript& script = documentScripts[scriptOf(id)];
        EXPECT_EQ(exists(path(target)), script.givesPages);
        if (script.givesPages) {
            EXPECT_EQ(read(target), "%PDF-1.4\n" + std::string(script.text));
        }
    }
}

}  // namespace
}  // namespace folioport::engine
