#pragma once

#include <functional>
#include <optional>

#include "platform/object/Failure.h"

namespace folioport::common {

/// Runs `work` and turns whatever it throws into a code and a text; nothing after a success.
std::optional<Failure> failureOf(const std::function<void()>& work);

}  // namespace folioport::common
