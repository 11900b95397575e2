/*
 * Forks, runs the work in the child while the parent waits, and takes the exit status as the
 * answer.
 */
#include "tools/bench/measuring/inOwnProcess.h"

#include <cstdio>
#include <cstdlib>
#include <exception>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace folioport::tools {

bool inOwnProcess(const std::function<void()>& work) {
    // Text still in the buffer would be copied into the child and printed twice.
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) {
        try {
            work();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            std::exit(1);
        }
        // Exits without unwinding, so the parent's objects, such as temporary folders, aren't
        // destroyed here.
        std::exit(0);
    }
    int status = 1;
    // A child killed by a signal has a status other than 0 too.
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

double peakMemory() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024.0;
}

}  // namespace folioport::tools
