/*
 * Turns one line of a configuration file, split into a key and its words, into a change of one
 * setting. Most keys are looked up in a table that pairs the key with a pointer to a member, and
 * the type of that member picks the parseInto overload that reads the word. The paper size and the
 * imageable area take several words and touch other fields, so they are handled outside the table.
 * A word that no rule accepts leaves the earlier value standing, so defaults survive a bad line.
 */
#include "components/pdfreader/settings/ScalarSettings.h"

#include <algorithm>
#include <variant>

#include "platform/text/numbers.h"

namespace folioport::pdfreader {
namespace {

// Expands to one pointer-to-member type for each value type. A setting of a new type needs that
// type in the list in SettingKey and a parseInto overload, or the visit in set() won't compile.
template <class... Types>
using MemberOfAny = std::variant<Types ScalarSettings::*...>;

struct SettingKey {
    std::string_view key;
    MemberOfAny<bool, int, double, std::string, std::optional<std::string>, PsLevel, LineEnd, ScreenType> member;
};

// Keys are compared exactly, with their case. The key is what users write and may differ from the
// member, as in "psEmbedType1Fonts" for psEmbedType1.
constexpr SettingKey settingKeys[] = {
    {"psFile", &ScalarSettings::psFile},
    {"psCrop", &ScalarSettings::psCrop},
    {"psExpandSmaller", &ScalarSettings::psExpandSmaller},
    {"psShrinkLarger", &ScalarSettings::psShrinkLarger},
    {"psCenter", &ScalarSettings::psCenter},
    {"psDuplex", &ScalarSettings::psDuplex},
    {"psLevel", &ScalarSettings::psLevel},
    {"psEmbedType1Fonts", &ScalarSettings::psEmbedType1},
    {"psEmbedTrueTypeFonts", &ScalarSettings::psEmbedTrueType},
    {"psEmbedCIDPostScriptFonts", &ScalarSettings::psEmbedCIDPostScript},
    {"psEmbedCIDTrueTypeFonts", &ScalarSettings::psEmbedCIDTrueType},
    {"psPreload", &ScalarSettings::psPreload},
    {"psOPI", &ScalarSettings::psOPI},
    {"psASCIIHex", &ScalarSettings::psASCIIHex},
    {"textEncoding", &ScalarSettings::textEncoding},
    {"textEOL", &ScalarSettings::textEOL},
    {"textPageBreaks", &ScalarSettings::textPageBreaks},
    {"textKeepTinyChars", &ScalarSettings::textKeepTinyChars},
    {"initialZoom", &ScalarSettings::initialZoom},
    {"continuousView", &ScalarSettings::continuousView},
    {"urlCommand", &ScalarSettings::urlCommand},
    {"movieCommand", &ScalarSettings::movieCommand},
    {"enableGlyphLib", &ScalarSettings::enableGlyphLib},
    {"antialias", &ScalarSettings::antialias},
    {"vectorAntialias", &ScalarSettings::vectorAntialias},
    {"strokeAdjust", &ScalarSettings::strokeAdjust},
    {"screenType", &ScalarSettings::screenType},
    {"screenSize", &ScalarSettings::screenSize},
    {"screenDotRadius", &ScalarSettings::screenDotRadius},
    {"screenGamma", &ScalarSettings::screenGamma},
    {"screenBlackThreshold", &ScalarSettings::screenBlackThreshold},
    {"screenWhiteThreshold", &ScalarSettings::screenWhiteThreshold},
    {"mapNumericCharNames", &ScalarSettings::mapNumericCharNames},
    {"mapUnknownCharNames", &ScalarSettings::mapUnknownCharNames},
    {"printCommands", &ScalarSettings::printCommands},
    {"errQuiet", &ScalarSettings::errQuiet},
};

struct PaperSize {
    std::string_view name;
    int width, height;
};

constexpr PaperSize paperSizes[] = {
    {"match", -1, -1}, {"letter", 612, 792}, {"legal", 612, 1008}, {"A4", 595, 842}, {"A3", 842, 1190}};

// The words stand in the order of the values, from `first` on.
template <class Choice>
void choose(Choice& setting, std::string_view word, std::initializer_list<std::string_view> words, Choice first = {}) {
    // A word's index is added to `first`: "clustered" has index 1, and with ScreenType::dispersed
    // (1) as the first that gives 2, ScreenType::clustered. The lists below must therefore follow
    // the order of their enums. For bool, "no" is 0 and "yes" is 1.
    const auto found = std::ranges::find(words, word);
    if (found != words.end()) setting = static_cast<Choice>(static_cast<int>(first) + (found - words.begin()));
}

bool isSignedText(std::string_view word, std::string_view characters) {
    // The bool serves as the index at which the search begins, so a leading minus is skipped:
    // "-12" passes, while "+5" and "12pt" are refused.
    return !word.empty() && word.find_first_not_of(characters, word.starts_with('-')) == word.npos;
}

void parseInto(bool& setting, std::string_view word) { choose(setting, word, {"no", "yes"}); }
void parseInto(LineEnd& setting, std::string_view word) { choose(setting, word, {"unix", "dos", "mac"}); }
void parseInto(std::string& setting, std::string_view word) { setting = word; }
// Even an empty word makes the optional hold a value, which differs from a key that was never set.
void parseInto(std::optional<std::string>& setting, std::string_view word) { setting = word; }

void parseInto(PsLevel& setting, std::string_view word) {
    choose(setting, word, {"level1", "level1sep", "level2", "level2sep", "level3", "level3Sep"});
}

void parseInto(ScreenType& setting, std::string_view word) {
    // Begins at dispersed, so no word leads back to notSet.
    choose(setting, word, {"dispersed", "clustered", "stochasticClustered"}, ScreenType::dispersed);
}

void parseInto(int& setting, std::string_view word) {
    if (isSignedText(word, "0123456789")) setting = leadingNumber(word);
}

void parseInto(double& setting, std::string_view word) {
    if (isSignedText(word, "0123456789.")) setting = leadingReal(word);
}

void setPaperSize(ScalarSettings& settings, std::span<const std::string_view> values) {
    const auto set = [&](int width, int height) {
        settings.psPaperSizeWidth = width;
        settings.psPaperSizeHeight = height;
        // A new paper size also resets the imageable area: "letter" gives {0, 0, 612, 792}. An
        // area of its own must therefore be set after the size, or it is lost.
        settings.psImageableArea = {0, 0, width, height};
    };
    if (values.size() == 2) set(leadingNumber(values[0]), leadingNumber(values[1]));
    for (const PaperSize& paper : paperSizes) {
        if (values.size() == 1 && values[0] == paper.name) set(paper.width, paper.height);
    }
}

}  // namespace

void ScalarSettings::set(std::string_view key, std::span<const std::string_view> values) {
    if (key == "psPaperSize") setPaperSize(*this, values);
    // The count is checked first because transform writes one element for each value into an array
    // of four.
    if (key == "psImageableArea" && values.size() == psImageableArea.size())
        std::ranges::transform(values, psImageableArea.begin(), leadingNumber);
    const SettingKey* row = std::ranges::find(settingKeys, key, &SettingKey::key);
    // The table's settings take exactly one word; with none or several the line is ignored. The
    // visitor is compiled once for each member type, which is how the overload is chosen.
    if (row != std::end(settingKeys) && values.size() == 1)
        std::visit([&](auto member) { parseInto(this->*member, values[0]); }, row->member);
}

}  // namespace folioport::pdfreader
