#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>

#include "interfaces/OfficeFileType.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport {

/// Builds the engine's task XML, one source at a time.
class TaskXml {
public:
    /// Without a type the engine finds it out. Options are markup.
    struct Source {
        std::int32_t id;
        std::filesystem::path file;
        OfficeFileType type = fileType::unknown;
        std::string_view options = {};
    };
    struct Target {
        std::filesystem::path file;
        OfficeFileType type;
        std::string_view options = {};
    };

    TaskXml() { writer_.writeNodeBegin("Folioport"); }

    void add(const Source& source, const Target& target) { add(source, {target}); }

    /// The source is loaded once for all its targets.
    void add(const Source& source, std::initializer_list<Target> targets) {
        writer_.writeNodeBegin("Document");
        writer_.writeNodeBegin("Source", true);
        writer_.writeAttribute("filename", source.file.string());
        writer_.writeAttribute("id", source.id);
        if (source.type != fileType::unknown) writer_.writeAttribute("filetype", source.type);
        endWithOptions("Source", source.options);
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

}  // namespace folioport
