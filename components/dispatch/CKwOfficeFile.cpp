#include "components/dispatch/CKwOfficeFile.h"

#include "components/common/requireSuccess.h"
#include "components/dispatch/DetectFileFormat.h"
#include "components/dispatch/pages/drawPage.h"
#include "components/dispatch/pages/printPage.h"
#include "interfaces/IPDFFile.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport {

using namespace dispatch;

namespace {

/// Has the component give a paged document's own pages.
const char* displayOf(OfficeFileType type) { return fileType::isPaged(type) ? "Display" : nullptr; }

}  // namespace

HRESULT CKwOfficeFile::OpenFile(const std::filesystem::path& file, const std::string& xmlOptions) {
    const auto opened = renewFile();
    return opened->answer([&] { open(*opened, file, xmlOptions); });
}

void CKwOfficeFile::open(OpenedFile& opened, const std::filesystem::path& file, const std::string& xmlOptions) {
    requireReadableFile(file);

    OfficeFileType type = fileType::unknown;
    {
        std::lock_guard lock(mutex_);
        options_ = common::Options(xmlOptions);
        for (const pugi::xml_node option : options_.root().children("FileType")) type = leadingNumber(textOf(option));
        for (const pugi::xml_node option : options_.root().children("Password")) password_ = textOf(option);
    }
    if (type == fileType::unknown) type = get(clientType_);
    if (type == fileType::unknown) type = DetectFileFormat(file);
    set(type_, type);
    if (type == fileType::pdf) checkPassword(opened, file);
    opened.open(file);
}

void CKwOfficeFile::checkPassword(OpenedFile& opened, const std::filesystem::path& file) {
    const auto pdfFile = create<IPDFFile>("CPDFFile");
    if (!pdfFile) return;
    const TemporaryFolder workFolder(get(temporaryFolder_));
    common::requireSuccess(pdfFile->LoadFromFile(file, workFolder.path(), loadOptions("CheckPassword")), *pdfFile,
                           "the document can't be opened");
    const auto number = [&](const char* name, std::int32_t otherwise) {
        AddParam value;
        const bool known = pdfFile->GetAddParam(name, value) == S_OK && std::holds_alternative<std::int32_t>(value);
        return known ? std::get<std::int32_t>(value) : otherwise;
    };
    set(permissions_, number("Permissions", allPermissions));
    opened.setImagesCount(number("ImagesCount", 0));
}

HRESULT CKwOfficeFile::CloseFile() {
    renewFile();
    return S_OK;
}

Ref<OpenedFile> CKwOfficeFile::renewFile() {
    std::unique_lock lock(mutex_);
    const auto next = make<OpenedFile>(temporaryFolder_, parseListeners_);
    const auto former = std::exchange(file_, next);
    type_ = clientType_;
    options_ = common::Options();
    fileInfo_.clear();
    summary_ = {};
    permissions_ = allPermissions;
    lock.unlock();
    former->close();
    return next;
}

HRESULT CKwOfficeFile::Load(ProgressListener* listener, std::stop_token stop) {
    return get(file_)->load(loadOptions(displayOf(FileType())), listener, std::move(stop));
}

HRESULT CKwOfficeFile::StartParse() {
    const OfficeFileType type = FileType();
    return get(file_)->startParse(type, loadOptions(displayOf(type))) ? S_OK : S_FALSE;
}

HRESULT CKwOfficeFile::StopParse() {
    get(file_)->stopParse();
    return S_OK;
}

HRESULT CKwOfficeFile::SuspendParse() {
    get(file_)->suspendParse(true);
    return S_OK;
}

HRESULT CKwOfficeFile::ResumeParse() {
    get(file_)->suspendParse(false);
    return S_OK;
}

HRESULT CKwOfficeFile::GetPageSize(std::int32_t page, double& width, double& height) {
    const auto file = get(file_);
    return file->answer([&] {
        const PageSize size = sizeOfPage(*file->pages(), page);
        width = size.width;
        height = size.height;
    });
}

HRESULT CKwOfficeFile::ReadPage(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) {
    const auto file = get(file_);
    return file->answer([&] {
        frame = {};
        frame = readPage(*file->pages(), page, {Width(), Height(), ResizeMode() == 1}, stop);
    });
}

HRESULT CKwOfficeFile::DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) {
    const auto file = get(file_);
    return file->answer([&] { drawPage(*file->pages(), page, frame, stop); });
}

HRESULT CKwOfficeFile::PrintPage(std::int32_t page, const Ref<IKwPrintDevice>& device, const std::string& xmlSettings,
                                 std::stop_token stop) {
    const auto file = get(file_);
    return file->answer([&] {
        const auto pages = file->pages();
        if (!device) throw Failure(E_INVALIDARG, "there is no device to print on");
        const PrintSettings settings(xmlSettings);
        page == -1 ? requireFit(*pages, settings, *device) : printPage(*pages, page, settings, device, stop);
    });
}

HRESULT CKwOfficeFile::GetAddParam(const std::string& name, AddParam& value) {
    const std::string anyCase = lowerCase(name);
    if (anyCase == "imagescount") value = ImagesCount();
    if (anyCase == "lasterror") value = get(file_)->parseResult();
    return S_OK;
}

std::string CKwOfficeFile::loadOptions(const char* more) const {
    std::lock_guard lock(mutex_);
    common::Options options(type_);
    if (!password_.empty()) options.add("Password").text() = password_.c_str();
    if (more) options.add(more);
    options.addAll(options_.root(), {"FileType", "Password"});
    return options.xml();
}

HRESULT CKwOfficeFile::SetFileType(OfficeFileType type) {
    std::lock_guard lock(mutex_);
    clientType_ = type;
    type_ = type;
    return S_OK;
}

HRESULT CKwOfficeFile::setSummary(SummaryProperty property, std::string& member, const std::string& text) {
    const std::lock_guard writing(summaryMutex_);
    std::unique_lock lock(mutex_);
    member = text;
    const auto file = file_;
    lock.unlock();
    return file->answer([&] {
        if (const auto path = file->path(); !path.empty()) writeSummaryProperty(path, property, text);
    });
}

HRESULT CKwOfficeFile::SetWatermark(const std::string& watermark) {
    set(watermark_, watermark);
    return GetInternalInterface()->SetWatermark(watermark);
}

HRESULT CKwOfficeFile::SetOfficeViewer(const Ref<IKwOfficeViewer>& viewer) {
    if (!viewer) return S_FALSE;
    get(file_)->setViewer(viewer);
    return S_OK;
}

HRESULT CKwOfficeFile::SetTempDirectory(const std::filesystem::path& folder) {
    set(temporaryFolder_, folder);
    return GetInternalInterface()->SetTempDirectory(folder);
}

}  // namespace folioport
