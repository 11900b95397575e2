#include "components/dispatch/CKwOfficeFormatChecker.h"

#include "components/dispatch/DetectFileFormat.h"
#include "platform/object/Failure.h"

namespace folioport {

using namespace dispatch;

HRESULT CKwOfficeFormatChecker::GetFileFormat(const std::filesystem::path& file, OfficeFileType& format) {
    format = fileType::unknown;
    answer([&] {
        format = DetectFileFormat(file);
        if (format == fileType::unknown) throw Failure(errorFileFormat, reasonForUnknownFormat(file));
    });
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

}  // namespace folioport
