#include "document/docxreader/parts/OOXFontTableReader.h"

#include "document/docxreader/elements.h"
#include "document/model/tables/fontFields.h"
#include "document/model/textFunctions.h"

namespace folioport::document {

void OOXFontTableReader::Parse(RtfFontTable& fonts, pugi::xml_node root) {
    for (const pugi::xml_node child : root.children("w:font")) {
        if (auto font = OOXFontReader::Parse(child)) {
            font->FontNumber = fonts.size() + 1;
            fonts.DirectAddItem(std::move(*font));
        }
    }
}

std::optional<RtfFont> OOXFontReader::Parse(pugi::xml_node node) {
    RtfFont font;
    font.Name = valueOf(node, "w:name");
    if (font.Name.empty()) return std::nullopt;
    for (const pugi::xml_node child : node.children()) {
        const std::string_view value = valueOf(child);
        switch (xmlName(child)) {
            case "w:altName"_xml: font.AlternativeName = value; break;
            case "w:panose1"_xml: font.Panose = value; break;
            case "w:charset"_xml: font.CharacterSet = StringToInt(value, 16); break;
            default: setAttributes(font, child); break;
        }
    }
    return font;
}

}  // namespace folioport::document
