#pragma once

#include <filesystem>

#include "interfaces/OfficeFileType.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Result.h"

namespace folioport {

/// Tells a file's format from its content, then from its extension (class CKwOfficeFormatChecker). Also answers
/// IKwLastError: why the last file wasn't recognised.
class IKwOfficeFormatChecker : public virtual IUnknown {
public:
    /// S_OK for every file; `format` is 0 when it isn't recognised.
    virtual HRESULT GetFileFormat(const std::filesystem::path& file, OfficeFileType& format) = 0;
    virtual HRESULT CanConvert(OfficeFileType source, OfficeFileType destination, bool& result) = 0;
    virtual HRESULT CanView(OfficeFileType type, bool& result) = 0;
    /// Whether a component for the format is installed; without one it can be neither read nor written.
    virtual bool HasComponent(OfficeFileType type) = 0;
};

}  // namespace folioport
