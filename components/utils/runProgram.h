#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "platform/files/Descriptor.h"

namespace folioport::utils {

/// A file without a name that lies in memory, to be read from its beginning. Throws Failure.
Descriptor memoryFile(std::string_view bytes = {});

/// Runs a program in a process of its own, waits for its end and answers what it wrote. What it says of errors is
/// dropped. Throws Failure, with the reason, when it can't be started, is killed or ends with another status than 0.
std::string runProgram(const std::filesystem::path& program, std::vector<std::string> arguments,
                       const Descriptor& input);

}  // namespace folioport::utils
