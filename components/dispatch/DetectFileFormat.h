#pragma once

#include <filesystem>
#include <string>

#include "interfaces/OfficeFileType.h"

namespace folioport::dispatch {

/// The format of a file: by its first bytes, the streams of a compound file or the parts of a zip package; by its
/// extension when it is neither of these two. Unknown also for a file that can't be read.
OfficeFileType DetectFileFormat(const std::filesystem::path& file);

/// Says why DetectFileFormat didn't recognise a file.
std::string reasonForUnknownFormat(const std::filesystem::path& file);

}  // namespace folioport::dispatch
