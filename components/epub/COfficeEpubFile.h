#pragma once

#include "components/common/formats/FormatComponent.h"
#include "interfaces/IOfficeEpubFile.h"

namespace folioport {

/// The format component for EPUB books. It knows their package; the HTML component reads and writes the chapters.
class COfficeEpubFile : public common::FormatComponent, public virtual IOfficeEpubFile {
public:
    Ref<IKwDocumentRenderer> CommandRenderer() const override { return pages_; }
    HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) override;

protected:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;

private:
    void unpack(const std::filesystem::path& file, const std::filesystem::path& folder);

    Ref<IKwDocumentRenderer> pages_;
};

}  // namespace folioport
