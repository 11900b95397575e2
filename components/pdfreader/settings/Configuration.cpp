/*
 * Reads a configuration file into plain tables. The first readable candidate is taken alone, and
 * its settings aren't merged with those of the others. Each line is split into a key and values,
 * and the number of values decides which handler sees it; the handlers ignore keys they don't
 * know. Included files are read on the spot by the same reader, so their lines take effect at the
 * place of the include.
 */
#include "components/pdfreader/settings/Configuration.h"

#include <cstdlib>

#include "components/pdfreader/cmaps/textLines.h"
#include "platform/files/files.h"

namespace folioport::pdfreader {
namespace {

constexpr std::string_view configFileName = "pdfrc";
constexpr std::size_t largestConfigFile = 16 << 20;
constexpr int deepestInclude = 16;
constexpr int mostIncludes = 256;  // a file that includes itself several times would branch at each depth

/// Applies the lines of a configuration file, and of those that it includes.
class ConfigReader {
public:
    explicit ConfigReader(Configuration& configuration) : configuration_(configuration) {}

    void read(std::string_view text) {
        while (!text.empty()) parseConfigLine(takeLine(text));
    }

private:
    using Values = std::span<const std::string_view>;

    // The words are views into the file's text, which is gone after reading, so whatever is stored
    // from them has to be a copy. The scalar settings are offered each line, whatever its number
    // of values.
    void parseConfigLine(std::string_view line) {
        const std::string_view key = takeWord(line, true).value_or("");
        std::vector<std::string_view> values;
        while (const auto value = takeWord(line, true)) values.push_back(*value);

        configuration_.scalars.set(key, values);
        if (values.size() == 1) setPath(key, values[0]);
        if (values.size() == 2) setNamed(key, std::string(values[0]), values[1]);
        if (values.size() == 4) addPsFont16(key, values);
    }

    void setPath(std::string_view key, const std::filesystem::path& path) {
        if (key == "include") include(path);
        if (key == "nameToUnicode") readGlyphNames(readFileStart(path, largestConfigFile));
        if (key == "toUnicodeDir") configuration_.toUnicodeFolders.push_back(path);
        if (key == "fontDir") configuration_.fontFolders.push_back(path);
    }

    // A later line replaces an earlier one of the same name, except for cMapDir, whose folders add
    // up in the order of the lines.
    void setNamed(std::string_view key, const std::string& name, std::string_view value) {
        if (key == "cidToUnicode") configuration_.cidToUnicodeFiles[name] = value;
        if (key == "unicodeToUnicode") configuration_.unicodeToUnicodeFiles[name] = value;
        if (key == "unicodeMap") configuration_.unicodeMapFiles[name] = value;
        if (key == "cMapDir") configuration_.cmapFolders[name].push_back(value);
        if (key == "psFont") configuration_.psFontsByName[name] = {name, 0, std::string(value)};
        if (key.ends_with("T1") || key.ends_with("TT")) registerDisplayFont(key, name, value);
    }

    void registerDisplayFont(std::string_view key, const std::string& name, std::string_view file) {
        using enum DisplayFontParam::FileType;
        // The type has to be read before the suffix is cut off: displayCIDFontTT gives trueType
        // and then the key displayCIDFont.
        const DisplayFontParam font{key.ends_with("TT") ? trueType : type1, file};
        key.remove_suffix(2);
        if (key == "displayFont") configuration_.displayFontsByName[name] = font;
        if (key == "displayNamedCIDFont") configuration_.namedCidDisplayFonts[name] = font;
        if (key == "displayCIDFont") configuration_.cidDisplayFonts[name] = font;
    }

    void addPsFont16(std::string_view key, Values values) {
        // The second value is the writing mode, stored as 0 for H and 1 for V; a line with
        // anything else is dropped.
        if (values[1] != "H" && values[1] != "V") return;
        const PsFontEntry entry{std::string(values[0]), values[1] == "V", std::string(values[2]),
                                std::string(values[3])};
        if (key == "psNamedFont16") configuration_.psNamedFont16Entries.push_back(entry);
        if (key == "psFont16") configuration_.psFont16Entries.push_back(entry);
    }

    void include(const std::filesystem::path& file) {
        // The depth goes down again after each file, the total doesn't. With the depth limit
        // alone, a file that includes itself twice would be read 65,536 times at the deepest
        // level.
        if (depth_ == deepestInclude || includes_ == mostIncludes) return;
        ++includes_;
        ++depth_;
        read(readFileStart(file, largestConfigFile));
        --depth_;
    }

    void readGlyphNames(std::string_view text) {
        while (!text.empty()) {
            std::string_view line = takeLine(text);
            // The code comes first and the name second, as in "0041 A". A line that lacks either
            // is skipped, and a later line for the same name wins.
            const auto character = leadingHexadecimal(takeWord(line));
            const auto name = takeWord(line);
            if (character && name) configuration_.glyphNameToUnicode[std::string(*name)] = *character;
        }
    }

    Configuration& configuration_;
    int depth_ = 0;
    int includes_ = 0;
};

std::filesystem::path homeFolderPath() {
    const char* const home = std::getenv("HOME");
    return home ? home : ".";
}

std::filesystem::path programFolderPath() {
    std::error_code error;
    // On an error the path is empty, so the candidate becomes a bare "pdfrc" in the working
    // directory.
    return std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
}

}  // namespace

Configuration readConfigFile(const std::filesystem::path& file) {
    Configuration configuration;
    for (const auto& candidate : {file, homeFolderPath() / configFileName, programFolderPath() / configFileName}) {
        if (!isReadableFile(candidate)) continue;
        ConfigReader(configuration).read(readFileStart(candidate, largestConfigFile));
        break;
    }
    return configuration;
}

}  // namespace folioport::pdfreader
