#include "components/dispatch/CKwOfficeFormatChecker.h"

#include "components/dispatch/DetectFileFormat.h"

namespace folioport {

HRESULT CKwOfficeFormatChecker::GetFileFormat(const std::filesystem::path& file, OfficeFileType& format) {
    format = DetectFileFormat(file);
    std::string reason = format == fileType::unknown ? reasonForUnknownFormat(file) : std::string();
    std::lock_guard lock(mutex_);
    lastError_ = std::move(reason);
    return S_OK;
}

HRESULT CKwOfficeFormatChecker::CanConvert(OfficeFileType, OfficeFileType, bool& result) {
    result = true;
    return S_OK;
}

HRESULT CKwOfficeFormatChecker::CanView(OfficeFileType, bool& result) {
    result = true;
    return S_OK;
}

std::string CKwOfficeFormatChecker::LastError() const {
    std::lock_guard lock(mutex_);
    return lastError_;
}

}  // namespace folioport
