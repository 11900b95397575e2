#pragma once

#include <string>

#include "interfaces/AddParam.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport {

/// Named extra parameters. An object that doesn't know a name does nothing and answers S_OK.
class IKwAddParams : public virtual IUnknown {
public:
    virtual HRESULT SetAddParam(const std::string& /*name*/, const AddParam& /*value*/) { return S_OK; }
    virtual HRESULT GetAddParam(const std::string& /*name*/, AddParam& /*value*/) { return S_OK; }
};

}  // namespace folioport
