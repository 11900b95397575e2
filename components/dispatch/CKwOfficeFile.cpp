#include "components/dispatch/CKwOfficeFile.h"

#include "components/common/formats/readOptions.h"
#include "components/common/requireSuccess.h"
#include "components/dispatch/CKwOfficeFileConverter.h"
#include "components/dispatch/DetectFileFormat.h"
#include "interfaces/IPDFFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/object/create.h"
#include "platform/text/numbers.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport {

using namespace dispatch;

CKwOfficeFile::CKwOfficeFile() : converter_(make<CKwOfficeFileConverter>()) {}

HRESULT CKwOfficeFile::OpenFile(const std::filesystem::path& file, const std::string& xmlOptions) {
    return answer([&] {
        CloseFile();
        open(file, xmlOptions);
    });
}

void CKwOfficeFile::open(const std::filesystem::path& file, const std::string& xmlOptions) {
    requireReadableFile(file);
    set(file_, file);

    OfficeFileType type = fileType::unknown;
    if (const auto document = common::readOptions(xmlOptions)) {
        std::string extraOptions;
        for (const pugi::xml_node option : document->root().children()) {
            const std::string_view name = option.name();
            if (name == "FileType") {
                type = leadingNumber(textOf(option));
            } else if (name == "Password") {
                SetPassword(textOf(option));
            } else {
                extraOptions += markupOf(option);
            }
        }
        set(extraOptions_, extraOptions);
    }
    if (type == fileType::unknown) type = get(clientType_);
    if (type == fileType::unknown) type = DetectFileFormat(file);
    set(type_, type);
    if (type == fileType::pdf) checkPassword(file);
    set(status_, opened);
}

void CKwOfficeFile::checkPassword(const std::filesystem::path& file) {
    const auto pdfFile = create<IPDFFile>("CPDFFile");
    if (!pdfFile) return;
    const TemporaryFolder workFolder(get(temporaryFolder_));
    std::unique_lock lock(mutex_);
    const std::string options = loadOptions("<CheckPassword/>");
    lock.unlock();
    common::requireSuccess(pdfFile->LoadFromFile(file, workFolder.path(), options), *pdfFile,
                           "the document can't be opened");
    const auto number = [&](const char* name, std::int32_t otherwise) {
        AddParam value;
        const bool known = pdfFile->GetAddParam(name, value) == S_OK && std::holds_alternative<std::int32_t>(value);
        return known ? std::get<std::int32_t>(value) : otherwise;
    };
    set(permissions_, number("Permissions", allPermissions));
    set(imagesCount_, number("ImagesCount", 0));
}

HRESULT CKwOfficeFile::CloseFile() {
    std::lock_guard lock(mutex_);
    if (loadRun_) loadRun_->stop.request_stop();
    if (loadRun_ || converter_->Status() != IKwOfficeFileConverter::idle) {
        converter_ = make<CKwOfficeFileConverter>();
        converter_->SetTempDirectory(temporaryFolder_);
    }
    loadRun_ = nullptr;
    status_ = closed;
    file_.clear();
    type_ = clientType_;
    extraOptions_.clear();
    fileInfo_.clear();
    summary_ = {};
    permissions_ = allPermissions;
    imagesCount_ = 0;
    return S_OK;
}

HRESULT CKwOfficeFile::Load(ProgressListener* listener, std::stop_token stop) {
    std::unique_lock lock(mutex_);
    while (const auto run = loadRun_) {
        if (!loadEnded_.wait(lock, stop, [&] { return run->ended; })) return E_ABORT;
        if (run->result != E_ABORT) return run->result;
    }
    if (converter_->IsLoadComplete()) return S_OK;
    const auto run = loadRun_ = std::make_shared<LoadRun>();
    const auto converter = converter_;
    const bool isOpen = status_ != closed;
    const std::filesystem::path file = file_;
    const std::string options = loadOptions(fileType::isPaged(type_) ? "<Display/>" : "");
    lock.unlock();

    const HRESULT result = answer([&] {
        if (!isOpen) throw Failure(errorFileAccess, "no document is open");
        const std::stop_callback stopRun(stop, [&] { run->stop.request_stop(); });
        const Subscription subscription = listener ? converter->Subscribe(*listener) : Subscription();
        common::requireSuccess(converter->LoadFromFile(file, {}, options, run->stop.get_token()), *converter,
                               "the document can't be read");
    });

    lock.lock();
    run->result = result;
    run->ended = true;
    if (loadRun_ == run) loadRun_ = nullptr;  // else the document was closed meanwhile
    loadEnded_.notify_all();
    return result;
}

std::string CKwOfficeFile::LoadOptions() const {
    std::lock_guard lock(mutex_);
    return loadOptions({});
}

std::string CKwOfficeFile::loadOptions(std::string_view others) const {
    std::string xml = "<Options>";
    if (type_ != fileType::unknown) xml += "<FileType>" + std::to_string(type_) + "</FileType>";
    if (!password_.empty()) xml += "<Password>" + EscapeXml(password_) + "</Password>";
    return xml.append(others).append(extraOptions_).append("</Options>");
}

HRESULT CKwOfficeFile::SetFileType(OfficeFileType type) {
    std::lock_guard lock(mutex_);
    clientType_ = type;
    type_ = type;
    return S_OK;
}

HRESULT CKwOfficeFile::SetWatermark(const std::string& watermark) {
    set(watermark_, watermark);
    return GetInternalInterface()->SetWatermark(watermark);
}

HRESULT CKwOfficeFile::SetTempDirectory(const std::filesystem::path& folder) {
    set(temporaryFolder_, folder);
    return GetInternalInterface()->SetTempDirectory(folder);
}

}  // namespace folioport
