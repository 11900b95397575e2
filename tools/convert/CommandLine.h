#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

namespace folioport::tools {

/// The call is wrong; says why.
class WrongCall : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// What the user asks for, in one of three forms: one source and its target; sources, a format and a folder; a task
/// XML.
struct CommandLine {
    std::vector<std::filesystem::path> sources;
    std::filesystem::path target;
    std::string extension;  // without a dot
    std::filesystem::path folder;
    std::filesystem::path task;
    std::set<std::int32_t> pages;         // counted from 0; empty for all
    std::optional<std::string> password;  // of all sources
    bool asksForHelp = false;

    /// Reads the standard input for `--password -`. Throws WrongCall.
    static CommandLine parse(int count, char** arguments);
};

/// How to call the tool, by the name it was called by.
std::string usage();

}  // namespace folioport::tools
