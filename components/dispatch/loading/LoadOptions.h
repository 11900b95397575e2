#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "interfaces/OfficeFileType.h"

namespace folioport::dispatch {

/// What the converter itself reads from the options of a load. Text that isn't XML sets nothing.
struct LoadOptions {
    explicit LoadOptions(const std::string& xml);

    OfficeFileType fileType = fileType::unknown;
    std::int32_t maximumPages = 0;  // no limit
    bool display = false;           // record the pages of a PDF

    /// A spreadsheet that is wanted in another form than the pivot.
    struct DirectTarget {
        OfficeFileType type;
        std::filesystem::path path;
    };
    std::optional<DirectTarget> directTarget;
};

}  // namespace folioport::dispatch
