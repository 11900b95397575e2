/*
 * Runs a child process with its input and output bound to open files. The output goes to a file in
 * memory rather than a pipe, so runProgram can simply wait for the end and read afterwards,
 * without a child blocking on a full pipe.
 */
#include "components/utils/runProgram.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <memory>

#include <fcntl.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include "components/utils/CKwATLError.h"

namespace folioport::utils {

namespace {

[[noreturn]] void fail(const std::string& subject, int error) {
    throw CKwATLError::Error(CKwATLError::unexpected, subject + ": " + std::strerror(error));
}

/// Answers the number of the process.
pid_t start(const std::filesystem::path& program, std::vector<std::string>& arguments, int input, int output) {
    // The pointers lead into `program` and `arguments`, which must stay unchanged until the spawn;
    // the program's path is the first argument.
    std::vector<char*> pointers{const_cast<char*>(program.c_str())};
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    pointers.push_back(nullptr);
    char* noEnvironment[] = {nullptr};

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    const std::unique_ptr<posix_spawn_file_actions_t, int (*)(posix_spawn_file_actions_t*)> owner(
        &actions, posix_spawn_file_actions_destroy);
    posix_spawn_file_actions_adddup2(&actions, input, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    // The child carries out the actions in this order. Closing from 3 upwards comes last, since
    // input and output usually have such numbers themselves.
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);

    pid_t process = 0;
    // The error is the answer itself, not errno.
    const int error = posix_spawn(&process, program.c_str(), &actions, nullptr, pointers.data(), noEnvironment);
    if (error != 0) fail(program, error);
    return process;
}

}  // namespace

Descriptor memoryFile(std::string_view bytes) {
    Descriptor file(memfd_create("folioport", MFD_CLOEXEC));
    const int error = file < 0 ? errno : writeAll(file, bytes);
    if (error != 0) fail("a file in memory", error);
    // Writing left the position at the end, and the child shares that position, so without this it
    // would read nothing.
    lseek(file, 0, SEEK_SET);
    return file;
}

std::string runProgram(const std::filesystem::path& program, std::vector<std::string> arguments,
                       const Descriptor& input) {
    const Descriptor output = memoryFile();
    const pid_t process = start(program, arguments, input, output);
    int status = 0;
    while (waitpid(process, &status, 0) < 0) {
        // A signal may interrupt the wait while the child still runs.
        if (errno != EINTR) fail(program, errno);
    }
    if (WIFSIGNALED(status)) {
        throw CKwATLError::Error(CKwATLError::unexpected,
                                 program.string() + " was killed: " + strsignal(WTERMSIG(status)));
    }
    if (WEXITSTATUS(status) != 0) {
        throw CKwATLError::Error(CKwATLError::unexpected,
                                 program.string() + " failed with status " + std::to_string(WEXITSTATUS(status)));
    }
    std::string text(sizeOf(output), '\0');
    // Read from position 0, as the child's writing moved the shared one. A failed read, -1,
    // becomes an empty text.
    text.resize(std::max<ssize_t>(pread(output, text.data(), text.size(), 0), 0));
    return text;
}

}  // namespace folioport::utils
