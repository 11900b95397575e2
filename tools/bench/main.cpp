#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <future>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "interfaces/IKwOfficeUniversalConverter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/create.h"
#include "tools/TaskXml.h"

namespace folioport {
namespace {

/// One way through the engine, taken by all files with the source's extension.
struct Road {
    const char* name;
    std::string_view source;
    std::string_view target;  // extension
    OfficeFileType targetType;
    std::string_view options;
};

constexpr Road roads[] = {
    {"copy", "docx", "docx", fileType::docx, ""},
    {"into the pivot and back", "docx", "docx", fileType::docx, "<AddObjects/>"},
    {"pictures out", "docx", "pictures", fileType::picturesFolder, ""},
    {"DOCX to RTF", "docx", "rtf", fileType::rtf, ""},
    {"RTF to DOCX", "rtf", "docx", fileType::docx, ""},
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

void measure(const Road& road, const Files& files, int threadCount) {
    const TemporaryFolder folder{std::filesystem::path()};
    TaskXml tasks;
    for (std::int32_t id = 0; const auto& file : files.paths) {
        const auto target = folder.path() / (std::to_string(id) + "." + std::string(road.target));
        tasks.add(id++, file, target, road.targetType, road.options);
    }
    const auto engine = create<IKwOfficeUniversalConverter>("CKwOfficeUniversalConverter");
    if (!engine) std::exit(1);
    Listener listener;
    const Subscription subscription = engine->Subscribe(listener);
    engine->SetAddParam("ThreadCount", threadCount);

    const auto start = std::chrono::steady_clock::now();
    engine->Start(tasks.take());
    listener.ended.get_future().wait();
    const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();

    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    std::printf("%-5s %-25s %7d %7zu %7d %9.0f %8.1f %8.1f\n", std::string(road.source).c_str(), road.name, threadCount,
                files.paths.size(), listener.failures, files.paths.size() / seconds, files.size / seconds / 1e6,
                usage.ru_maxrss / 1024.0);
    std::fflush(stdout);
}

/// In a process of its own, which has its own peak of memory.
bool measureAlone(const Road& road, const Files& files, int threadCount) {
    const pid_t child = fork();
    if (child == 0) {
        measure(road, files, threadCount);
        std::exit(0);
    }
    int status = 1;
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

}  // namespace
}  // namespace folioport

int main(int count, char** arguments) {
    using namespace folioport;
    if (count != 2 || !std::filesystem::is_directory(arguments[1])) {
        std::fputs("bench DIR    measures the engine with the documents in DIR\n", stderr);
        return 2;
    }
    signal(SIGPIPE, SIG_IGN);  // the folder with the targets is to be removed in any case
    std::printf("%-5s %-25s %7s %7s %7s %9s %8s %8s\n", "from", "road", "threads", "files", "failed", "files/s", "MB/s",
                "peak MB");
    std::fflush(stdout);
    const int all = std::max(1, static_cast<int>(std::thread::hardware_concurrency()));
    bool isComplete = true;
    for (const Road& road : roads) {
        const Files files = findFiles(arguments[1], road.source);
        if (files.paths.empty()) continue;
        for (const int threadCount : {1, all}) isComplete &= measureAlone(road, files, threadCount);
    }
    return isComplete ? 0 : 1;
}
