#include "components/pdfreader/settings/cleanFontName.h"

#include <algorithm>

namespace folioport::pdfreader {
namespace {

constexpr std::string_view nameSeparators = " ,-";

std::string_view withoutSubsetTag(std::string_view name) {
    constexpr std::size_t tagLength = 6;
    const auto isCapital = [](char letter) { return letter >= 'A' && letter <= 'Z'; };
    while (name.find('+') == tagLength && std::ranges::all_of(name.substr(0, tagLength), isCapital))
        name.remove_prefix(tagLength + 1);
    return name;
}

// Takes the word and the separators before it off the name, unless nothing would be left.
bool takeEnding(std::string_view& name, std::string_view word) {
    if (!name.ends_with(word)) return false;
    const std::size_t last = name.substr(0, name.size() - word.size()).find_last_not_of(nameSeparators);
    if (last == name.npos) return false;
    name = name.substr(0, last + 1);
    return true;
}

// "Roman" is a style in "Palatino-Roman", but not in "Times-New-Roman" or "NimbusRoman".
void takeRomanStyle(std::string_view& name) {
    std::string_view family = name;
    if ((takeEnding(family, "-Roman") || takeEnding(family, ",Roman")) && !family.ends_with("New")) name = family;
}

}  // namespace

FamilyAndStyle cleanFontName(std::string_view pdfFontName) {
    std::string_view name = withoutSubsetTag(pdfFontName);
    takeEnding(name, "MT");
    const bool italic = takeEnding(name, "Italic") || takeEnding(name, "Oblique");
    const bool bold = takeEnding(name, "Bold");
    if (!takeEnding(name, "Regular")) takeRomanStyle(name);
    takeEnding(name, "MT");
    takeEnding(name, "PS");
    return {name, bold, italic};
}

}  // namespace folioport::pdfreader
