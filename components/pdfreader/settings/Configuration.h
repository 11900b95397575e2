#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "components/pdfreader/settings/ScalarSettings.h"

namespace folioport::pdfreader {

/// A font file that stands for a font which a PDF doesn't embed.
struct DisplayFontParam {
    enum class FileType { type1, trueType };

    FileType fileType = FileType::type1;
    std::filesystem::path path;
};

/// The PostScript font that stands for a font or a collection.
struct PsFontEntry {
    std::string pdfFontName;
    int writingMode = 0;
    std::string psFontName;
    std::string encoding;
};

/// What a "pdfrc" file says.
struct Configuration {
    template <class Value>
    using ByName = std::map<std::string, Value, std::less<>>;
    using Folders = std::vector<std::filesystem::path>;

    ScalarSettings scalars;

    ByName<char32_t> glyphNameToUnicode;                  // before the glyph list
    ByName<std::filesystem::path> cidToUnicodeFiles;      // by collection
    ByName<std::filesystem::path> unicodeToUnicodeFiles;  // by a piece of a font's name
    ByName<std::filesystem::path> unicodeMapFiles;        // by encoding
    ByName<Folders> cmapFolders;                          // by collection
    Folders toUnicodeFolders;
    Folders fontFolders;

    ByName<DisplayFontParam> displayFontsByName;
    ByName<DisplayFontParam> namedCidDisplayFonts;
    ByName<DisplayFontParam> cidDisplayFonts;  // by collection

    ByName<PsFontEntry> psFontsByName;
    std::vector<PsFontEntry> psNamedFont16Entries;
    std::vector<PsFontEntry> psFont16Entries;
};

/// Reads the first that can be read of: the named file, "pdfrc" in the home folder, "pdfrc" beside the program. Lines
/// that make no sense are skipped in silence.
Configuration readConfigFile(const std::filesystem::path& file);

}  // namespace folioport::pdfreader
