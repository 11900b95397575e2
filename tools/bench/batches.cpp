#include "tools/bench/batches.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <future>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "interfaces/IKwOfficeUniversalConverter.h"
#include "interfaces/TaskXml.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/create.h"
#include "platform/text/utf8.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {
namespace {

/// One way through the engine, taken by all files with the source's extension.
struct Road {
    const char* name;
    std::string_view source;
    OfficeFileType target;
    std::string_view options;
    OfficeFileType between = fileType::unknown;  // the road starts from what the files become in this format
};

constexpr Road roads[] = {
    {"DOCX copied", "docx", fileType::docx, ""},
    {"DOCX into the pivot and back", "docx", fileType::docx, "<AddObjects/>"},
    {"DOCX, pictures out", "docx", fileType::picturesFolder, ""},
    {"DOCX to RTF", "docx", fileType::rtf, ""},
    {"RTF to DOCX", "rtf", fileType::docx, ""},
    {"FB2 to DOCX", "fb2", fileType::docx, ""},
    {"DOCX to TXT", "docx", fileType::txt, ""},
    {"DOCX to HTML", "docx", fileType::html, ""},
    {"DOCX to MHT", "docx", fileType::mht, ""},
    {"DOCX to EPUB", "docx", fileType::epub, ""},
    {"TXT made of DOCX, to DOCX", "docx", fileType::docx, "", fileType::txt},
    {"HTML made of DOCX, to DOCX", "docx", fileType::docx, "", fileType::html},
    {"MHT made of DOCX, to DOCX", "docx", fileType::docx, "", fileType::mht},
    {"EPUB to DOCX", "epub", fileType::docx, ""},
    {"EPUB to HTML", "epub", fileType::html, ""},
    {"DOCX to PDF", "docx", fileType::pdf, ""},
    {"RTF to PDF", "rtf", fileType::pdf, ""},
    {"FB2 to PDF", "fb2", fileType::pdf, ""},
    {"PDF to PNG", "pdf", fileType::png, ""},
    {"PDF to PDF, written anew", "pdf", fileType::pdf, "<PDFOptions><Outline/></PDFOptions>"},
    {"PDF, pictures out", "pdf", fileType::picturesFolder, ""},
};

struct Files {
    std::vector<std::filesystem::path> paths;
    std::uintmax_t size = 0;
};

/// Reads each file once, so that every road finds them all in memory.
Files findFiles(const std::filesystem::path& folder, std::string_view extension) {
    const std::string suffix = std::string(".").append(extension);
    Files files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file() || entry.path().extension() != suffix) continue;
        files.paths.push_back(entry.path());
        files.size += readFile(entry.path()).size();
    }
    std::ranges::sort(files.paths);
    return files;
}

class Listener : public BatchListener {
public:
    void OnError(std::int32_t, std::int32_t) override { ++failures; }
    void OnComplete() override { ended.set_value(); }

    int failures = 0;
    std::promise<void> ended;
};

std::string extensionOf(OfficeFileType type) { return lowerCase(fileType::nameOf(type)); }

struct Outcome {
    int failures;
    double seconds;
};

Outcome convertAll(const Files& files, const std::filesystem::path& folder, OfficeFileType type,
                   std::string_view options, int threadCount) {
    TaskXml tasks;
    for (std::int32_t id = 0; const auto& file : files.paths) {
        tasks.add({id, file}, {folder / (std::to_string(id) + '.' + extensionOf(type)), type, options});
        ++id;
    }
    const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    if (!engine) throw std::runtime_error("the engine's library is missing");
    Listener listener;
    const Subscription subscription = engine->Subscribe(listener);
    engine->SetAddParam("ThreadCount", threadCount);

    const auto start = std::chrono::steady_clock::now();
    engine->Start(tasks.take());
    listener.ended.get_future().wait();
    return {listener.failures, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count()};
}

void measure(const Road& road, const Files& files, int threadCount) {
    const TemporaryFolder folder{std::filesystem::path()};
    const auto [failures, seconds] = convertAll(files, folder.path(), road.target, road.options, threadCount);
    std::printf("%-30s %7d %6zu %6d %8.0f %7.1f %7.0f\n", road.name, threadCount, files.paths.size(), failures,
                files.paths.size() / seconds, files.size / seconds / 1e6, peakMemory());
}

}  // namespace

bool measureBatches(const std::filesystem::path& folder) {
    std::printf("%-30s %7s %6s %6s %8s %7s %7s\n", "through the engine", "threads", "files", "failed", "files/s",
                "MB/s", "peak MB");
    const int all = std::max(1, static_cast<int>(std::thread::hardware_concurrency()));
    bool isComplete = true;
    for (const Road& road : roads) {
        const TemporaryFolder made{std::filesystem::path()};
        Files files = findFiles(folder, road.source);
        if (road.between != fileType::unknown && !files.paths.empty()) {
            isComplete &= inOwnProcess([&] { convertAll(files, made.path(), road.between, "", all); });
            files = findFiles(made.path(), extensionOf(road.between));
        }
        if (files.paths.empty()) continue;
        for (const int threadCount : {1, all}) {
            isComplete &= inOwnProcess([&] { measure(road, files, threadCount); });
        }
    }
    return isComplete;
}

}  // namespace folioport::tools
