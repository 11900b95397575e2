#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "graphics/fonts/findFont.h"

namespace folioport::graphics {

/// What counts of a family's name: it is in small letters, without blanks, commas and hyphens, and "Adobe" is "a".
std::string familyKey(std::string_view name);

/// The families that stand for a missing one, the best first. Those that we package lead, so that machines agree.
struct StandIn {
    std::string_view family;
    std::span<const std::string_view> keys;
    bool sameWidths;
};

/// Null for a family without a stand-in of its own.
const StandIn* findStandIn(std::string_view key);

/// Nothing for a name that doesn't say.
std::optional<FontKind> kindInName(std::string_view key);
inline FontKind guessKind(std::string_view key) { return kindInName(key).value_or(FontKind::sans); }
std::span<const std::string_view> standInKeys(FontKind kind);

/// Nothing for a name that isn't known for East Asian text.
std::optional<Ideographs> ideographsInName(std::string_view key);
/// The family with these forms.
std::string_view ideographsKey(Ideographs forms, FontKind kind);

/// The families to ask first for a character that a face lacks.
std::span<const std::string_view> fallbackKeys();

}  // namespace folioport::graphics
