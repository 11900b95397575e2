#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>

#include "components/common/formats/FormatComponent.h"
#include "components/dispatch/Document.h"
#include "components/dispatch/Operation.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwOfficeFileConverter.h"

namespace folioport {

/// Keeps what lies between a load and its saves, and lets one operation run at a time. `DocumentLoader`, `layOut` and
/// `DocumentSaver` do the work.
class CKwOfficeFileConverter : public common::FormatComponent,
                               public virtual IKwOfficeFileConverter,
                               private PageListener {
public:
    HRESULT LoadFromFile(const std::filesystem::path& sourceFile, const std::filesystem::path& destinationFolder,
                         const std::string& xmlOptions, std::stop_token stop) override;
    HRESULT SaveToFile(const std::filesystem::path& destinationFile, const std::filesystem::path& sourceFolder,
                       const std::string& xmlOptions, std::stop_token stop) override;
    HRESULT LayOut(const Ref<IKwOfficeViewer>& viewer, ViewerListener& listener, std::stop_token stop) override;

    OfficeFileType FileType() const override;
    HRESULT SetFileType(OfficeFileType type) override;
    HRESULT DrawingXml(std::string& xml) override;
    Ref<IUnknown> CommandRenderer() const override;
    HRESULT SetCommandRenderer(const Ref<IUnknown>& renderer) override;
    std::string Watermark() const override;
    HRESULT SetWatermark(const std::string& watermark) override;
    std::filesystem::path TempDirectory() const override;
    HRESULT SetTempDirectory(const std::filesystem::path& folder) override;
    bool IsLoadComplete() const override;
    State Status() const override;

    using common::FormatComponent::Subscribe;
    Subscription Subscribe(PageListener& listener) override { return pageListeners_.add(listener); }

private:
    void OnCompletePage() override;

    /// Waits for its turn, then runs one operation.
    HRESULT run(const std::stop_token& stop, const std::function<void(dispatch::Operation&)>& work);
    void loadDocument(dispatch::Operation& operation, const std::filesystem::path& sourceFile,
                      const std::filesystem::path& destinationFolder, const std::string& xmlOptions);
    void saveDocument(dispatch::Operation& operation, const std::filesystem::path& destinationFile,
                      const std::filesystem::path& sourceFolder, const std::string& xmlOptions);

    /// Forgets the document, and pages that were recorded from it. With mutex_ held.
    void reset();
    Ref<IKwDocumentRenderer> recordedPages() const;
    /// Lays out a pivot folder, or the drawing XML of a presentation. Pages of the loaded document are kept, and shown
    /// at once.
    Ref<IKwDocumentRenderer> layOutFolder(const std::filesystem::path& folder, const std::string& drawingXml,
                                          IKwOfficeViewer& viewer, ViewerListener& listener,
                                          const std::stop_token& stop);

    mutable std::mutex mutex_;  // for everything below
    std::condition_variable_any idle_;
    bool busy_ = false;
    State status_ = idle;
    OfficeFileType fileType_ = fileType::unknown;  // set by the client
    dispatch::Document document_;
    mutable Ref<IKwDocumentRenderer> pages_;  // of document_; made when first asked for
    std::string watermark_;
    std::filesystem::path temporaryFolder_;
    Listeners<PageListener> pageListeners_;
};

}  // namespace folioport
