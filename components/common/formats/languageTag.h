#pragma once

#include <algorithm>
#include <ranges>
#include <string>
#include <string_view>

#include "platform/text/utf8.h"

namespace folioport::common {

/// "en-US", also for "en_US"; empty for what has not the form of a language tag.
inline std::string languageTag(std::string_view language) {
    constexpr std::size_t longestPart = 8;
    constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyz", further = "abcdefghijklmnopqrstuvwxyz0123456789";
    std::string tag(trim(language));
    std::ranges::replace(tag, '_', '-');
    std::string_view allowed = letters;
    for (const auto range : std::views::split(tag, '-')) {
        const std::string part = lowerCase({range.begin(), range.end()});
        if (part.empty() || part.size() > longestPart || part.find_first_not_of(allowed) != part.npos) return {};
        allowed = further;
    }
    return tag;
}

/// "en" for "en-US".
inline std::string_view withoutRegion(std::string_view tag) { return tag.substr(0, tag.find('-')); }

}  // namespace folioport::common
