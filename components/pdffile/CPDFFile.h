#pragma once

#include "components/common/FormatComponent.h"
#include "interfaces/IPDFFile.h"

namespace folioport {

/// Saves pages as a PDF file, each time with a new CPDFWriter.
class CPDFFile : public common::FormatComponent, public virtual IPDFFile {
public:
    Ref<IKwDocumentRenderer> CommandRenderer() const override { return renderer_; }
    HRESULT SetCommandRenderer(const Ref<IKwDocumentRenderer>& renderer) override;
    HRESULT PDFFromXml(const std::filesystem::path& destinationFile, const std::string& sourceXml,
                       const std::string& xmlOptions) override;
    HRESULT SetAddParam(const std::string&, const AddParam&) override { return S_OK; }
    HRESULT GetAddParam(const std::string&, AddParam&) override { return S_OK; }

private:
    void load(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
              const std::string& xmlOptions) override;
    void save(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
              const std::string& xmlOptions) override;

    /// For work that can't be cancelled.
    void tell(std::int32_t progress);

    Ref<IKwDocumentRenderer> renderer_;
};

}  // namespace folioport
