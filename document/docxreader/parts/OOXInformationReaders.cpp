#include "document/docxreader/parts/OOXInformationReaders.h"

#include "document/docxreader/elements.h"
#include "document/model/properties/informationFields.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::document {

void OOXAppReader::Parse(RtfInformation& information, pugi::xml_node root) {
    for (const pugi::xml_node child : root.children()) {
        const std::string text = textOf(child);
        if (text.empty()) continue;
        if (std::string_view(child.name()) == "AppVersion") {
            information.Version = measure(text);
        } else {
            setAttribute(information, child.name(), "", text);
        }
    }
}

void OOXCoreReader::Parse(RtfInformation& information, pugi::xml_node root) {
    for (const InformationText& field : informationTexts) {
        if (field.element.empty()) continue;
        std::string text = textOf(root.child(std::string(field.element).c_str()));
        if (!text.empty()) information.*field.member = std::move(text);
    }
    if (const std::string text = textOf(root.child("dc:language")); !trim(text).empty())
        information.Language = trim(text);
}

}  // namespace folioport::document
