#include "document/docxreader/parts/OOXThemeReader.h"

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXColorReader.h"
#include "document/model/tables/fontFields.h"
#include "platform/text/utf8.h"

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

// A language with its region stands before the language alone.
constexpr std::pair<std::string_view, const char*> languageScripts[] = {
    {"zh-TW", "Hant"}, {"zh-HK", "Hant"}, {"zh-MO", "Hant"}, {"zh", "Hans"}, {"ja", "Jpan"}, {"ko", "Hang"},
    {"ar", "Arab"},    {"fa", "Arab"},    {"ur", "Arab"},    {"ps", "Arab"}, {"he", "Hebr"}, {"yi", "Hebr"},
    {"syr", "Syrc"},   {"dv", "Thaa"},    {"hi", "Deva"},    {"mr", "Deva"}, {"ne", "Deva"}, {"sa", "Deva"},
    {"bn", "Beng"},    {"pa", "Guru"},    {"gu", "Gujr"},    {"or", "Orya"}, {"ta", "Taml"}, {"te", "Telu"},
    {"kn", "Knda"},    {"ml", "Mlym"},    {"si", "Sinh"},    {"th", "Thai"}, {"lo", "Laoo"}, {"km", "Khmr"},
    {"bo", "Tibt"},    {"my", "Mymr"}};

std::string_view fontOfLanguage(pugi::xml_node fonts, std::string_view language) {
    for (const auto& [known, script] : languageScripts) {
        if (equalIgnoringCase(known, language) || known == language.substr(0, language.find('-')))
            return valueOf(fonts.find_child_by_attribute("script", script), "typeface");
    }
    return {};
}

void readFonts(DocxReading& reading, pugi::xml_node fonts, const std::string& role, pugi::xml_node languages) {
    const auto read = [&](const char* use, const char* element, std::string_view language) {
        std::string_view typeface = valueOf(fonts.child(element), "typeface");
        if (typeface.empty()) typeface = fontOfLanguage(fonts, language);
        if (!typeface.empty()) reading.themeFonts[role + use] = typeface;
    };
    read("Ascii", "a:latin", {});
    read("HAnsi", "a:latin", {});
    read("EastAsia", "a:ea", valueOf(languages, "w:eastAsia"));
    read("Bidi", "a:cs", valueOf(languages, "w:bidi"));
}

}  // namespace

void OOXThemeReader::Parse(DocxReading& reading, pugi::xml_node root, pugi::xml_node languages) {
    const pugi::xml_node elements = root.child("a:themeElements");
    readColors(reading.document.Colors, elements.child("a:clrScheme"));
    readFonts(reading, elements.child("a:fontScheme").child("a:majorFont"), "major", languages);
    readFonts(reading, elements.child("a:fontScheme").child("a:minorFont"), "minor", languages);
}

}  // namespace folioport::document
