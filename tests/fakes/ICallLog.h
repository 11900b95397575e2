#pragma once

#include <string>
#include <vector>

#include "platform/object/IUnknown.h"

namespace folioport {

/// What the fakes of this process were asked to do, in order, one line a call (class CCallLog; each object shows the
/// same lines).
class ICallLog : public virtual IUnknown {
public:
    virtual std::vector<std::string> calls() const = 0;
    virtual void clear() = 0;
};

}  // namespace folioport
