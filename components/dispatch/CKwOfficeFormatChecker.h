#pragma once

#include <mutex>
#include <string>

#include "interfaces/IKwLastError.h"
#include "interfaces/IKwOfficeFormatChecker.h"

namespace folioport {

class CKwOfficeFormatChecker : public IKwOfficeFormatChecker, public IKwLastError {
public:
    HRESULT GetFileFormat(const std::filesystem::path& file, OfficeFileType& format) override;
    HRESULT CanConvert(OfficeFileType source, OfficeFileType destination, bool& result) override;
    HRESULT CanView(OfficeFileType type, bool& result) override;
    std::string LastError() const override;

private:
    mutable std::mutex mutex_;
    std::string lastError_;
};

}  // namespace folioport
