#pragma once

#include <cstdint>
#include <vector>

namespace folioport::pdfreader {

/// What the arithmetic decoder has learnt of one context: twice its row in the table of probabilities, plus the more
/// probable decision. It is no character type, so that the compiler knows that storing one changes nothing else.
enum class MqContext : std::uint8_t {};

/// All contexts of one kind of decision; they begin as zero.
using MqContextTable = std::vector<MqContext>;

constexpr MqContext makeMqContext(int row, int moreProbable) { return static_cast<MqContext>(2 * row + moreProbable); }

}  // namespace folioport::pdfreader
