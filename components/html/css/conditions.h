#pragma once

#include <optional>
#include <string_view>

namespace folioport::html {

/// A document looks as the page does in a window that is about as wide as paper. Of rules for print alone only counts
/// what they show and hide; of rules for browsers without scripts, what they make visible, as a script would.
enum class Medium { screen, print, withoutScripts };

/// What a list of media stands for, screen or print; nothing when neither meets it.
std::optional<Medium> mediumOf(std::string_view media);

/// Whether what stands behind "@supports" holds for this reader.
bool isSupported(std::string_view condition);

}  // namespace folioport::html
