#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <thread>

#include "interfaces/IKwLastError.h"
#include "platform/object/Result.h"

namespace folioport::common {

/// Turns the exceptions of a component's methods into result codes and keeps the text of the last failure. A
/// success clears it, unless it is that of another thread, which may be about to ask.
class ResultKeeper : public virtual IKwLastError {
public:
    std::string LastError() const override;

protected:
    HRESULT answer(const std::function<void()>& work);

private:
    mutable std::mutex resultMutex_;
    std::string lastError_;
    std::thread::id failedThread_;
};

}  // namespace folioport::common
