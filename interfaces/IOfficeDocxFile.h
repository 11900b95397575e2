#pragma once

#include "interfaces/IKwOfficeFileTemplate.h"

namespace folioport {

/// What the DOCX component (class COfficeDocxFile) can do besides loading and saving.
class IOfficeDocxFile : public virtual IKwOfficeFileTemplate {
public:
    /// Appends the paragraphs and links of an "AddObjects" element to the main part of an unpacked package.
    virtual HRESULT AddObjects(const std::filesystem::path& pivotFolder, const std::string& xmlRequest) = 0;
    /// Copies every picture that the package's relationships name into an existing folder.
    virtual HRESULT ExtractPictures(const std::filesystem::path& pivotFolder,
                                    const std::filesystem::path& picturesFolder) = 0;
};

}  // namespace folioport
