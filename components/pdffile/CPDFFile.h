#pragma once

#include <vector>

#include "components/common/formats/FormatComponent.h"
#include "interfaces/IPDFFile.h"
#include "interfaces/IPDFReader.h"

namespace folioport {

/// Loads a PDF file with a CPDFReader and is then the source of its pages; saves pages with a CPDFWriter.
class CPDFFile : public common::FormatComponent, public virtual IPDFFile, public virtual IKwOfficePages {
public:
    Ref<IKwDocumentRenderer> CommandRenderer() const override { return renderer_; }
    HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) override;
    HRESULT PDFFromXml(const std::filesystem::path& destinationFile, const std::string& sourceXml,
                       const std::string& xmlOptions) override;
    HRESULT GetAddParam(const std::string& name, AddParam& value) override;

    std::int32_t PagesCount() const override { return static_cast<std::int32_t>(pageSizes_.size()); }
    /// A number outside the document means its first or last page.
    HRESULT GetPageInfo(std::int32_t page, double& width, double& height, double& dpiX, double& dpiY) override;
    HRESULT DrawPage(std::int32_t page, IKwRenderer& renderer, std::stop_token stop) override;

private:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const common::Options& options) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const common::Options& options) override;

    Ref<IPDFReader> open(const std::filesystem::path& file, const std::filesystem::path& temporaryFolder,
                         const common::Options& options);
    void extractImages(IPDFReader& reader, const std::filesystem::path& folder);
    std::vector<PageSize> measurePages(IPDFReader& reader);
    /// For work that can't be cancelled.
    void tell(std::int32_t progress);

    Ref<IKwDocumentRenderer> renderer_;
    Ref<IPDFReader> reader_;
    std::vector<PageSize> pageSizes_;
    std::int32_t permissions_ = 0;
};

}  // namespace folioport
