/*
 * Gathers the entries of the content types file in two strings, one for extensions and one for
 * single parts, and joins them in Save. Entries added after Save don't reach the file. The
 * constructor claims rels and xml, so a later type for either is ignored.
 */
#include "document/docxwriter/package/OOXContentTypesWriter.h"

#include <algorithm>

#include "document/docxwriter/package/partFiles.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {

OOXContentTypesWriter::OOXContentTypesWriter() {
    AddDefault("rels", "application/vnd.openxmlformats-package.relationships+xml");
    AddDefault("xml", "application/xml");
}

void OOXContentTypesWriter::AddOverride(std::string_view partName, std::string_view contentType) {
    overrides_ += "<Override";
    appendAttribute(overrides_, "PartName", partName);
    if (contentType.starts_with("application/")) {
        appendAttribute(overrides_, "ContentType", contentType);
    } else {
        // "wordprocessingml.numbering" becomes
        // "application/vnd.openxmlformats-officedocument.wordprocessingml.numbering+xml".
        std::string type = "application/vnd.openxmlformats-officedocument.";
        appendAttribute(overrides_, "ContentType", type.append(contentType).append("+xml"));
    }
    overrides_ += "/>";
}

void OOXContentTypesWriter::AddDefault(std::string_view extension, std::string_view contentType) {
    // A package may have only one default for an extension.
    if (std::ranges::find(extensions_, extension) != extensions_.end()) return;
    extensions_.emplace_back(extension);
    defaults_ += "<Default";
    appendAttribute(defaults_, "Extension", extension);
    appendAttribute(defaults_, "ContentType", contentType);
    defaults_ += "/>";
}

void OOXContentTypesWriter::Save(const std::filesystem::path& folder) const {
    std::string text = "<Types xmlns=\"http://schemas.openxmlformats.org/package/2006/content-types\">";
    text.append(defaults_).append(overrides_).append("</Types>");
    writePart(folder / "[Content_Types].xml", text);
}

}  // namespace folioport::document
