#pragma once

#include "graphics/fonts/files/CFontFileTrueType.h"
#include "tests/components/pdfreader/pages/PageTest.h"
#include "tests/components/pdfwriter/SavedPdf.h"
#include "tests/graphics/fontfiles/MadeCff.h"

// Pages with one font each, made of the installed ones.

namespace folioport::pdfreader {

/// The page shows `operators` at size 30 in a font of these entries; `objects` have the numbers from 4 on.
inline PageCase fontPage(std::string name, const std::string& entries, const std::string& operators,
                         std::vector<std::string> objects = {}) {
    return {.name = std::move(name),
            .content = "BT /F 30 Tf 20 70 Td " + operators + " ET",
            .resources = "/Font << /F << /Type /Font " + entries + " >> >>",
            .objects = std::move(objects)};
}

/// The program is object 4.
inline std::string embeddedAs(const std::string& key, int flags = 32) {
    return " /FontDescriptor << /Type /FontDescriptor /FontName /Made /Flags " + std::to_string(flags) +
           " /FontBBox [0 -200 1000 900] /ItalicAngle 0 /Ascent 900 /Descent -200 /CapHeight 700 /StemV 80 /" + key +
           " 4 0 R >>";
}

inline std::string compositeEntries(const std::string& encoding, const std::string& subtype,
                                    const std::string& entries) {
    return "/Subtype /Type0 /BaseFont /Made /Encoding " + encoding + " /DescendantFonts [<< /Type /Font /Subtype /" +
           subtype + " /BaseFont /Made /CIDSystemInfo << /Registry (Adobe) /Ordering (Identity) /Supplement 0 >> " +
           entries + " >>]";
}

inline std::string cmapStream(const std::string& entries, const std::string& body) {
    return streamText(entries, "/CIDInit /ProcSet findresource begin 12 dict begin begincmap /CMapName /Own def " +
                                   body + " endcmap CMapName currentdict /CMap defineresource pop end end");
}

/// Codes 3 and 5 are "b" and "a".
inline std::string toUnicodeStream() {
    return cmapStream(
        "",
        "1 begincodespacerange <0000> <FFFF> endcodespacerange 2 beginbfchar <0003> <0062> <0005> <0061> endbfchar");
}

/// Liberation Sans with no more glyphs than these characters have, and its "cmap".
inline std::string trueTypeFor(std::string_view characters) {
    const auto font = graphics::CFontFileTrueType::loadFile(graphics::liberationSans);
    std::vector<std::uint16_t> glyphs;
    for (const char character : characters) glyphs.push_back(font->glyphForCode(font->cmapIndexOf(3, 1), character));
    return font->writeSubset(nullptr, glyphs);
}

}  // namespace folioport::pdfreader
