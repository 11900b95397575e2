#include "components/common/requireSuccess.h"

#include "interfaces/IKwLastError.h"
#include "platform/object/Failure.h"

namespace folioport {

void requireSuccess(HRESULT answer, const IUnknown& component, const std::string& whatFailed, HRESULT code) {
    if (answer == S_OK) return;
    if (answer == E_ABORT) throw Cancelled();
    if (code == S_OK) code = answer < 0 ? answer : errorFileFormat;
    const auto* teller = dynamic_cast<const IKwLastError*>(&component);
    std::string reason = teller ? teller->LastError() : std::string();
    throw Failure(code, reason.empty() ? whatFailed : std::move(reason));
}

}  // namespace folioport
