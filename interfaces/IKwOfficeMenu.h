#pragma once

#include <string>

#include "platform/object/IUnknown.h"
#include "platform/object/Listeners.h"
#include "platform/object/Result.h"

namespace folioport {

/// Hears what a client sends through a menu relay, on the client's thread.
class MenuListener {
public:
    virtual void Fire(const std::string& xml) = 0;

protected:
    ~MenuListener() = default;
};

/// Passes texts on to all who listen (class CKwOfficeMenu).
class IKwOfficeMenu : public virtual IUnknown {
public:
    /// Does nothing.
    virtual HRESULT Open(const std::string& xml) = 0;
    virtual HRESULT FireEvent(const std::string& xml) = 0;

    [[nodiscard]] virtual Subscription Subscribe(MenuListener& listener) = 0;
};

}  // namespace folioport
