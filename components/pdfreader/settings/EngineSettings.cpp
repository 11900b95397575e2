/*
 * Answers questions about fonts, encodings and character maps from the configuration, from
 * built-in tables and from files. The configuration is read once, on construction; map files are
 * parsed on first use and kept, shared by all callers, in tables behind a mutex. Most look-ups try
 * a more specific source before a general one, and the order differs from method to method. Where
 * nothing is found, the answer is a null pointer, an empty value or 0, save for one missing-CMap
 * case that throws.
 */
#include "components/pdfreader/settings/EngineSettings.h"

#include <algorithm>
#include <span>

#include "components/pdfreader/cmaps/CMapTable.h"
#include "components/pdfreader/cmaps/CMapTokenizer.h"
#include "components/pdfreader/cmaps/CodeToUnicodeMap.h"
#include "components/pdfreader/cmaps/UnicodeOutputMap.h"
#include "graphics/fonts/tables/encodings.h"
#include "graphics/fonts/tables/glyphNames.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

template <class Value>
const Value* findByName(const Configuration::ByName<Value>& table, std::string_view name) {
    // The pointer leads into the table itself, so it is good only as long as the entry stays
    // there.
    const auto entry = table.find(name);
    return entry != table.end() ? &entry->second : nullptr;
}

// The name comes from a PDF.
std::filesystem::path findInFolders(std::span<const std::filesystem::path> folders, std::string_view name) {
    // A name with a slash could lead out of the folder, and an absolute one would replace it
    // altogether when joined. A zero character would end the path early for the system.
    if (name.find('/') != name.npos || name.find('\0') != name.npos) return {};
    for (const std::filesystem::path& folder : folders) {
        // An empty folder is passed over, because joining it with the name would search the
        // working directory.
        if (!folder.empty() && isReadableFile(folder / name)) return folder / name;
    }
    return {};
}

bool isStandardCMapName(std::string_view name) {
    return name == "H" || name == "V" || name.ends_with("-H") || name.ends_with("-V");
}

}  // namespace

const EngineSettings& EngineSettings::shared() {
    // Never destroyed: threads may draw until the very end of the program.
    static const EngineSettings& settings = *new EngineSettings({});
    return settings;
}

// The function is only stored here; cmapFolder calls it when the folder is first needed.
EngineSettings::EngineSettings(const std::filesystem::path& configFile, std::filesystem::path (*findCMapFolder)())
    : configuration_(readConfigFile(configFile)), findCMapFolder_(findCMapFolder) {}

std::u32string EngineSettings::textForGlyphName(std::string_view name, bool inZapfDingbats) const {
    const char32_t* configured = findByName(configuration_.glyphNameToUnicode, name);
    if (!configured) return graphics::glyphNameToText(name, inZapfDingbats);
    // A configured code of 0 gives a name no text at all, rather than falling back on the glyph
    // list.
    return *configured != 0 ? std::u32string{*configured} : std::u32string();
}

char32_t EngineSettings::unicodeForGlyphName(std::string_view name, bool inZapfDingbats) const {
    const std::u32string text = textForGlyphName(name, inZapfDingbats);
    // A name that stands for several characters, such as a ligature spelt out, has no single code
    // and gives 0.
    return text.size() == 1 ? text[0] : 0;
}

std::uint8_t EngineSettings::macRomanCodeForGlyphName(std::string_view name) {
    // The glyph list has the sign for ohms under this name, the encoding the Greek letter.
    const char32_t character = name == "Omega" ? U'\u03A9' : graphics::GlyphNameToUnicode(name);
    const auto code = std::ranges::find(graphics::macRomanEncoding, character);
    // The position in the table is the code. Characters below the space give 0 even if the table
    // holds them, the same answer as for one that isn't found.
    return character >= ' ' && code != graphics::macRomanEncoding.end() ? code - graphics::macRomanEncoding.begin() : 0;
}

template <class Map>
std::shared_ptr<const Map> EngineSettings::parsedOnce(MapsByFile<Map>& maps, const std::filesystem::path& file,
                                                      auto parse) const {
    // Held while parsing too, so a second thread that wants the same file waits and gets the same
    // map. If parsing throws, nothing is stored and the next call tries again.
    const std::lock_guard lock(mutex_);
    if (const auto known = maps.find(file); known != maps.end()) return known->second;
    // A failure isn't remembered either, so a file that appears later is still found.
    if (!isReadableFile(file)) return nullptr;
    auto map = std::make_shared<const Map>(parse(readFile(file)));
    return maps[file] = std::move(map);
}

const std::filesystem::path& EngineSettings::cmapFolder() const {
    const std::lock_guard lock(mutex_);
    // An empty path counts as an answer, so a search that finds no folder isn't repeated.
    if (!cmapFolder_) cmapFolder_ = findCMapFolder_();
    return *cmapFolder_;
}

std::filesystem::path EngineSettings::findCMapFile(std::string_view collection, std::string_view name) const {
    // The common folder goes before the configured ones, which are searched only if it lacks the
    // file.
    const std::filesystem::path standard = findInFolders({&cmapFolder(), 1}, name);
    const auto* configured = findByName(configuration_.cmapFolders, collection);
    return standard.empty() && configured ? findInFolders(*configured, name) : standard;
}

