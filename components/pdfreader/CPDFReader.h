/*
 * Declares the COM-style face of the reader: public calls answer with an HRESULT and hand their
 * results back through reference parameters. What belongs to the open document sits behind file_,
 * while the command renderer and the base temp folder are members of the reader itself. The
 * private helpers work differently from the public calls: openFile() and requirePage() report a
 * missing document or page by throwing.
 */
#pragma once

#include <memory>

#include "components/common/ResultKeeper.h"
#include "interfaces/IPDFReader.h"

namespace folioport {

/// The face of the PDF reader: one open document, and the contexts in which its pages are drawn.
class CPDFReader : public virtual IPDFReader, public common::ResultKeeper {
public:
    CPDFReader();
    // Has to be defined where OpenFile is complete, because destroying file_ deletes one;
    // defaulting it here would not compile.
    ~CPDFReader() override;

    HRESULT LoadPDF(const std::filesystem::path& sourceFile, const std::optional<std::string>& ownerPassword,
                    const std::optional<std::string>& userPassword, const std::string& options) override;
    HRESULT Close() override;

    HRESULT GetPagesCount(std::int32_t& count) const override;
    HRESULT GetPDFVersion(double& version) const override;
    HRESULT GetPDFPermissions(std::int32_t& permissions) const override;
    HRESULT GetPDFInfo(std::string& info) const override;

    HRESULT SetTempFolder(const std::filesystem::path& folder) override;
    HRESULT GetTempFolder(std::filesystem::path& folder) override;

    HRESULT ExtractImages(const std::filesystem::path& folder, const std::string& prefix,
                          std::stop_token stop) override;
    HRESULT DisplayPage(std::int32_t page, const std::string& xmlOptions, double& width, double& height,
                        std::stop_token stop) override;
    HRESULT DisplayPage2(IKwRenderer* renderer, std::int32_t page, const std::string& xmlOptions, double& width,
                         double& height, std::stop_token stop) override;
    HRESULT DisplayAllPages() override;

    Ref<IKwRenderer> GetCommandRenderer() const override { return commandRenderer_; }
    HRESULT SetCommandRenderer(const Ref<IKwRenderer>& renderer) override;

private:
    // Only declared here, so that files which include this header don't depend on its members.
    struct OpenFile;

    /// These throw Failure without a document, and for a page that it lacks.
    OpenFile& openFile() const;
    void requirePage(std::int32_t page) const;

    void measure(std::int32_t page, double& width, double& height) const;
    void draw(IKwRenderer* renderer, std::int32_t page, std::stop_token stop) const;

    // The reader's constness doesn't reach through this pointer, which is how the const openFile()
    // can hand out a mutable OpenFile.
    std::unique_ptr<OpenFile> file_;
    Ref<IKwRenderer> commandRenderer_;
    std::filesystem::path baseTempFolder_;
};

}  // namespace folioport
