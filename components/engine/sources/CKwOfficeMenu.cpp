#include "components/engine/sources/CKwOfficeMenu.h"

namespace folioport {

HRESULT CKwOfficeMenu::FireEvent(const std::string& xml) {
    const auto listeners = listeners_;
    listeners->notify([&](MenuListener& listener) {
        try {
            listener.Fire(xml);
        } catch (...) {  // the others are to hear it too
        }
    });
    return S_OK;
}

}  // namespace folioport
