#pragma once

#include <string>

#include "platform/object/IUnknown.h"

namespace folioport {

/// Tells in words why the object's last call failed; empty after a success.
class IKwLastError : public virtual IUnknown {
public:
    virtual std::string LastError() const = 0;
};

}  // namespace folioport
