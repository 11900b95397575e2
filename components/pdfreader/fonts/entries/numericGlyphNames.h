#pragma once

#include <span>
#include <string_view>

namespace folioport::pdfreader {

class EngineSettings;

/// Whether the unknown names of a font count in hexadecimal digits: "G4A" tells so, "BT" beside "BA" tells otherwise.
bool areHexadecimalNames(std::span<const std::string_view> names, const EngineSettings& settings);

/// The character that a name such as "G41" or "a72" counts up to, 255 at most; 0 for any other name.
char32_t numberInGlyphName(std::string_view name, bool hexadecimal);

}  // namespace folioport::pdfreader
