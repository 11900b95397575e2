#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "components/pdfreader/settings/Configuration.h"
#include "components/pdfreader/settings/locateCMapFolder.h"

namespace folioport::pdfreader {

class CMapTable;
class CodeToUnicodeMap;
class UnicodeOutputMap;

/// The reader's configuration, and the maps that it leads to, each parsed once. It never changes, and any thread may
/// ask it. A name from a PDF only ever finds a regular file directly in one of the folders.
class EngineSettings {
public:
    /// The one of the process, from the user's "pdfrc".
    static const EngineSettings& shared();

    /// `findCMapFolder` is asked when the first standard CMap is needed.
    explicit EngineSettings(const std::filesystem::path& configFile,
                            std::filesystem::path (*findCMapFolder)() = locateCMapFolder);

    const ScalarSettings& scalars() const { return configuration_.scalars; }

    /// The characters of a glyph name: what is configured, else by the rules of the glyph list ("uni0416", "f_f_i",
    /// "a.sc"). Empty for an unknown name. The names of dingbats ("a20") count only in their own font.
    std::u32string textForGlyphName(std::string_view name, bool inZapfDingbats = false) const;
    /// The same where it is one character; else 0.
    char32_t unicodeForGlyphName(std::string_view name, bool inZapfDingbats = false) const;
    /// 0 for a name that the encoding lacks.
    static std::uint8_t macRomanCodeForGlyphName(std::string_view name);

    /// An Identity CMap, or one from a file; null for an unknown name. Throws Failure for a standard name when the
    /// CMap folder is missing. `depth` counts the files that led here.
    std::shared_ptr<const CMapTable> cmapFor(std::string_view collection, std::string_view name, int depth = 0) const;
    /// The characters of the CIDs of a collection such as "Adobe-Japan1"; null for an unknown one.
    std::shared_ptr<const CodeToUnicodeMap> cidToUnicode(std::string_view collection) const;
    /// What the characters of this font are to be replaced by; null as a rule.
    std::shared_ptr<const CodeToUnicodeMap> unicodeToUnicode(std::string_view fontName) const;
    /// The text of the file that a ToUnicode map names with "usecmap".
    std::optional<std::string> readToUnicodeFile(std::string_view name) const;
    /// Null for an unknown encoding.
    std::shared_ptr<const UnicodeOutputMap> unicodeMapFor(std::string_view encodingName) const;
    std::shared_ptr<const UnicodeOutputMap> textEncodingMap() const { return unicodeMapFor(scalars().textEncoding); }

    /// These two know the configured fonts only, and answer null for all others.
    const DisplayFontParam* findDisplayFont(std::string_view fontName) const;
    const DisplayFontParam* findCidDisplayFont(std::string_view fontName, std::string_view collection) const;
    /// The first file in the configured font folders that has this name and one of the extensions; else empty.
    std::filesystem::path searchFontFolders(std::string_view fontName,
                                            std::initializer_list<std::string_view> extensions) const;

    const PsFontEntry* psFontFor(std::string_view fontName) const;
    const PsFontEntry* psFont16For(std::string_view fontName, std::string_view collection, int writingMode) const;

private:
    template <class Map>
    using MapsByFile = std::map<std::filesystem::path, std::shared_ptr<const Map>>;

    template <class Map>
    std::shared_ptr<const Map> parsedOnce(MapsByFile<Map>& maps, const std::filesystem::path& file, auto parse) const;
    const std::filesystem::path& cmapFolder() const;
    std::filesystem::path findCMapFile(std::string_view collection, std::string_view name) const;

    const Configuration configuration_;
    std::filesystem::path (*const findCMapFolder_)();

    mutable std::recursive_mutex mutex_;  // a CMap that is being parsed asks for the one that it uses
    mutable std::optional<std::filesystem::path> cmapFolder_;
    mutable MapsByFile<CMapTable> cmaps_;
    mutable MapsByFile<CodeToUnicodeMap> cidToUnicodeMaps_;
    mutable MapsByFile<CodeToUnicodeMap> unicodeToUnicodeMaps_;
    mutable MapsByFile<UnicodeOutputMap> unicodeMaps_;
};

}  // namespace folioport::pdfreader
