#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "interfaces/OfficeFileType.h"

namespace folioport::engine {

/// One file to make, or for the type picturesFolder one folder. `options` is the markup of option elements, one after
/// the other.
struct ConversionDestination {
    std::filesystem::path fileName;
    OfficeFileType type = -1;  // 0 and less: the extension decides
    std::string options;
};

/// One source document of a batch and everything to be made of it.
struct ConversionTask {
    std::filesystem::path fileName;
    std::int32_t id = -1;
    OfficeFileType type = -1;  // 0 and less: the content decides
    std::string options;
    std::vector<ConversionDestination> destinations;

    bool IsValid() const;
};

/// Reads a task XML; throws Failure (errorTaskXml) when it is broken or one of its tasks is incomplete.
std::vector<ConversionTask> parseTasks(const std::string& taskXml);

}  // namespace folioport::engine
