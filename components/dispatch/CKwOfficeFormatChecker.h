#pragma once

#include "components/common/ResultKeeper.h"
#include "components/dispatch/CreateFormatComponent.h"
#include "interfaces/IKwOfficeFormatChecker.h"

namespace folioport {

class CKwOfficeFormatChecker : public IKwOfficeFormatChecker, public common::ResultKeeper {
public:
    HRESULT GetFileFormat(const std::filesystem::path& file, OfficeFileType& format) override;
    HRESULT CanConvert(OfficeFileType source, OfficeFileType destination, bool& result) override;
    HRESULT CanView(OfficeFileType type, bool& result) override;
    bool HasComponent(OfficeFileType type) override { return dispatch::HasFormatComponent(type); }
};

}  // namespace folioport
