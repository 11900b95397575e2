#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include <sys/types.h>

namespace folioport::tools {

/// A program that was started in a folder, with what it writes to stderr.
class Command {
public:
    struct Setting {
        std::filesystem::path folder;           // where it runs
        std::filesystem::path temporaryFolder;  // its TMPDIR
        bool hasTerminal = false;               // stderr is one, 60 columns wide
        long largestFile = -1;                  // bytes; -1 for any size
        std::filesystem::path input = "/dev/null";
        bool isDriveOdd = false;  // as in tests/onOddDrive.h
    };

    Command(const std::vector<std::string>& arguments, const Setting& setting);
    ~Command();

    void signal(int number) const;
    /// Waits for its end and answers the exit status, for a signal minus its number.
    int wait();
    /// Complete after wait().
    const std::string& errors() const { return errors_; }

private:
    pid_t process_ = -1;
    int output_ = -1;
    std::string errors_;
};

}  // namespace folioport::tools
