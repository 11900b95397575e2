#pragma once

#include <filesystem>
#include <string>

#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport {

/// Lays out a pivot folder as XSL-FO (class COfficeFOFile).
class IOfficeFOFile : public virtual IUnknown {
public:
    virtual HRESULT GetFOXml(const std::filesystem::path& pivotFolder, std::string& foXml) = 0;
};

}  // namespace folioport
