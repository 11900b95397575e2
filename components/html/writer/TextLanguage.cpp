#include "components/html/writer/TextLanguage.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "components/common/formats/languageTag.h"
#include "platform/text/utf8.h"

namespace folioport::html::writer {
namespace {

struct Script {
    char32_t first, last;
    std::string_view languages;  // first the usual one; any where there is none
};
constexpr auto scripts = std::to_array<Script>({
    {'A', 0x58F, ""},
    {0x590, 0x5FF, "he yi"},
    {0x600, 0x8FF, "ar fa ur ps ku ckb sd ug"},
    {0x900, 0x97F, "hi mr ne sa"},
    {0xE00, 0xE7F, "th"},
    {0x3040, 0x30FF, "ja"},
    {0x3400, 0x9FFF, "zh ja"},
    {0xAC00, 0xD7A3, "ko"},
});

/// Its place in the table, or the table's size.
std::size_t scriptOf(char32_t character) {
    const auto script = std::ranges::lower_bound(scripts, character, {}, &Script::last);
    return script != scripts.end() && script->first <= character ? script - scripts.begin() : scripts.size();
}

}  // namespace

void TextLanguage::count(std::string_view markup) {
    static_assert(scripts.size() == scriptCount);
    while (!markup.empty()) {
        if (markup.front() == '<') {
            markup.remove_prefix(std::min(markup.find('>'), markup.size() - 1) + 1);
            continue;
        }
        const std::size_t before = markup.size();
        const std::size_t script = scriptOf(takeCharacter(markup));
        if (script < scripts.size()) bytes_[script] += before - markup.size();
    }
}

std::string TextLanguage::among(const document::RtfInformation& information) const {
    constexpr std::size_t mostIdeographs = 10;  // for each of its own letters, in Japanese text
    std::array bytes = bytes_;
    std::size_t &kana = bytes[scriptOf(U'あ')], &ideographs = bytes[scriptOf(U'中')];
    if (ideographs < mostIdeographs * kana) kana += std::exchange(ideographs, 0);

    const Script& script = scripts[std::ranges::max_element(bytes) - bytes.begin()];
    if (script.languages.empty()) return common::languageTag(information.Language);
    for (const auto member : {&document::RtfInformation::Language, &document::RtfInformation::EastAsianLanguage,
                              &document::RtfInformation::ComplexLanguage}) {
        const std::string tag = common::languageTag(information.*member);
        for (const auto language : std::views::split(script.languages, ' '))
            if (std::ranges::equal(language, lowerCase(common::withoutRegion(tag)))) return tag;
    }
    return std::string(script.languages.substr(0, script.languages.find(' ')));
}

}  // namespace folioport::html::writer
