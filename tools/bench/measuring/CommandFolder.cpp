/*
 * Runs shell commands in a temporary folder and measures their processor time, clock time or peak
 * memory. Everything goes through `run`, which throws when the shell reports a failure.
 */
#include "tools/bench/measuring/CommandFolder.h"

#include <chrono>
#include <cstdlib>

#include <sched.h>
#include <sys/resource.h>

#include "tools/bench/measuring/comparing.h"
#include "tools/bench/measuring/inOwnProcess.h"

namespace folioport::tools {

void CommandFolder::run(const std::string& command) const {
    const std::string programs = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    // The PATH in front holds for this one command and what it starts, so `taskset` finds our
    // `convert` too.
    const std::string line = "cd '" + path().string() + "' && PATH='" + programs + "':$PATH " + command;
    if (std::system((line + " >/dev/null 2>&1").c_str()) != 0) throw std::runtime_error(command + " has failed");
}

double CommandFolder::processorTimeOf(const std::string& command) const {
    return processorTime([&] { run("taskset -c " + std::to_string(sched_getcpu()) + " " + command); });
}

double CommandFolder::clockTimeOf(const std::string& command) const {
    const auto start = std::chrono::steady_clock::now();
    run(command);
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void CommandFolder::printPeakOf(const std::string& name, const std::string& command) const {
    const bool done = inOwnProcess([&] {
        // In this fresh process the command is the only child, so no earlier one can hide its
        // peak. The figure is that of the largest process, not a sum.
        run(command);
        rusage usage{};
        getrusage(RUSAGE_CHILDREN, &usage);
        printFigure(name + ", peak MB", usage.ru_maxrss / 1024.0);
    });
    if (!done) throw std::runtime_error(name + " has failed");
}

}  // namespace folioport::tools
