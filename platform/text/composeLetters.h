#pragma once

#include <string>
#include <string_view>

namespace folioport {

/// The text with each letter and its accents in one character where Unicode has it, as most programs write them. Names
/// that come from a Mac have an "é" as "e" and an accent.
std::string composeLetters(std::string_view text);

}  // namespace folioport
