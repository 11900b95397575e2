#include "components/epub/writing/completeDetails.h"

#include <algorithm>
#include <string_view>

#include "components/common/formats/languageTag.h"
#include "platform/text/userLocale.h"
#include "platform/text/utf8.h"

namespace folioport::epub {

namespace {

// The first of a language stands for its other regions, and the very first for all other languages.
constexpr std::string_view languageTags[] = {
    "en-us", "ar-sa", "bg",    "ca",    "zh-tw", "cs",    "da",    "de-de", "el",    "es-es", "fi",    "fr-fr", "he",
    "hu",    "is",    "it-it", "ja",    "ko",    "nl-nl", "no-no", "pl",    "pt-br", "rm",    "ro",    "ru",    "hr",
    "sk",    "sq",    "sv-se", "th",    "tr",    "ur",    "id",    "uk",    "be",    "sl",    "et",    "lv",    "lt",
    "fa",    "vi",    "hy",    "az-az", "eu",    "sb",    "mk",    "ts",    "tn",    "xh",    "zu",    "af",    "fo",
    "hi",    "mt",    "gd",    "yi",    "ms-my", "sw",    "uz-uz", "tt",    "ta",    "mr",    "sa",    "ar-iq", "zh-cn",
    "de-ch", "en-gb", "es-mx", "fr-be", "it-ch", "nl-be", "pt-pt", "ro-mo", "ru-mo", "sv-fi", "gd-ie", "ms-bn", "ar-eg",
    "zh-hk", "de-at", "en-au", "fr-ca", "sr-sp", "ar-ly", "zh-sg", "de-lu", "en-ca", "es-gt", "fr-ch", "ar-dz", "zh-mo",
    "de-li", "en-nz", "es-cr", "fr-lu", "ar-ma", "en-ie", "es-pa", "ar-tn", "en-za", "es-do", "ar-om", "en-jm", "es-ve",
    "ar-ye", "en-cb", "es-co", "ar-sy", "en-bz", "es-pe", "ar-jo", "en-tt", "es-ar", "ar-lb", "es-ec", "ar-kw", "en-ph",
    "es-cl", "ar-ae", "es-uy", "ar-bh", "es-py", "ar-qa", "es-bo", "es-sv", "es-hn", "es-ni", "es-pr"};

/// "de_AT.UTF-8" gives "de-at".
std::string_view tagOfLocale(std::string_view locale) {
    std::string wanted = lowerCase(locale.substr(0, locale.find_first_of(".@")));
    std::ranges::replace(wanted, '_', '-');
    auto tag = std::ranges::find(languageTags, wanted);
    if (tag == std::end(languageTags))
        tag = std::ranges::find(languageTags, common::withoutRegion(wanted), common::withoutRegion);
    return tag == std::end(languageTags) ? languageTags[0] : *tag;
}

}  // namespace

BookDetails completeDetails(BookDetails details, const std::filesystem::path& bookFile) {
    if (trim(details.title).empty()) details.title = validUtf8(bookFile.stem().string());
    if (trim(details.author).empty()) details.author = "Unknown";
    details.language = common::languageTag(details.language);
    if (details.language.empty()) details.language = tagOfLocale(userLocale());
    return details;
}

}  // namespace folioport::epub
