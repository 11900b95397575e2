#pragma once

#include <cstdint>
#include <string>

#include "platform/text/NumberFormat.h"

namespace folioport {

/// A number as a list or a page shows it. Formats that have no signs of their own here give decimal numbers; bullets
/// and None give nothing.
std::string formatNumber(std::int64_t number, NumberFormat format);

}  // namespace folioport
