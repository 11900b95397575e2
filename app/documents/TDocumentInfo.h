#pragma once

#include <QString>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>

#include "interfaces/IKwOfficeFile.h"
#include "interfaces/OfficeFileType.h"

namespace folioport::window {

/// The marks of a document, as bits.
enum DocumentState : std::uint16_t {
    dsAdded = 1 << 1,
    dsPreparing = 1 << 2,
    dsParsed = 1 << 3,
    dsError = 1 << 4,  // stands with at least one of the next two
    dsOpenError = 1 << 5,
    dsConvertError = 1 << 6,  // until the user has seen the reason
    dsCurrent = 1 << 7,
    dsPrinting = 1 << 8,
    dsConverting = 1 << 10,
    dsQueued = 1 << 11,
    dsOutdated = 1 << 12,  // its file has changed or gone since, and can't be read; what was loaded stays
    dsClosing = 1 << 13,
};

/// What the preview remembers of a document that isn't shown.
struct tagDcmPreview {
    static constexpr int fitPage = -247;
    static constexpr int fitWidth = -246;

    int page = 0;
    int zoom = fitWidth;  // or a percentage
    int scrollX = 0;
    int scrollY = 0;
};

/// Tells whether somebody has written a file since. Without a file all is 0.
struct FileStamp {
    std::filesystem::file_time_type time{};
    std::uintmax_t size = 0;

    static FileStamp of(const std::filesystem::path& file);
    bool operator==(const FileStamp&) const = default;
};

/// A source document in the window's list. Only the window's thread touches it.
class TDocumentInfo {
public:
    TDocumentInfo(int id, std::filesystem::path path, OfficeFileType sourceFormat, Ref<IKwOfficeFile> file)
        : id(id), path(std::move(path)), sourceFormat(sourceFormat), file(std::move(file)) {}

    const int id;
    const std::filesystem::path path;
    // The next four change when the file has been saved again.
    OfficeFileType sourceFormat;
    Ref<IKwOfficeFile> file;
    FileStamp stamp;
    Ref<IKwOfficeFile> formerFile;  // until the new one is prepared, in case that fails

    int progress = 0;  // 0 to 1,000,000: of the preparation, or of the target that is being written
    HRESULT error = S_OK;
    QString reason;          // of the error
    QString outdatedReason;  // why the changed file can't be read
    enum { none, converted, notConverted } lastRun = none;
    int imagesCount = 0;               // −1 while a file that was saved again is prepared
    std::filesystem::path outputName;  // what the target of the next run is called
    tagDcmPreview preview;

    bool has(unsigned marks) const { return (state_ & marks) != 0; }
    void include(unsigned marks) { setMarks(state_ | marks); }
    void exclude(unsigned marks) { setMarks(state_ & ~marks); }
    void setClosing() { setMarks(dsClosing); }
    void fail(DocumentState kind, HRESULT code, QString why);
    /// The user knows of the failed conversion, so the document takes part again.
    void forgetConvertError();

    /// The name without the folder; what isn't UTF-8 is replaced, and so are line breaks.
    QString GetShortFileName() const;
    QString GetFilePath() const;

    /// The marks have changed.
    std::function<void()> OnChange;

private:
    void setMarks(unsigned marks);

    unsigned state_ = dsAdded;
};

using Document = std::shared_ptr<TDocumentInfo>;

/// A reason as the components tell it, in English, without the name of the file, which stands beside it anyway.
/// `languages::reason` translates it where it is shown.
QString reasonFor(const std::filesystem::path& file, const std::string& told);

}  // namespace folioport::window
