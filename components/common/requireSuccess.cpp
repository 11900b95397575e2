#include "components/common/requireSuccess.h"

#include "interfaces/IKwLastError.h"
#include "platform/object/Failure.h"

namespace folioport::common {

std::string reasonOf(const IUnknown& component, const std::string& otherwise) {
    const auto* const teller = dynamic_cast<const IKwLastError*>(&component);
    std::string reason = teller ? teller->LastError() : std::string();
    return reason.empty() ? otherwise : reason;
}

void requireSuccess(HRESULT answer, const IUnknown& component, const std::string& whatFailed, HRESULT code) {
    if (answer == S_OK) return;
    if (answer == E_ABORT) throw Cancelled();
    if (code == S_OK) code = answer < 0 ? answer : errorFileFormat;
    throw Failure(code, reasonOf(component, whatFailed));
}

}  // namespace folioport::common
