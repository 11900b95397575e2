#pragma once

#include <utility>

namespace folioport::itemview {

/// Calls a handler if there is one. The handler may destroy whoever raises the event, so set your state before, and go
/// on after it only through a guard: `QPointer self(this); raiseEvent(OnClick, …); if (!self) return;`
template <typename Handler, typename... Arguments>
void raiseEvent(const Handler& handler, Arguments&&... arguments) {
    if (const Handler copy = handler) copy(std::forward<Arguments>(arguments)...);
}

}  // namespace folioport::itemview
