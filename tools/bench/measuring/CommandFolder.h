#pragma once

#include <filesystem>
#include <string>

#include "platform/files/TemporaryFolder.h"

namespace folioport::tools {

/// A folder in which shell commands run and are timed; "convert" is our own. A command that fails is thrown.
class CommandFolder {
public:
    const std::filesystem::path& path() const { return folder_.path(); }

    void run(const std::string& command) const;
    /// Milliseconds on one core, which leaves ours one thread for its pages.
    double processorTimeOf(const std::string& command) const;
    double clockTimeOf(const std::string& command) const;
    void printPeakOf(const std::string& name, const std::string& command) const;

private:
    const TemporaryFolder folder_{std::filesystem::path()};
};

}  // namespace folioport::tools
