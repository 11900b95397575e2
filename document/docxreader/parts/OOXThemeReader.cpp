#include "document/docxreader/parts/OOXThemeReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXColorReader.h"
#include "document/model/tables/fontFields.h"

namespace folioport::document {
namespace {

void readColors(RtfColorTable& colors, pugi::xml_node scheme) {
    for (const pugi::xml_node child : scheme.children()) {
        const auto index = RtfColor::GetThemeColorIndex(localName(child.name()));
        if (!index) continue;
        RtfColor color;
        OOXColorReader::Parse(colors, child, color);
        color.ThemeColor = *index;
        colors.AddItem(color);
    }
}

void readFonts(DocxReading& reading, pugi::xml_node fonts, const std::string& role) {
    for (const pugi::xml_node child : fonts.children()) {
        const std::string typeface(valueOf(child, "typeface"));
        if (typeface.empty()) continue;
        switch (xmlName(child)) {
            case "a:latin"_xml:
                reading.themeFonts[role + "Ascii"] = reading.themeFonts[role + "HAnsi"] = typeface;
                break;
            case "a:ea"_xml: reading.themeFonts[role + "EastAsia"] = typeface; break;
            case "a:cs"_xml: reading.themeFonts[role + "Bidi"] = typeface; break;
            default: break;
        }
    }
}

}  // namespace

void OOXThemeReader::Parse(DocxReading& reading, pugi::xml_node root) {
    const pugi::xml_node elements = root.child("a:themeElements");
    readColors(reading.document.Colors, elements.child("a:clrScheme"));
    readFonts(reading, elements.child("a:fontScheme").child("a:majorFont"), "major");
    readFonts(reading, elements.child("a:fontScheme").child("a:minorFont"), "minor");
}

}  // namespace folioport::document