std::shared_ptr<const CMapTable> EngineSettings::cmapFor(std::string_view collection, std::string_view name,
                                                         int depth) const {
    if (auto identity = CMapTable::identity(name)) return identity;
    // The depth is handed on to the parser, and this limit ends a chain of CMaps that build on one
    // another, even a circular one.
    if (depth > deepestUseCMap) return nullptr;
    const std::filesystem::path file = findCMapFile(collection, name);
    // Throws only if there is no common folder at all and the name looks like a standard one, such
    // as UniJIS-UTF16-H. A CMap missing from an existing folder gives null instead.
    if (file.empty() && cmapFolder().empty() && isStandardCMapName(name)) {
        throw Failure(errorUnexpected,
                      "the CMap " + validUtf8(name) + " is missing: it comes with the package ghostscript");
    }
    return parsedOnce(cmaps_, file, [&](std::string_view text) {
        return std::move(*CMapTable::parse(text, collection, name, *this, depth));
    });
}

std::shared_ptr<const CodeToUnicodeMap> EngineSettings::cidToUnicode(std::string_view collection) const {
    // A configured file settles the matter: if it can't be read the answer is null, and the CMap
    // below isn't tried.
    if (const auto* file = findByName(configuration_.cidToUnicodeFiles, collection))
        return parsedOnce(cidToUnicodeMaps_, *file, CodeToUnicodeMap::parseCidToUnicode);
    // For the collection Adobe-Japan1 this looks for Adobe-Japan1-UCS2.
    const std::filesystem::path file = findCMapFile(collection, std::string(collection) + "-UCS2");
    return parsedOnce(cidToUnicodeMaps_, file, [this](std::string_view text) {
        CodeToUnicodeMap map = CodeToUnicodeMap::parseToUnicode(text, *this);
        map.dropVariationSelectors();
        return map;
    });
}

std::shared_ptr<const CodeToUnicodeMap> EngineSettings::unicodeToUnicode(std::string_view fontName) const {
    // The first piece found in the name wins, in the sorted order of the map and not that of the
    // file. With "Foo" and "FooBar" configured, the font FooBar-Bold gets the file of "Foo".
    for (const auto& [pattern, file] : configuration_.unicodeToUnicodeFiles) {
        if (fontName.find(pattern) != fontName.npos)
            return parsedOnce(unicodeToUnicodeMaps_, file, CodeToUnicodeMap::parseUnicodeToUnicode);
    }
    return nullptr;
}

std::optional<std::string> EngineSettings::readToUnicodeFile(std::string_view name) const {
    const std::filesystem::path file = findInFolders(configuration_.toUnicodeFolders, name);
    // Not kept, unlike the parsed maps: each call reads the file again.
    return file.empty() ? std::nullopt : std::optional(readFile(file));
}

std::shared_ptr<const UnicodeOutputMap> EngineSettings::unicodeMapFor(std::string_view encodingName) const {
    // Built-in maps go first, so a configured file can't replace one of them.
    if (auto builtIn = UnicodeOutputMap::builtIn(encodingName)) return builtIn;
    const auto* file = findByName(configuration_.unicodeMapFiles, encodingName);
    return file ? parsedOnce(unicodeMaps_, *file, UnicodeOutputMap::parse) : nullptr;
}

const DisplayFontParam* EngineSettings::findDisplayFont(std::string_view fontName) const {
    return findByName(configuration_.displayFontsByName, fontName);
}

const DisplayFontParam* EngineSettings::findCidDisplayFont(std::string_view fontName,
                                                           std::string_view collection) const {
    const DisplayFontParam* named = findByName(configuration_.namedCidDisplayFonts, fontName);
    return named ? named : findByName(configuration_.cidDisplayFonts, collection);
}

std::filesystem::path EngineSettings::searchFontFolders(std::string_view fontName,
                                                        std::initializer_list<std::string_view> extensions) const {
    // The folder counts before the extension: with .pfb and .ttf wanted, a .ttf in the first
    // folder is taken before a .pfb in the second.
    for (const std::filesystem::path& folder : configuration_.fontFolders) {
        for (const std::string_view extension : extensions) {
            if (auto file = findInFolders({&folder, 1}, std::string(fontName).append(extension)); !file.empty())
                return file;
        }
    }
    return {};
}

const PsFontEntry* EngineSettings::psFontFor(std::string_view fontName) const {
    return findByName(configuration_.psFontsByName, fontName);
}

const PsFontEntry* EngineSettings::psFont16For(std::string_view fontName, std::string_view collection,
                                               int writingMode) const {
    const auto find = [&](const std::vector<PsFontEntry>& entries, std::string_view name) {
        // Here the first matching line of the configuration wins, while in the tables by name it
        // is the last.
        const auto entry = std::ranges::find_if(entries, [&](const PsFontEntry& entry) {
            return entry.pdfFontName == name && entry.writingMode == writingMode;
        });
        return entry != entries.end() ? &*entry : nullptr;
    };
    // An entry for the font in the other writing mode doesn't match, so the collection still gets
    // its turn.
    const PsFontEntry* named = find(configuration_.psNamedFont16Entries, fontName);
    return named ? named : find(configuration_.psFont16Entries, collection);
}

}  // namespace folioport::pdfreader
