#pragma once

#include "components/common/formats/FormatComponent.h"
#include "components/image/forEachPage.h"
#include "interfaces/IKwPagedFile.h"

namespace folioport {

/// Reads JPEG, PNG, GIF, TIFF and TGA files as a pivot folder and as pages, and writes pages as such files.
class COfficeImageFile : public common::FormatComponent, public virtual IKwPagedFile {
public:
    Ref<IKwDocumentRenderer> CommandRenderer() const override { return renderer_; }
    HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) override;

private:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;

    /// forEachPage(), with progress and cancel.
    void workOnPages(std::int32_t count, const image::PageWork& work);

    Ref<IKwDocumentRenderer> renderer_;
};

}  // namespace folioport
