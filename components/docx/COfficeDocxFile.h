#pragma once

#include "components/common/formats/FormatComponent.h"
#include "interfaces/IOfficeDocxFile.h"

namespace folioport {

/// The format component for DOCX: a pivot folder is nothing but an unpacked package.
class COfficeDocxFile : public common::FormatComponent, public virtual IOfficeDocxFile {
public:
    HRESULT AddObjects(const std::filesystem::path& pivotFolder, const std::string& xmlRequest) override;
    HRESULT ExtractPictures(const std::filesystem::path& pivotFolder,
                            const std::filesystem::path& picturesFolder) override;

protected:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;

private:
    void extractPictures(const std::filesystem::path& pivotFolder, const std::filesystem::path& picturesFolder);
};

}  // namespace folioport
