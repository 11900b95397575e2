#include "components/pdfreader/fonts/glyphs/FontFamily.h"

#include <algorithm>

#include "components/pdfreader/fonts/GrCIDFont.h"
#include "components/pdfreader/settings/cleanFontName.h"
#include "graphics/fonts/findFont.h"
#include "graphics/fonts/installed/standIns.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::pdfreader {
namespace {

// That of a composite font may have the name of its CMap at its end; its descendant's has not.
std::string_view faceNameOf(const GrFont& font) {
    std::string_view name;
    if (font.isComposite()) name = static_cast<const GrCIDFont&>(font).descendant().dictGet("BaseFont").asName();
    if (name.empty()) name = font.writtenName();
    return name.empty() ? font.descriptor().fontName : name;
}

int codePageOfName(const GrFont& font) {
    constexpr int western = 1252;
    constexpr std::pair<std::string_view, int> eastAsian[] = {
        {"Adobe-Japan1", 932}, {"Adobe-GB1", 936}, {"Adobe-Korea1", 949}, {"Adobe-CNS1", 950}};
    for (const auto& [collection, page] : eastAsian) {
        if (font.isComposite() && static_cast<const GrCIDFont&>(font).collection() == collection) return page;
    }
    return western;
}

std::string readableNameOf(const GrFont& font) {
    const std::string_view bytes = faceNameOf(font);
    if (isUtf8(bytes)) return std::string(bytes);
    std::string name;
    CodePage::of(codePageOfName(font)).decodeLast(bytes, name);
    return name;
}

// Foundries have more words for a style than a family's name is freed of: "MinionPro-SemiboldIt".
bool styleHasAny(std::string_view fontName, std::initializer_list<std::string_view> words) {
    const std::string_view style = fontName.substr(std::min(fontName.find_first_of("-,"), fontName.size()));
    return std::ranges::any_of(words, [&](std::string_view word) { return style.find(word) != style.npos; });
}

// "SegoeUIBlack" is a bold "Segoe UI", but Arial Black a family of its own.
bool endsInHeavyStyle(std::string_view fontName) {
    const std::string key = graphics::familyKey(fontName);
    return (key.ends_with("black") || key.ends_with("heavy")) && !graphics::findStandIn(key);
}

// Journals are set in fonts such as "AdvTT2cba4af3.B" and "AdvTTf90d833a.BI".
bool endsWithLetter(std::string_view fontName, char style) {
    const std::string_view letters = fontName.substr(std::min(fontName.rfind('.'), fontName.size()));
    return (letters == ".B" || letters == ".I" || letters == ".BI") && letters.find(style) != letters.npos;
}

}  // namespace

FontFamily::FontFamily(const GrFont& font) {
    constexpr double lightestBold = 600;
    const std::string wholeName = readableNameOf(font);
    const FamilyAndStyle parts = cleanFontName(wholeName);
    name = parts.family;
    const bool isDemibold = styleHasAny(name, {"Demi"}) && !styleHasAny(name, {"Light", "light"});
    bold = parts.bold || isDemibold || styleHasAny(name, {"Bold", "bold", "Black", "Heavy"}) ||
           endsInHeavyStyle(name) || endsWithLetter(name, 'B') || font.isBold() ||
           font.descriptor().weight >= lightestBold;
    italic = parts.italic || styleHasAny(name, {"It", "Obl"}) || endsWithLetter(name, 'I') || font.isItalic();
}

std::string FontFamily::spelling() const {
    const graphics::Font font = graphics::findFont(name, bold, italic);
    return font.known ? font.family : name;
}

}  // namespace folioport::pdfreader
