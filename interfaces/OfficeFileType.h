#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "platform/text/utf8.h"

namespace folioport {

/// The code of a file format, as task XML, options and components use it.
using OfficeFileType = std::int32_t;

namespace fileType {

inline constexpr OfficeFileType unknown = 0;
inline constexpr OfficeFileType docx = 65;  // also the pivot folder
inline constexpr OfficeFileType doc = 66;
inline constexpr OfficeFileType odt = 67;
inline constexpr OfficeFileType rtf = 68;
inline constexpr OfficeFileType txt = 69;
inline constexpr OfficeFileType html = 70;
inline constexpr OfficeFileType mht = 71;
inline constexpr OfficeFileType epub = 72;
inline constexpr OfficeFileType fb2 = 73;
inline constexpr OfficeFileType pptx = 129;
inline constexpr OfficeFileType ppt = 130;
inline constexpr OfficeFileType odp = 131;
inline constexpr OfficeFileType xlsx = 257;
inline constexpr OfficeFileType xls = 258;
inline constexpr OfficeFileType pdf = 513;
inline constexpr OfficeFileType djvu = 515;
inline constexpr OfficeFileType xps = 516;
inline constexpr OfficeFileType picture = 1024;  // any picture format
inline constexpr OfficeFileType jpeg = 1025;
inline constexpr OfficeFileType tiff = 1026;
inline constexpr OfficeFileType tga = 1027;
inline constexpr OfficeFileType gif = 1028;
inline constexpr OfficeFileType png = 1029;
inline constexpr OfficeFileType picturesFolder = 2049;  // the folder of a document's pictures

constexpr bool isText(OfficeFileType type) { return type > 0 && (type & 0x40); }
constexpr bool isPresentation(OfficeFileType type) { return type > 0 && (type & 0x80); }
constexpr bool isSpreadsheet(OfficeFileType type) { return type > 0 && (type & 0x100); }
constexpr bool isPaged(OfficeFileType type) { return type > 0 && (type & 0x200); }
constexpr bool isPicture(OfficeFileType type) { return type > 0 && (type & 0x400); }
/// A document of several pages becomes several files of such a format.
constexpr bool holdsOnePage(OfficeFileType type) { return isPicture(type) && type != tiff; }

/// How closely text that is made from pages follows them.
enum TextOfPages : std::int32_t { likeThePages = -1, flowingText = 3, textAlone = 4 };

struct Format {
    OfficeFileType type;
    std::string_view name;
    std::array<std::string_view, 3> extensions;  // lower case, the usual one first
    std::string_view component;                  // the class that reads and writes it
    const char* options = "";                    // the element that only its targets have among their options
    TextOfPages textOfPages = likeThePages;
};

inline constexpr Format formats[] = {
    {docx, "DOCX", {"docx"}, "COfficeDocxFile"},
    {doc, "DOC", {"doc"}, "COfficeDocFile"},
    {odt, "ODT", {"odt"}, "COfficeOdtFile"},
    {rtf, "RTF", {"rtf"}, "CRtfFile"},
    {txt, "TXT", {"txt"}, "COfficeTxtFile", "TXTOptions", textAlone},
    {html, "HTML", {"html", "htm"}, "COfficeHtmlFile", "", flowingText},
    {mht, "MHT", {"mht", "mhtml"}, "COfficeHtmlFile", "", flowingText},
    {epub, "EPUB", {"epub"}, "COfficeEpubFile", "EpubOptions"},
    {fb2, "FB2", {"fb2"}, "CFB2File"},
    {pptx, "PPTX", {"pptx"}, "COfficePptxFile"},
    {ppt, "PPT", {"ppt"}, "COfficePptFile"},
    {odp, "ODP", {"odp"}, "COfficeOdpFile"},
    {xlsx, "XLSX", {"xlsx"}, "COfficeDocxFile"},  // unpacked as it is
    {xls, "XLS", {"xls"}, "COfficeXlsFile"},
    {pdf, "PDF", {"pdf"}, "CPDFFile", "PDFOptions"},
    {djvu, "DjVu", {"djvu", "djv"}, "COfficeDjVuFile"},
    {xps, "XPS", {"xps"}, "CXPSFile"},
    {picture, "picture", {}, "COfficeImageFile"},
    {jpeg, "JPEG", {"jpg", "jpeg", "jpe"}, "COfficeImageFile", "JPEGOptions"},
    {tiff, "TIFF", {"tiff", "tif"}, "COfficeImageFile", "TIFFOptions"},
    {tga, "TGA", {"tga"}, "COfficeImageFile"},
    {gif, "GIF", {"gif"}, "COfficeImageFile"},
    {png, "PNG", {"png"}, "COfficeImageFile"},
    {picturesFolder, "folder of pictures", {}, ""},
};

/// Its row; one without a name for a code that is none.
constexpr Format formatOf(OfficeFileType type) {
    for (const Format& format : formats) {
        if (format.type == type) return format;
    }
    return {};
}

/// The format that an extension ("docx" or ".docx", any case) stands for; unknown for any other.
inline OfficeFileType ofExtension(std::string_view extension) {
    if (extension.starts_with('.')) extension.remove_prefix(1);
    if (extension.empty()) return unknown;
    for (const Format& format : formats) {
        for (std::string_view known : format.extensions) {
            if (equalIgnoringCase(extension, known)) return format.type;
        }
    }
    return unknown;
}

/// "DOCX" and its like; "unknown format" for a code that is none.
constexpr std::string_view nameOf(OfficeFileType type) {
    const std::string_view name = formatOf(type).name;
    return name.empty() ? "unknown format" : name;
}

}  // namespace fileType
}  // namespace folioport
