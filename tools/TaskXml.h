#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "interfaces/OfficeFileType.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::tools {

/// Builds the engine's task XML, one source and one target at a time.
class TaskXml {
public:
    TaskXml() { writer_.writeNodeBegin("Folioport"); }

    void add(std::int32_t id, const std::filesystem::path& source, const std::filesystem::path& target,
             OfficeFileType targetType, std::string_view targetOptions = {}) {
        writer_.writeNodeBegin("Document");
        writer_.writeNodeBegin("Source", true);
        writer_.writeAttribute("filename", source.string());
        writer_.writeAttribute("id", id);
        writer_.writeNodeEnd("Source", true);
        writer_.writeNodeBegin("Destinations");
        writer_.writeNodeBegin("Destination", true);
        writer_.writeAttribute("filename", target.string());
        writer_.writeAttribute("filetype", targetType);
        writer_.writeNodeEnd("Destination", true, false);
        writer_.writeNodeBegin("Options");
        writer_.writeXml(targetOptions);
        writer_.writeNodeEnd("Options");
        writer_.writeNodeEnd("Destination");
        writer_.writeNodeEnd("Destinations");
        writer_.writeNodeEnd("Document");
    }

    /// The whole text; nothing can be added any more.
    std::string take() {
        writer_.writeNodeEnd("Folioport");
        return writer_.takeXmlString();
    }

private:
    XmlStringWriter writer_;
};

}  // namespace folioport::tools
