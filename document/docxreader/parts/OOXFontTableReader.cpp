#include "document/docxreader/parts/OOXFontTableReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/model/tables/fontFields.h"
#include "document/model/textFunctions.h"

namespace folioport::document {
namespace {

std::vector<EmbeddedFont> embeddedFontsOf(const OOXReaderParameter& parameter, pugi::xml_node font) {
    std::vector<EmbeddedFont> fonts;
    for (const std::string_view style : {"w:embedRegular", "w:embedBold", "w:embedItalic", "w:embedBoldItalic"}) {
        const pugi::xml_node node = font.child(style.data());
        if (const auto part = parameter.relationships.partById(valueOf(node, "r:id")); node && part) {
            fonts.push_back({style.starts_with("w:embedBold"), style.ends_with("Italic"),
                             parameter.reading.package.fileOf(*part), std::string(valueOf(node, "w:fontKey"))});
        }
    }
    return fonts;
}

}  // namespace

void OOXFontTableReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node root) {
    RtfFontTable& fonts = parameter.reading.document.Fonts;
    for (const pugi::xml_node child : root.children("w:font")) {
        if (auto font = OOXFontReader::Parse(child)) {
            font->FontNumber = fonts.size() + 1;
            font->Embedded = embeddedFontsOf(parameter, child);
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
