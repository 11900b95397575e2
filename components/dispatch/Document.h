#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

#include "interfaces/OfficeFileType.h"
#include "platform/files/TemporaryFolder.h"

namespace folioport::dispatch {

/// What a load leaves for the saves, besides recorded pages.
struct Document {
    OfficeFileType type = fileType::unknown;
    std::filesystem::path folder;                // the pivot folder
    std::shared_ptr<TemporaryFolder> ownFolder;  // the same; none when the client gave the folder
    std::string drawingXml;                      // of a presentation
    std::uintmax_t fileSize = 0;                 // of the source
    bool drawingXmlRead = false;                 // by the client, who gets it once
};

}  // namespace folioport::dispatch
