#include "document/docxwriter/parts/headerPart.h"

#include <algorithm>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/partFiles.h"
#include "document/model/properties/sectionFields.h"
#include "platform/files/files.h"

namespace folioport::document {

std::string WriteHeaderFooterPart(Package& package, const TextItemContainer& story, bool isHeader) {
    const std::string_view kind = isHeader ? "header" : "footer";
    const std::string_view root = isHeader ? "w:hdr" : "w:ftr";
    Part part(package);
    part.xml.append("<").append(root).append(textNamespaces).append(">");
    RenderToOOX(part, story);
    part.xml.append("</").append(root).append(">");

    // Many files repeat one header in each section.
    std::string& name = package.headerFiles[std::hash<std::string>()(part.xml)];
    const bool isWritten =
        !name.empty() && part.relationships.empty() && readFile(package.word / name).ends_with(part.xml);
    if (!isWritten) {
        const int number = package.ids.next(isHeader ? IdGenerator::Header : IdGenerator::Footer);
        name = std::string(kind) + std::to_string(number) + ".xml";
        writePart(package.word / name, part.xml);
        part.relationships.Save(package.word, name);
        package.contentTypes.AddOverride("/word/" + name, "wordprocessingml." + std::string(kind));
    }
    return package.main.relationships.AddRelationship(kind, name);
}

std::string headerReferences(Package& package, const RtfSectionProperty& section) {
    std::string references;
    // Those of the section before, and behind them those of this one.
    auto& stories = package.stories;
    const std::ptrdiff_t before = std::ssize(stories);
    for (const StoryField& field : sectionStories) {
        const Package::Story& story = section.*field.member;
        if (!story) continue;
        const auto written = std::ranges::find_if(stories, [&](const auto& known) { return known.first == story; });
        std::string id = written != stories.end()
                             ? written->second
                             : WriteHeaderFooterPart(package, *story, field.element == "w:headerReference");
        references.append("<").append(field.element);
        appendAttribute(references, "w:type", field.type);
        appendAttribute(references, "r:id", id);
        references += "/>";
        stories.emplace_back(story, std::move(id));
    }
    stories.erase(stories.begin(), stories.begin() + before);
    return references;
}

}  // namespace folioport::document
