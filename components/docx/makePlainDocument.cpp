#include "components/docx/makePlainDocument.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "platform/files/PackageFolder.h"
#include "platform/files/files.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::docx {

namespace {

constexpr char contentTypes[] = "[Content_Types].xml";
constexpr char plainDocument[] = "application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml";
constexpr std::string_view otherDocuments[] = {
    "application/vnd.ms-word.document.macroEnabled.main+xml",
    "application/vnd.ms-word.template.macroEnabledTemplate.main+xml",
    "application/vnd.openxmlformats-officedocument.wordprocessingml.template.main+xml",
};

/// Content types and relationships of macros all have this in their names ("vbaProject", "vnd.ms-word.vbaData+xml").
bool isOfMacros(std::string_view name) { return lowerCase(name).find("vba") != std::string::npos; }

/// Removes the elements whose `attribute` speaks of macros.
void removeMacrosFrom(pugi::xml_node list, const char* attribute) {
    for (pugi::xml_node entry = list.first_child(), next; entry; entry = next) {
        next = entry.next_sibling();
        if (isOfMacros(entry.attribute(attribute).value())) list.remove_child(entry);
    }
}

void removeMacros(const PackageFolder& package, const std::string& mainPart) {
    std::vector<std::string> parts = {mainPart};
    for (std::size_t i = 0; i < parts.size(); ++i) {  // a macros' part has others of its own
        const std::string part = parts[i], relationshipsPart = PackageFolder::relationshipsPartOf(part);
        for (const Relationship& relationship : package.relationships(part)) {
            const auto target = isOfMacros(relationship.type) ? package.find(part, relationship) : std::nullopt;
            if (target && *target != mainPart) parts.push_back(*target);
        }
        if (i == 0) continue;
        RemoveFileOrFolder(package.fileOf(part));
        RemoveFileOrFolder(package.fileOf(relationshipsPart));
    }
    if (parts.size() == 1) return;
    const std::filesystem::path file = package.fileOf(PackageFolder::relationshipsPartOf(mainPart));
    const auto relationships = XmlDocument::load(file, {.keepAll = true});
    removeMacrosFrom(relationships->root(), "Type");
    relationships->save(file);
}

}  // namespace

bool needsOwnExtension(const std::filesystem::path& pivotFolder) {
    const std::string types = readFile(pivotFolder / contentTypes);
    return std::ranges::any_of(std::array{"template.main+xml", "macroEnabled", "vba"},
                               [&](const char* sign) { return types.find(sign) != std::string::npos; });
}

void makePlainDocument(const std::filesystem::path& pivotFolder) {
    const PackageFolder package(pivotFolder);
    if (const auto mainPart = package.mainPart()) removeMacros(package, *mainPart);
    const auto types = XmlDocument::load(pivotFolder / contentTypes, {.keepAll = true});
    for (pugi::xml_node entry : types->root().children()) {
        pugi::xml_attribute type = entry.attribute("ContentType");
        if (std::ranges::find(otherDocuments, type.value()) != std::end(otherDocuments)) type = plainDocument;
    }
    removeMacrosFrom(types->root(), "ContentType");
    types->save(pivotFolder / contentTypes);
}

}  // namespace folioport::docx
