#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace folioport::rtf {

/// The tag for the number by which RTF names a language: "de-AT" for 3079, only "de" for a rarer region of it. Empty
/// for an unknown number.
std::string_view languageTag(std::int64_t number);

/// The way back; an unknown region gives the language's first.
std::optional<int> languageNumber(std::string_view tag);

}  // namespace folioport::rtf
