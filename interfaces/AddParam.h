#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "platform/object/Ref.h"

namespace folioport {

/// The value of a named extra parameter. An object ignores names that it doesn't know, with S_OK.
using AddParam = std::variant<std::monostate, std::int32_t, double, std::string, Ref<IUnknown>>;

}  // namespace folioport
