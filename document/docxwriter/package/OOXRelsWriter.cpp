/*
 * Collects relationships, hands out the ids by which markup refers to them, and writes them as a
 * .rels file. The attribute text is both output and key, so equal type, target and mode share an
 * id.
 */
#include "document/docxwriter/package/OOXRelsWriter.h"

#include "document/docxwriter/package/partFiles.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {

std::string OOXRelsWriter::AddRelationship(std::string_view type, std::string_view target, Mode mode) {
    std::string address;
    if (!type.starts_with("http")) address = "http://schemas.openxmlformats.org/officeDocument/2006/relationships/";
    address += type;
    std::string attributes;
    appendAttribute(attributes, "Type", address);
    appendAttribute(attributes, "Target", target);
    if (mode == External) appendAttribute(attributes, "TargetMode", "External");

    const auto [entry, isNew] = numbers_.try_emplace(std::move(attributes), 0);
    // Only a new entry takes a number. The counter belongs to the whole package, so numbers don't
    // start again in each part.
    if (isNew) entry->second = ids_.next(IdGenerator::Relationship);
    std::string id = "rId" + std::to_string(entry->second);
    // The attributes were moved into the map, so they are read from its key.
    if (isNew) xml_.append("<Relationship Id=\"").append(id).append("\"").append(entry->first).append("/>");
    return id;
}

void OOXRelsWriter::Save(const std::filesystem::path& folder, std::string_view partName) const {
    if (xml_.empty()) return;
    makeFolder(folder / "_rels");
    std::string text = "<Relationships xmlns=\"http://schemas.openxmlformats.org/package/2006/relationships\">";
    text.append(xml_).append("</Relationships>");
    writePart(folder / "_rels" / (std::string(partName) + ".rels"), text);
}

}  // namespace folioport::document
