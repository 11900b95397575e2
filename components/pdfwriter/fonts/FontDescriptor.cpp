/*
 * Turns the values into a "FontDescriptor" dictionary in two steps: entries that are written
 * whatever their value, then those for which 0 means not known. The font program is no part of it;
 * its key is added to the result later.
 */
#include "components/pdfwriter/fonts/FontDescriptor.h"

namespace folioport::pdfwriter {

// The name comes from the caller, as the struct keeps none.
CPdfDict FontDescriptor::dictionary(const std::string& fontName) const {
    CPdfDict entries{{"Type", Name{"FontDescriptor"}},
                     {"FontName", Name{fontName}},
                     {"Flags", flags},
                     {"FontBBox", CPdfArray{box.left, box.bottom, box.right, box.top}},
                     {"Ascent", ascent},
                     {"Descent", descent},
                     {"CapHeight", capHeight},
                     {"ItalicAngle", italicAngle},
                     {"StemV", stemV}};
    const std::pair<const char*, int> optional[] = {{"XHeight", xHeight},
                                                    {"StemH", stemH},
                                                    {"AvgWidth", averageWidth},
                                                    {"MaxWidth", maximumWidth},
                                                    {"MissingWidth", missingWidth}};
    for (const auto& [key, value] : optional) {
        // Only 0 is skipped, so a negative value would be written. "Ascent" or "StemV" above
        // appear even as 0.
        if (value != 0) entries.Add(key, value);
    }
    return entries;
}

}  // namespace folioport::pdfwriter
