#pragma once

#include <cstdint>
#include <string>

#include "document/model/Number.h"
#include "document/model/NumberFormat.h"

namespace folioport::document {

/// A number as a list or a page shows it. Formats that have no signs of their own here give decimal numbers; bullets
/// and None give nothing.
std::string formatNumber(std::int64_t number, Number format);

}  // namespace folioport::document
