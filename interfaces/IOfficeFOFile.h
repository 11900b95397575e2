#pragma once

#include <filesystem>
#include <stop_token>
#include <string>

#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport {

/// Lays out a pivot folder as XSL-FO (class COfficeFOFile).
class IOfficeFOFile : public virtual IUnknown {
public:
    /// E_ABORT soon after `stop` asks for it.
    virtual HRESULT GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml,
                             std::stop_token stop = {}) = 0;
};

}  // namespace folioport
