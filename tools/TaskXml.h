#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>

#include "interfaces/OfficeFileType.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::tools {

/// Builds the engine's task XML, one source at a time.
class TaskXml {
public:
    struct Target {
        std::filesystem::path file;
        OfficeFileType type;
        std::string_view options = {};
    };

    TaskXml() { writer_.writeNodeBegin("Folioport"); }

    void add(std::int32_t id, const std::filesystem::path& source, const std::filesystem::path& target,
             OfficeFileType targetType, std::string_view targetOptions = {}, std::string_view sourceOptions = {}) {
        add(id, source, {Target{target, targetType, targetOptions}}, sourceOptions);
    }

    /// The source is loaded once for all its targets.
    void add(std::int32_t id, const std::filesystem::path& source, std::initializer_list<Target> targets,
             std::string_view sourceOptions = {}) {
        writer_.writeNodeBegin("Document");
        writer_.writeNodeBegin("Source", true);
        writer_.writeAttribute("filename", source.string());
        writer_.writeAttribute("id", id);
        endWithOptions("Source", sourceOptions);
        writer_.writeNodeBegin("Destinations");
        for (const Target& target : targets) addTarget(target);
        writer_.writeNodeEnd("Destinations");
        writer_.writeNodeEnd("Document");
    }

    /// The whole text; nothing can be added any more.
    std::string take() {
        writer_.writeNodeEnd("Folioport");
        return writer_.takeXmlString();
    }

private:
    void addTarget(const Target& target) {
        writer_.writeNodeBegin("Destination", true);
        writer_.writeAttribute("filename", target.file.string());
        writer_.writeAttribute("filetype", target.type);
        endWithOptions("Destination", target.options);
    }

    void endWithOptions(std::string_view element, std::string_view options) {
        writer_.writeNodeEnd(element, true, false);
        writer_.writeNodeBegin("Options");
        writer_.writeXml(options);
        writer_.writeNodeEnd("Options");
        writer_.writeNodeEnd(element);
    }

    XmlStringWriter writer_;
};

}  // namespace folioport::tools
