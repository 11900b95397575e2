/*
 * Measures work by processor time, clock time or peak memory and prints the figures in aligned
 * columns. Processor time and peak are taken from child processes, so a caller's own past doesn't
 * count.
 */
#include "tools/bench/measuring/comparing.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <future>
#include <vector>

#include <sys/resource.h>

#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {

double processorTime(const std::function<void()>& work) {
    // The kernel adds a child here once it has been waited for, so the difference around a run is
    // that run alone. 1.5 s of user and 0.25 s of system time make 1,750 ms.
    const auto spent = [] {
        rusage usage{};
        getrusage(RUSAGE_CHILDREN, &usage);
        return (usage.ru_utime.tv_sec + usage.ru_stime.tv_sec) * 1e3 +
               (usage.ru_utime.tv_usec + usage.ru_stime.tv_usec) / 1e3;
    };
    double least = HUGE_VAL;
    for (int run = 0; run < 3; ++run) {
        const double before = spent();
        if (!inOwnProcess(work)) throw std::runtime_error("a run has failed");
        least = std::min(least, spent() - before);
    }
    return least;
}

double timeOfMutool(const std::string& arguments) {
    // The shell and mutool are waited for in turn, so their time reaches the sum that
    // `processorTime` reads.
    return processorTime([command = "mutool " + arguments] {
        if (std::system((command + " >/dev/null 2>&1").c_str()) != 0) throw std::runtime_error(command + " has failed");
    });
}

double secondsOnThreads(int threads, const std::function<void(int thread)>& work) {
    const auto start = std::chrono::steady_clock::now();
    std::vector<std::future<void>> running;
    // Without `launch::async` the work could be put off until `get` and run one after another.
    for (int thread = 0; thread < threads; ++thread) running.push_back(std::async(std::launch::async, work, thread));
    // `get` also throws again what a thread has thrown.
    for (std::future<void>& done : running) done.get();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void printComparison(const std::string& name, double ours, double theirs) {
    std::printf("%-34s %9.2f %9.2f %7.2f\n", name.c_str(), ours, theirs, ours / theirs);
}

void printFigure(const std::string& name, double figure) { std::printf("%-34s %9.2f\n", name.c_str(), figure); }

void printPeak(const std::string& name, const std::function<void()>& work) {
    const bool done = inOwnProcess([&] {
        work();
        printFigure(name + ", peak MB", peakMemory());
    });
    if (!done) throw std::runtime_error(name + " has failed");
}

}  // namespace folioport::tools
