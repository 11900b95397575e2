#include "tools/bench/stops.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stop_token>
#include <thread>

#include "interfaces/IKwOfficeFileTemplate.h"
#include "interfaces/OfficeFileType.h"
#include "platform/files/TemporaryFolder.h"
#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {
namespace {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

/// False after a stop.
bool convertUntil(const std::stop_token& stop, const std::filesystem::path& source, const std::string& extension) {
    const TemporaryFolder targets{std::filesystem::path()};
    const auto converter = required<IKwOfficeFileTemplate>("CKwOfficeFileConverter");
    const std::string type = std::to_string(fileType::ofExtension(extension));
    const bool isPaged = fileType::isPaged(fileType::ofExtension(source.extension().string()));
    const std::string pages = isPaged ? "<LoadInCommandRenderer>1</LoadInCommandRenderer>" : "";
    HRESULT result = converter->LoadFromFile(source, {}, "<Options><Display>1</Display></Options>", stop);
    if (result == S_OK)
        result = converter->SaveToFile(targets.path() / ("target." + extension), {},
                                       "<Options><FileType>" + type + "</FileType>" + pages + "</Options>", stop);
    if (result != E_ABORT) requireDone(result, converter);
    return result == S_OK;
}

void printLongestStop(const std::filesystem::path& source, const std::string& extension) {
    const Clock::time_point start = Clock::now();
    convertUntil({}, source, extension);
    const Seconds whole = Clock::now() - start;

    constexpr int moments = 10;
    Seconds longest{}, momentOfLongest{};
    for (int moment = 0; moment < moments; ++moment) {
        const Seconds delay = whole * (moment + 0.5) / moments;
        Clock::time_point request;
        std::stop_source stop;
        std::jthread stopper([&] {
            std::this_thread::sleep_for(delay);
            request = Clock::now();
            stop.request_stop();
        });
        const bool isDone = convertUntil(stop.get_token(), source, extension);
        const Clock::time_point end = Clock::now();
        stopper.join();
        if (isDone || end - request <= longest) continue;
        longest = end - request;
        momentOfLongest = delay;
    }
    std::printf("%-40s %-5s %8.2f %8.2f %8.2f\n", source.filename().c_str(), extension.c_str(), whole.count(),
                longest.count(), momentOfLongest.count());
    std::fflush(stdout);
}

}  // namespace

bool measureStops(const std::filesystem::path& documents) {
    std::printf("\n%-40s %-5s %8s %8s %8s\n", "seconds", "to", "in all", "to end", "stop at");
    bool isComplete = true;
    for (const auto& entry : std::filesystem::directory_iterator(documents)) {
        for (const char* extension : {"docx", "pdf", "png", "rtf", "html", "txt"})
            isComplete &= inOwnProcess([&] { printLongestStop(entry.path(), extension); });
    }
    return isComplete;
}

}  // namespace folioport::tools
