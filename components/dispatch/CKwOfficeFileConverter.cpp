#include "components/dispatch/CKwOfficeFileConverter.h"

#include "components/common/createOrFail.h"
#include "components/common/failureOf.h"
#include "components/dispatch/loading/DocumentLoader.h"
#include "components/dispatch/saving/DocumentSaver.h"
#include "components/dispatch/saving/layOut.h"
#include "platform/files/files.h"
#include "platform/object/create.h"

namespace folioport {

using namespace dispatch;

namespace {

/// The progress of a layout as that of a save.
class LayoutForSave : public ViewerListener {
public:
    explicit LayoutForSave(Operation& operation) : operation_(operation) {}

    void OnComplete(HRESULT) override {}
    void OnProgress(std::int32_t percent) override { operation_.report(percent * progressPerPercent); }

private:
    Operation& operation_;
};

/// It decides how much work all pages together may be.
void tellFileSize(const Ref<IKwDocumentRenderer>& pages, std::uintmax_t size) {
    if (const auto recorder = pages.as<IKwRenderer>()) recorder->SetAddParam("FileSize", static_cast<double>(size));
}

}  // namespace

HRESULT CKwOfficeFileConverter::LoadFromFile(const std::filesystem::path& sourceFile,
                                             const std::filesystem::path& destinationFolder,
                                             const std::string& xmlOptions, std::stop_token stop) {
    return run(stop, [&](Operation& operation) { loadDocument(operation, sourceFile, destinationFolder, xmlOptions); });
}

HRESULT CKwOfficeFileConverter::SaveToFile(const std::filesystem::path& destinationFile,
                                           const std::filesystem::path& sourceFolder, const std::string& xmlOptions,
                                           std::stop_token stop) {
    return run(stop, [&](Operation& operation) {
        std::unique_lock lock(mutex_);
        const State before = std::exchange(status_, saving);
        lock.unlock();
        const auto failure =
            common::failureOf([&] { saveDocument(operation, destinationFile, sourceFolder, xmlOptions); });
        lock.lock();
        if (status_ == saving) status_ = failure ? before : saved;
        if (failure) throw *failure;
    });
}

HRESULT CKwOfficeFileConverter::LayOut(const Ref<IKwOfficeViewer>& viewer, ViewerListener& listener,
                                       std::stop_token stop) {
    return run(stop, [&](Operation&) {
        if (recordedPages()) return;
        std::unique_lock lock(mutex_);
        const Document document = document_;
        lock.unlock();
        layOutFolder(document.folder, document.drawingXml, *viewer, listener, stop);
    });
}

HRESULT CKwOfficeFileConverter::run(const std::stop_token& stop, const std::function<void(Operation&)>& work) {
    {
        std::unique_lock lock(mutex_);
        if (!idle_.wait(lock, stop, [&] { return !busy_; })) return E_ABORT;
        busy_ = true;
    }
    const auto operate = [&] {
        Operation operation([&](std::int32_t progress) { reportOrAsk(progress); }, stop);
        work(operation);
    };
    const HRESULT result = answer(operate, stop);
    std::lock_guard lock(mutex_);
    busy_ = false;
    idle_.notify_all();
    return result;
}

void CKwOfficeFileConverter::loadDocument(Operation& operation, const std::filesystem::path& sourceFile,
                                          const std::filesystem::path& destinationFolder,
                                          const std::string& xmlOptions) {
    requireReadableFile(sourceFile);
    std::filesystem::path temporaryFolder;
    {
        std::lock_guard lock(mutex_);
        reset();
        status_ = loading;
        temporaryFolder = temporaryFolder_;
    }
    try {
        DocumentLoader loader(operation, sourceFile, xmlOptions);
        Document document;
        document.folder = destinationFolder;
        document.fileSize = file_size(sourceFile);
        if (destinationFolder.empty()) {
            document.ownFolder =
                withCode(errorNoLoadFolder, [&] { return std::make_shared<TemporaryFolder>(temporaryFolder); });
            document.folder = document.ownFolder->path();
        }
        Ref<IKwDocumentRenderer> pages;
        Subscription subscription;
        if (loader.recordsPages()) {
            SetCommandRenderer({});
            pages = CommandRenderer().as<IKwDocumentRenderer>();
            if (pages) subscription = pages->Subscribe(*this);
            tellFileSize(pages, document.fileSize);
        }
        loader.load(document, pages, temporaryFolder);

        std::lock_guard lock(mutex_);
        if (pages) pages_ = pages;
        document_ = std::move(document);
        fileType_ = fileType::unknown;
        status_ = loaded;
    } catch (...) {
        std::lock_guard lock(mutex_);
        reset();
        throw;
    }
}

void CKwOfficeFileConverter::saveDocument(Operation& operation, const std::filesystem::path& destinationFile,
                                          const std::filesystem::path& sourceFolder, const std::string& xmlOptions) {
    Document document;
    OfficeFileType usualType;
    std::filesystem::path temporaryFolder;
    {
        std::lock_guard lock(mutex_);
        document = document_;
        usualType = fileType_;
        temporaryFolder = temporaryFolder_;
    }
    const bool isLoaded = sourceFolder.empty() || sourceFolder == document.folder;
    const std::filesystem::path& folder = isLoaded ? document.folder : sourceFolder;

    DocumentSaver saver(operation, destinationFile, xmlOptions, usualType);
    if (saver.needsPages()) {
        const auto makePages = [&] {
            const auto viewer = common::createOrFail<IKwOfficeViewer>("CKwOfficeViewer");
            LayoutForSave listener(operation);
            return layOutFolder(folder, isLoaded ? document.drawingXml : "", *viewer, listener, operation.stop());
        };
        saver.savePages(isLoaded ? recordedPages() : nullptr, makePages, folder, temporaryFolder);
    } else {
        saver.saveFolder(folder, document.type);
    }
}

Ref<IKwDocumentRenderer> CKwOfficeFileConverter::layOutFolder(const std::filesystem::path& folder,
                                                              const std::string& drawingXml, IKwOfficeViewer& viewer,
                                                              ViewerListener& listener, const std::stop_token& stop) {
    if (folder.empty()) throw Failure(errorNothingToSave, "no document is loaded");
    const auto pages = common::createOrFail<IKwDocumentRenderer>("CKwDocumentRenderer");
    std::unique_lock lock(mutex_);
    if (document_.folder == folder) {
        tellFileSize(pages, document_.fileSize);
        pages_ = pages;
    }
    lock.unlock();
    try {
        layOut(drawingXml, folder, viewer, pages, listener, stop);
    } catch (...) {
        lock.lock();
        if (pages_ == pages) pages_ = {};
        throw;
    }
    return pages;
}

Ref<IKwDocumentRenderer> CKwOfficeFileConverter::recordedPages() const {
    std::lock_guard lock(mutex_);
    return pages_ && pages_->PagesCount() > 0 ? pages_ : nullptr;
}

void CKwOfficeFileConverter::reset() {
    status_ = idle;
    document_ = {};
    if (pages_ && pages_->PagesCount() > 0) pages_ = {};
}

void CKwOfficeFileConverter::OnCompletePage() {
    pageListeners_.notify([](PageListener& listener) { listener.OnCompletePage(); });
}

OfficeFileType CKwOfficeFileConverter::FileType() const {
    std::lock_guard lock(mutex_);
    return fileType_ != fileType::unknown ? fileType_ : document_.type;
}

HRESULT CKwOfficeFileConverter::SetFileType(OfficeFileType type) {
    std::lock_guard lock(mutex_);
    fileType_ = type;
    return S_OK;
}

HRESULT CKwOfficeFileConverter::DrawingXml(std::string& xml) {
    Document document;
    {
        std::lock_guard lock(mutex_);
        document = document_;
        document_.drawingXmlRead = true;
    }
    if (!document.drawingXml.empty() && !document.drawingXmlRead) {
        xml = std::move(document.drawingXml);
        return S_OK;
    }
    return common::ResultKeeper::answer([&] { xml = drawingXmlOf(document.folder); });
}

Ref<IUnknown> CKwOfficeFileConverter::CommandRenderer() const {
    std::lock_guard lock(mutex_);
    if (!pages_) pages_ = create<IKwDocumentRenderer>("CKwDocumentRenderer");
    return pages_;
}

HRESULT CKwOfficeFileConverter::SetCommandRenderer(const Ref<IUnknown>& renderer) {
    std::lock_guard lock(mutex_);
    pages_ = renderer.as<IKwDocumentRenderer>();
    return S_OK;
}

std::string CKwOfficeFileConverter::Watermark() const {
    std::lock_guard lock(mutex_);
    return watermark_;
}

HRESULT CKwOfficeFileConverter::SetWatermark(const std::string& watermark) {
    std::lock_guard lock(mutex_);
    watermark_ = watermark;
    return S_OK;
}

std::filesystem::path CKwOfficeFileConverter::TempDirectory() const {
    std::lock_guard lock(mutex_);
    return document_.folder;
}

HRESULT CKwOfficeFileConverter::SetTempDirectory(const std::filesystem::path& folder) {
    std::lock_guard lock(mutex_);
    if (folder != temporaryFolder_ && document_.ownFolder) reset();
    temporaryFolder_ = folder;
    return S_OK;
}

bool CKwOfficeFileConverter::IsLoadComplete() const {
    std::lock_guard lock(mutex_);
    return document_.type != fileType::unknown;
}

CKwOfficeFileConverter::State CKwOfficeFileConverter::Status() const {
    std::lock_guard lock(mutex_);
    return status_;
}

}  // namespace folioport
