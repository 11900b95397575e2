#pragma once

#include <functional>
#include <type_traits>

#include "app/mediacontrols/timeline/items/KeepDeleted.h"

namespace folioport::mediacontrols {

/// Calls a handler when there is one. It may delete anything, also itself. Who goes on afterwards has a KeepDeleted.
template <class... Arguments>
void callHandler(const std::function<void(Arguments...)>& handler, std::type_identity_t<Arguments>... arguments) {
    if (!handler) return;
    KeepDeleted keepDeleted;
    auto copy = handler;
    copy(static_cast<Arguments>(arguments)...);
}

}  // namespace folioport::mediacontrols
