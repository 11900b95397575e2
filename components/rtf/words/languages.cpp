#include "components/rtf/words/languages.h"

#include "components/common/formats/languageTag.h"
#include "platform/text/utf8.h"

namespace folioport::rtf {
namespace {

struct Language {
    int number;
    std::string_view tag;
};

constexpr Language languages[] = {
    {1025, "ar-SA"}, {1026, "bg-BG"},  {1027, "ca-ES"},   {2052, "zh-CN"},   {1028, "zh-TW"},  {3076, "zh-HK"},
    {1029, "cs-CZ"}, {1030, "da-DK"},  {1031, "de-DE"},   {2055, "de-CH"},   {3079, "de-AT"},  {1032, "el-GR"},
    {1033, "en-US"}, {2057, "en-GB"},  {3081, "en-AU"},   {4105, "en-CA"},   {5129, "en-NZ"},  {6153, "en-IE"},
    {7177, "en-ZA"}, {16393, "en-IN"}, {3082, "es-ES"},   {2058, "es-MX"},   {11274, "es-AR"}, {1035, "fi-FI"},
    {1036, "fr-FR"}, {2060, "fr-BE"},  {3084, "fr-CA"},   {4108, "fr-CH"},   {1037, "he-IL"},  {1038, "hu-HU"},
    {1039, "is-IS"}, {1040, "it-IT"},  {1041, "ja-JP"},   {1042, "ko-KR"},   {1043, "nl-NL"},  {2067, "nl-BE"},
    {1044, "nb-NO"}, {2068, "nn-NO"},  {1045, "pl-PL"},   {1046, "pt-BR"},   {2070, "pt-PT"},  {1048, "ro-RO"},
    {1049, "ru-RU"}, {1050, "hr-HR"},  {2074, "sr-Latn"}, {3098, "sr-Cyrl"}, {5146, "bs-BA"},  {1051, "sk-SK"},
    {1052, "sq-AL"}, {1053, "sv-SE"},  {1054, "th-TH"},   {1055, "tr-TR"},   {1056, "ur-PK"},  {1057, "id-ID"},
    {1058, "uk-UA"}, {1059, "be-BY"},  {1060, "sl-SI"},   {1061, "et-EE"},   {1062, "lv-LV"},  {1063, "lt-LT"},
    {1065, "fa-IR"}, {1066, "vi-VN"},  {1067, "hy-AM"},   {1069, "eu-ES"},   {1071, "mk-MK"},  {1078, "af-ZA"},
    {1079, "ka-GE"}, {1081, "hi-IN"},  {1086, "ms-MY"},   {1087, "kk-KZ"},   {1089, "sw-KE"},  {1093, "bn-IN"},
    {1097, "ta-IN"}};

constexpr int regionStep = 1024;

}  // namespace

std::string_view languageTag(std::int64_t number) {
    for (const Language& language : languages)
        if (language.number == number) return language.tag;
    for (const Language& language : languages)
        if (language.number % regionStep == number % regionStep) return common::withoutRegion(language.tag);
    return {};
}

std::optional<int> languageNumber(std::string_view tag) {
    for (const Language& language : languages)
        if (equalIgnoringCase(language.tag, tag)) return language.number;
    for (const Language& language : languages)
        if (equalIgnoringCase(common::withoutRegion(language.tag), common::withoutRegion(tag))) return language.number;
    return std::nullopt;
}

}  // namespace folioport::rtf
