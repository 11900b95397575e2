#pragma once

#include "document/model/Number.h"
#include "platform/text/formatNumber.h"

namespace folioport::document {

/// With a format as the records keep it; an unset one is decimal.
inline std::string formatNumber(std::int64_t number, Number format) {
    return folioport::formatNumber(number, static_cast<NumberFormat>(format.value_or(0)));
}

}  // namespace folioport::document
