#pragma once

#include <array>
#include <string_view>

namespace folioport::rtf {

/// Words that stand for a character of text.
struct TextWord {
    std::string_view word;
    std::string_view text;
};

inline constexpr auto textWords = std::to_array<TextWord>({
    {"emdash", "\u2014"},
    {"endash", "\u2013"},
    {"bullet", "\u2022"},
    {"lquote", "\u2018"},
    {"rquote", "\u2019"},
    {"ldblquote", "\u201C"},
    {"rdblquote", "\u201D"},
    {"ltrmark", "\u200E"},
    {"rtlmark", "\u200F"},
});

}  // namespace folioport::rtf
