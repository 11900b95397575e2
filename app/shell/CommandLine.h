#pragma once

#include <filesystem>
#include <span>
#include <vector>

#include "interfaces/OfficeFileType.h"

namespace folioport::window {

/// What the program is asked to do when it starts: "[-cfmt:CODE] [-f LIST.xml] [FILE...]". The list is a root element
/// with the code of the target as "GUID", and an element "file" with a "name" for each document. The last target holds.
struct CommandLine {
    /// Without the program's own name.
    static CommandLine ReadCommandLine(std::span<const char* const> arguments);

    std::vector<std::filesystem::path> files;
    OfficeFileType target = fileType::unknown;

private:
    void ReadFileListXml(const std::filesystem::path& list);
};

}  // namespace folioport::window
