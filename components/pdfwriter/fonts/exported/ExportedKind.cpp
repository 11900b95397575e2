/*
 * Tells from a file's suffix what kind of PDF font it belongs to, by looking it up in a fixed
 * table. The row found decides the font's subtype, whether the file is embedded as a program and
 * in which format, and whether a standard name replaces the one in the descriptor. Callers get a
 * reference to the row itself and may keep it.
 */
#include "components/pdfwriter/fonts/exported/ExportedKind.h"

#include <algorithm>

#include "components/pdfwriter/file/CPdfError.h"
#include "platform/text/utf8.h"

namespace folioport::pdfwriter {

const ExportedKind& ExportedKind::of(const std::filesystem::path& file) {
    using enum FontProgram::Format;
    // The table is static, so the references handed out stay valid for as long as the program
    // runs. Suffixes must be in lower case here, as the lookup lowers the file's before it
    // compares. A row with no format, or with {} to reach the name after it, has no program to
    // embed.
    static constexpr ExportedKind kinds[] = {{".non", "Type1"},
                                             {".pfb", "Type1", type1},
                                             {".pfa", "Type1", type1},
                                             {".pfb_t1", "Type1", type1},
                                             {".pfb_t1c", "Type1", type1C},
                                             {".pfb_t1cot", "Type1", openType},
                                             {".ttf", "TrueType", trueType},
                                             {".otf", "TrueType", openType},
                                             {".cid_non", "CIDFontType0"},
                                             {".cid_0", "CIDFontType0", type1},
                                             {".cid_0c", "CIDFontType0", cidType0C},
                                             {".cid_0cot", "CIDFontType0", openType},
                                             {".cid_2", "CIDFontType2", trueType},
                                             {".cid_2ot", "CIDFontType2", openType},
                                             {".n022003l", "Type1", {}, "Courier"},
                                             {".n022004l", "Type1", {}, "Courier-Bold"},
                                             {".n022024l", "Type1", {}, "Courier-BoldOblique"},
                                             {".n022023l", "Type1", {}, "Courier-Oblique"},
                                             {".n019003l", "Type1", {}, "Helvetica"},
                                             {".n019004l", "Type1", {}, "Helvetica-Bold"},
                                             {".n019024l", "Type1", {}, "Helvetica-BoldOblique"},
                                             {".n019023l", "Type1", {}, "Helvetica-Oblique"},
                                             {".s050000l", "Type1", {}, "Symbol"},
                                             {".n021004l", "Type1", {}, "Times-Bold"},
                                             {".n021024l", "Type1", {}, "Times-BoldItalic"},
                                             {".n021023l", "Type1", {}, "Times-Italic"},
                                             {".n021003l", "Type1", {}, "Times-Roman"},
                                             {".d050000l", "Type1", {}, "ZapfDingbats"}};
    // Only the part from the last dot counts, and it must match a whole suffix: "f1.CID_0C" finds
    // ".cid_0c" and not ".cid_0". The order of the rows therefore doesn't matter.
    const auto kind = std::ranges::find(kinds, lowerCase(file.extension().native()), &ExportedKind::suffix);
    require(kind != std::end(kinds), CPdfError::fontNotFound);
    return *kind;
}

}  // namespace folioport::pdfwriter
