#pragma once

#include "interfaces/IOfficeEpubFile.h"
#include "tests/fakes/PagedFile.h"

namespace folioport {

class COfficeEpubFile : public PagedFile, public virtual IOfficeEpubFile {
public:
    COfficeEpubFile() : PagedFile("COfficeEpubFile", "EPUB", false) {}

    HRESULT SetAddParam(const std::string&, const AddParam&) override { return S_OK; }
    HRESULT GetAddParam(const std::string&, AddParam&) override { return S_OK; }
};

}  // namespace folioport
