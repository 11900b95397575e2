#pragma once

#include <memory>
#include <mutex>

#include "components/common/LockedMembers.h"
#include "components/common/formats/Options.h"
#include "components/dispatch/opened/OpenedFile.h"
#include "components/dispatch/opened/writeSummaryProperty.h"
#include "interfaces/IKwLastError.h"

namespace folioport {

/// The properties of a document object. What belongs to the opened file alone is in `OpenedFile`.
class CKwOfficeFile : public IKwOfficeFile, public IKwLastError, private common::LockedMembers {
public:
    ~CKwOfficeFile() override { get(file_)->close(); }

    HRESULT OpenFile(const std::filesystem::path& file, const std::string& xmlOptions) override;
    HRESULT CloseFile() override;
    HRESULT Load(ProgressListener* listener, std::stop_token stop) override;
    HRESULT StartParse() override;
    HRESULT StopParse() override;
    HRESULT SuspendParse() override;
    HRESULT ResumeParse() override;
    bool IsParseFileComplete() const override { return get(file_)->isParseComplete(); }
    Subscription Subscribe(ParseListener& listener) override { return parseListeners_->add(listener); }

    std::int32_t GetPageCount() const override { return get(file_)->pagesCount(); }
    HRESULT GetPageSize(std::int32_t page, double& width, double& height) override;
    HRESULT ReadPage(std::int32_t page, Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) override;
    HRESULT DrawPage(std::int32_t page, const Ref<IKwUncompressedVideoFrame>& frame, std::stop_token stop) override;
    HRESULT PrintPage(std::int32_t page, const Ref<IKwPrintDevice>& device, const std::string& xmlSettings,
                      std::stop_token stop) override;

    Ref<IKwOfficeFileConverter> GetInternalInterface() const override { return get(file_)->converter(); }
    std::string LoadOptions() const override { return loadOptions(); }

    OfficeFileType FileType() const override { return get(type_); }
    HRESULT SetFileType(OfficeFileType type) override;
    std::string FileInfo() const override { return get(fileInfo_); }
    HRESULT SetFileInfo(const std::string& info) override { return set(fileInfo_, info); }
    bool IsEdited() const override { return false; }
    std::string Title() const override { return get(summary_.title); }
    HRESULT SetTitle(const std::string& title) override {
        return setSummary(SummaryProperty::title, summary_.title, title);
    }
    std::string Subject() const override { return get(summary_.subject); }
    HRESULT SetSubject(const std::string& subject) override {
        return setSummary(SummaryProperty::subject, summary_.subject, subject);
    }
    std::string Keywords() const override { return get(summary_.keywords); }
    HRESULT SetKeywords(const std::string& keywords) override {
        return setSummary(SummaryProperty::keywords, summary_.keywords, keywords);
    }
    std::string Comments() const override { return get(summary_.comments); }
    HRESULT SetComments(const std::string& comments) override {
        return setSummary(SummaryProperty::comments, summary_.comments, comments);
    }
    std::string Author() const override { return get(summary_.author); }
    HRESULT SetAuthor(const std::string& author) override {
        return setSummary(SummaryProperty::author, summary_.author, author);
    }
    std::string RevisionNumber() const override { return get(summary_.revisionNumber); }
    HRESULT SetRevisionNumber(const std::string& number) override {
        return setSummary(SummaryProperty::revisionNumber, summary_.revisionNumber, number);
    }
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
    std::int32_t ImagesCount() const override { return get(file_)->imagesCount(); }
    State Status() const override { return get(file_)->status(); }
    Ref<IUnknown> CommandRenderer() const override { return GetInternalInterface()->CommandRenderer(); }
    Ref<IKwOfficeViewer> OfficeViewer() const override { return get(file_)->viewer(); }
    HRESULT SetOfficeViewer(const Ref<IKwOfficeViewer>& viewer) override;

    HRESULT GetAddParam(const std::string& name, AddParam& value) override;
    std::string LastError() const override { return get(file_)->LastError(); }

private:
    using SummaryProperty = dispatch::SummaryProperty;
    static constexpr std::int32_t allPermissions = 28;  // printing, changing and copying

    struct Summary {
        std::string title, subject, keywords, comments, author, revisionNumber;
    };

    HRESULT setSummary(SummaryProperty property, std::string& member, const std::string& text);
    /// Closes the file and answers the place for the next.
    Ref<dispatch::OpenedFile> renewFile();
    void open(dispatch::OpenedFile& opened, const std::filesystem::path& file, const std::string& xmlOptions);
    void checkPassword(dispatch::OpenedFile& opened, const std::filesystem::path& file);
    /// `more` names one without a value.
    std::string loadOptions(const char* more = nullptr) const;

    std::mutex summaryMutex_;  // while the file gets a property; locked before the other
    // Everything below is behind mutex_.
    const std::shared_ptr<Listeners<ParseListener>> parseListeners_ = std::make_shared<Listeners<ParseListener>>();
    Ref<dispatch::OpenedFile> file_ = make<dispatch::OpenedFile>(std::filesystem::path(), parseListeners_);
    OfficeFileType type_ = fileType::unknown;
    OfficeFileType clientType_ = fileType::unknown;  // outlives the file
    common::Options options_;                        // what OpenFile was given
    std::string password_;
    std::string fileInfo_;
    Summary summary_;
    std::string watermark_;
    std::filesystem::path temporaryFolder_;
    std::int32_t width_ = -1;
    std::int32_t height_ = -1;
    std::int32_t resizeMode_ = 1;
    std::int32_t maxFilesCount_ = 0;
    std::int32_t permissions_ = allPermissions;
};

}  // namespace folioport
