#include "tests/tools/Command.h"

#include <cstdlib>
#include <stdexcept>

#include <fcntl.h>
#include <pty.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "tests/onOddDrive.h"

namespace folioport::tools {

Command::Command(const std::vector<std::string>& arguments, const Setting& setting) {
    int ends[2] = {-1, -1};
    winsize window{.ws_row = 24, .ws_col = 60, .ws_xpixel = 0, .ws_ypixel = 0};
    const int failed = setting.hasTerminal ? openpty(&ends[0], &ends[1], nullptr, nullptr, &window) : pipe(ends);
    if (failed) throw std::runtime_error("no pipe");
    fcntl(ends[0], F_SETFD, FD_CLOEXEC);

    std::vector<char*> raw;
    for (const std::string& argument : arguments) raw.push_back(const_cast<char*>(argument.c_str()));
    raw.push_back(nullptr);
    process_ = fork();
    if (process_ == 0) {
        dup2(ends[1], STDERR_FILENO);
        close(ends[1]);
        dup2(open(setting.input.c_str(), O_RDONLY | O_CLOEXEC), STDIN_FILENO);
        if (setting.largestFile >= 0) {
            const rlimit limit{static_cast<rlim_t>(setting.largestFile), static_cast<rlim_t>(setting.largestFile)};
            setrlimit(RLIMIT_FSIZE, &limit);
        }
        if (setting.isDriveOdd) refuseRenameAndChmod();
        setenv("TMPDIR", setting.temporaryFolder.c_str(), 1);
        if (chdir(setting.folder.c_str()) == 0) execv(raw[0], raw.data());
        _exit(127);
    }
    close(ends[1]);
    output_ = ends[0];
}

Command::~Command() {
    if (process_ > 0) {
        kill(process_, SIGKILL);
        wait();
    }
    close(output_);
}

void Command::signal(int number) const { kill(process_, number); }

int Command::wait() {
    char block[4096];
    // A terminal ends with an error instead of a zero.
    for (ssize_t count; (count = read(output_, block, sizeof block)) > 0;) errors_.append(block, count);
    int status = 0;
    waitpid(process_, &status, 0);
    process_ = -1;
    return WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
}

}  // namespace folioport::tools
