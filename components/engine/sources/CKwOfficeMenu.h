#pragma once

#include "interfaces/IKwOfficeMenu.h"

namespace folioport {

/// Passes each text on as it is.
class CKwOfficeMenu : public IKwOfficeMenu {
public:
    HRESULT Open(const std::string&) override { return S_OK; }
    HRESULT FireEvent(const std::string& xml) override;
    Subscription Subscribe(MenuListener& listener) override { return listeners_->add(listener); }

private:
    // A listener may let go of this object.
    const std::shared_ptr<Listeners<MenuListener>> listeners_ = std::make_shared<Listeners<MenuListener>>();
};

}  // namespace folioport
