#include "document/docxwriter/package/partFiles.h"
#include "document/docxwriter/parts/documentParts.h"
#include "document/model/FieldTable.h"
#include "document/model/properties/informationFields.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::document {
namespace {

constexpr std::string_view coreStart =
    "<cp:coreProperties xmlns:cp=\"http://schemas.openxmlformats.org/package/2006/metadata/core-properties\""
    " xmlns:dc=\"http://purl.org/dc/elements/1.1/\" xmlns:dcterms=\"http://purl.org/dc/terms/\""
    " xmlns:dcmitype=\"http://purl.org/dc/dcmitype/\" xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\">";
constexpr std::string_view appStart =
    "<Properties xmlns=\"http://schemas.openxmlformats.org/officeDocument/2006/extended-properties\">";

void appendElement(std::string& xml, std::string_view name, std::string_view text) {
    xml.append("<").append(name).append(">");
    appendXml(xml, text);
    xml.append("</").append(name).append(">");
}

}  // namespace

void writeInformation(Package& package) {
    const RtfInformation& information = package.document.Information;
    std::string core(coreStart);
    for (const InformationText& field : informationTexts) {
        const std::string& text = information.*field.member;
        if (!field.element.empty() && !text.empty()) appendElement(core, field.element, text);
    }
    if (!information.Language.empty()) appendElement(core, "dc:language", information.Language);
    core += "</cp:coreProperties>";

    std::string app(appStart);
    forEachAttribute(information, [&](std::string_view element, std::string_view, std::string_view value) {
        if (!value.starts_with('-')) appendElement(app, element, value);
    });
    app += "</Properties>";

    makeFolder(package.root / "docProps");
    writePart(package.root / "docProps" / "core.xml", core);
    writePart(package.root / "docProps" / "app.xml", app);
    package.contentTypes.AddOverride("/docProps/core.xml",
                                     "application/vnd.openxmlformats-package.core-properties+xml");
    package.contentTypes.AddOverride("/docProps/app.xml", "extended-properties");
    package.relationships.AddRelationship(
        "http://schemas.openxmlformats.org/package/2006/relationships/metadata/core-properties", "docProps/core.xml");
    package.relationships.AddRelationship("extended-properties", "docProps/app.xml");
}

}  // namespace folioport::document
