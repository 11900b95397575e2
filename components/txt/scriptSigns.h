#pragma once

#include <string>
#include <string_view>

namespace folioport::txt {

enum class Script { none, raised, lowered };

/// "⁻⁶" for a raised "-6"; empty for what has no figure, or a character that Unicode doesn't raise or lower.
std::string scriptSigns(std::string_view text, Script script);

}  // namespace folioport::txt
