#pragma once

#include <cstdint>
#include <string>

#include "platform/object/Failure.h"

namespace folioport::common {

/// The same failure, with the page's number as people count, unless its source has named the page itself.
inline Failure pageFailure(std::int32_t page, const Failure& failure) {
    if (failure.text().starts_with("page ")) return failure;
    return Failure(failure.code(), "page " + std::to_string(page + 1) + ": " + failure.text());
}

}  // namespace folioport::common
