#pragma once

#include <string>

#include "interfaces/AddParam.h"
#include "interfaces/IKwPagedFile.h"

namespace folioport {

/// The EPUB component (class COfficeEpubFile). It writes a book from the pivot folder, or from the pages of its command
/// renderer when the options hold "LoadInCommandRenderer".
class IOfficeEpubFile : public virtual IKwPagedFile {
public:
    virtual HRESULT SetAddParam(const std::string& name, const AddParam& value) = 0;
    virtual HRESULT GetAddParam(const std::string& name, AddParam& value) = 0;
};

}  // namespace folioport
