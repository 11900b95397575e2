#pragma once

#include <condition_variable>
#include <memory>
#include <mutex>

#include "components/common/ResultKeeper.h"
#include "interfaces/IKwOfficeFile.h"

namespace folioport {

/// One opened document and the converter that holds its content.
class CKwOfficeFile : public IKwOfficeFile, public common::ResultKeeper {
public:
    CKwOfficeFile();

    HRESULT OpenFile(const std::filesystem::path& file, const std::string& xmlOptions) override;
    HRESULT CloseFile() override;
    HRESULT Load(ProgressListener* listener, std::stop_token stop) override;
    HRESULT StartParse() override { return errorUnexpected; }
    HRESULT StopParse() override { return S_OK; }
    HRESULT SuspendParse() override { return S_OK; }
    HRESULT ResumeParse() override { return S_OK; }
    bool IsParseFileComplete() const override { return false; }
    Subscription Subscribe(ParseListener& listener) override { return parseListeners_.add(listener); }

    std::int32_t GetPageCount() const override { return 0; }
    HRESULT GetPageSize(std::int32_t, double&, double&) override { return errorUnexpected; }
    HRESULT ReadPage(std::int32_t, Ref<IKwUncompressedVideoFrame>&, std::stop_token) override {
        return errorUnexpected;
    }
    HRESULT DrawPage(std::int32_t, const Ref<IKwUncompressedVideoFrame>&, std::stop_token) override {
        return errorUnexpected;
    }
    HRESULT PrintPage(std::int32_t, const Ref<IKwPrintDevice>&, const std::string&, std::stop_token) override {
        return errorUnexpected;
    }

    Ref<IKwOfficeFileConverter> GetInternalInterface() const override { return get(converter_); }
    std::string LoadOptions() const override;

    OfficeFileType FileType() const override { return get(type_); }
    HRESULT SetFileType(OfficeFileType type) override;
    std::string FileInfo() const override { return get(fileInfo_); }
    HRESULT SetFileInfo(const std::string& info) override { return set(fileInfo_, info); }
    bool IsEdited() const override { return false; }
    std::string Title() const override { return get(summary_.title); }
    HRESULT SetTitle(const std::string& title) override { return set(summary_.title, title); }
    std::string Subject() const override { return get(summary_.subject); }
    HRESULT SetSubject(const std::string& subject) override { return set(summary_.subject, subject); }
    std::string Keywords() const override { return get(summary_.keywords); }
    HRESULT SetKeywords(const std::string& keywords) override { return set(summary_.keywords, keywords); }
    std::string Comments() const override { return get(summary_.comments); }
    HRESULT SetComments(const std::string& comments) override { return set(summary_.comments, comments); }
    std::string Author() const override { return get(summary_.author); }
    HRESULT SetAuthor(const std::string& author) override { return set(summary_.author, author); }
    std::string RevisionNumber() const override { return get(summary_.revisionNumber); }
    HRESULT SetRevisionNumber(const std::string& number) override { return set(summary_.revisionNumber, number); }
    std::string Watermark() const override { return get(watermark_); }
    HRESULT SetWatermark(const std::string& watermark) override;
    std::int32_t Width() const override { return get(width_); }
    HRESULT SetWidth(std::int32_t width) override { return set(width_, width); }
    std::int32_t Height() const override { return get(height_); }
    HRESULT SetHeight(std::int32_t height) override { return set(height_, height); }
    std::int32_t ResizeMode() const override { return get(resizeMode_); }
    HRESULT SetResizeMode(std::int32_t mode) override { return set(resizeMode_, mode); }
    std::int32_t MaxFilesCount() const override { return get(maxFilesCount_); }
    HRESULT SetMaxFilesCount(std::int32_t count) override { return set(maxFilesCount_, count); }
    std::filesystem::path TempDirectory() const override { return GetInternalInterface()->TempDirectory(); }
    HRESULT SetTempDirectory(const std::filesystem::path& folder) override;
    std::string Password() const override { return get(password_); }
    HRESULT SetPassword(const std::string& password) override { return set(password_, password); }
    std::int32_t Permissions() const override { return get(permissions_); }
    std::int32_t ImagesCount() const override { return get(imagesCount_); }
    State Status() const override { return get(status_); }
    Ref<IUnknown> CommandRenderer() const override { return GetInternalInterface()->CommandRenderer(); }
    Ref<IKwOfficeViewer> OfficeViewer() const override { return get(viewer_); }
    HRESULT SetOfficeViewer(const Ref<IKwOfficeViewer>& viewer) override { return set(viewer_, viewer); }

private:
    static constexpr std::int32_t allPermissions = 28;  // printing, changing and copying

    struct Summary {
        std::string title, subject, keywords, comments, author, revisionNumber;
    };
    /// One load that several threads may wait for.
    struct LoadRun {
        std::stop_source stop;
        bool ended = false;
        HRESULT result = S_OK;
    };

    template <class T>
    T get(const T& member) const {
        std::lock_guard lock(mutex_);
        return member;
    }
    template <class T>
    HRESULT set(T& member, const T& value) {
        std::lock_guard lock(mutex_);
        member = value;
        return S_OK;
    }

    void open(const std::filesystem::path& file, const std::string& xmlOptions);
    void checkPassword(const std::filesystem::path& file);
    /// `others` are markup. With mutex_ held.
    std::string loadOptions(std::string_view others) const;

    mutable std::mutex mutex_;
    std::condition_variable_any loadEnded_;
    std::shared_ptr<LoadRun> loadRun_;  // while one runs
    Ref<IKwOfficeFileConverter> converter_;
    State status_ = closed;
    std::filesystem::path file_;
    OfficeFileType type_ = fileType::unknown;
    OfficeFileType clientType_ = fileType::unknown;  // outlives the file
    std::string extraOptions_;                       // what OpenFile was given for the loads
    std::string password_;
    std::string fileInfo_;
    Summary summary_;
    std::string watermark_;
    std::filesystem::path temporaryFolder_;
    std::int32_t width_ = -1;
    std::int32_t height_ = -1;
    std::int32_t resizeMode_ = 1;
    Ref<IKwOfficeViewer> viewer_;
    Listeners<ParseListener> parseListeners_;
    std::int32_t maxFilesCount_ = 0;
    std::int32_t permissions_ = allPermissions;
    std::int32_t imagesCount_ = 0;
};

}  // namespace folioport
