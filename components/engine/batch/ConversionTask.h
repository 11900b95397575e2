#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "interfaces/OfficeFileType.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::engine {

/// One file to make, or for the type picturesFolder one folder.
struct ConversionDestination {
    std::filesystem::path fileName;
    OfficeFileType type = -1;  // 0 and less: the extension decides
    pugi::xml_node options;    // an "Options" element, or empty
};

/// One source document of a batch and everything to be made of it.
struct ConversionTask {
    std::filesystem::path fileName;
    std::int32_t id = -1;
    OfficeFileType type = -1;  // 0 and less: the content decides
    pugi::xml_node options;
    std::vector<ConversionDestination> destinations;
    std::shared_ptr<const XmlDocument> taskXml;  // has the options

    bool IsValid() const;
};

/// Reads a task XML; throws Failure (errorTaskXml) when it is broken or one of its tasks is incomplete.
std::vector<ConversionTask> parseTasks(const std::string& taskXml);

}  // namespace folioport::engine
