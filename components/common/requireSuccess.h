#pragma once

#include <string>

#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport::common {

/// Why the component's last call failed, in its own words; `otherwise` when it tells nothing.
std::string reasonOf(const IUnknown& component, const std::string& otherwise);

/// Throws unless a component answered S_OK: Cancelled for E_ABORT, else a Failure with the component's own reason, or
/// `whatFailed` when it tells none. The code is the component's unless another is given.
void requireSuccess(HRESULT answer, const IUnknown& component, const std::string& whatFailed, HRESULT code = S_OK);

}  // namespace folioport::common
