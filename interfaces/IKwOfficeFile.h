#pragma once

#include <cstdint>
#include <filesystem>
#include <stop_token>
#include <string>

#include "interfaces/IKwOfficeFileConverter.h"
#include "interfaces/OfficeFileType.h"
#include "platform/object/IUnknown.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// One opened document (class CKwOfficeFile): its name, password, options and properties around the converter that
/// holds its content. Threads may share it.
class IKwOfficeFile : public virtual IUnknown {
public:
    enum State : std::int32_t { closed = 0, opened = 1, parsing = 2, parsed = 4 };

    /// `xmlOptions` may hold "FileType" and "Password"; its other elements go to every load of the document.
    virtual HRESULT OpenFile(const std::filesystem::path& file, const std::string& xmlOptions) = 0;
    virtual HRESULT CloseFile() = 0;
    /// Loads the document into its converter unless that has happened. Who comes while another thread loads waits for
    /// the same result. `listener` (may be null) hears the progress of a load that this call makes.
    virtual HRESULT Load(ProgressListener* listener, std::stop_token stop) = 0;
    virtual Ref<IKwOfficeFileConverter> GetInternalInterface() const = 0;
    /// The options of a load: an "Options" element with format code, password and what OpenFile was given.
    virtual std::string LoadOptions() const = 0;

    virtual OfficeFileType FileType() const = 0;
    virtual HRESULT SetFileType(OfficeFileType type) = 0;
    virtual std::string FileInfo() const = 0;
    virtual HRESULT SetFileInfo(const std::string& info) = 0;
    virtual bool IsEdited() const = 0;
    virtual std::string Title() const = 0;
    virtual HRESULT SetTitle(const std::string& title) = 0;
    virtual std::string Subject() const = 0;
    virtual HRESULT SetSubject(const std::string& subject) = 0;
    virtual std::string Keywords() const = 0;
    virtual HRESULT SetKeywords(const std::string& keywords) = 0;
    virtual std::string Comments() const = 0;
    virtual HRESULT SetComments(const std::string& comments) = 0;
    virtual std::string Author() const = 0;
    virtual HRESULT SetAuthor(const std::string& author) = 0;
    virtual std::string RevisionNumber() const = 0;
    virtual HRESULT SetRevisionNumber(const std::string& number) = 0;
    virtual std::string Watermark() const = 0;
    virtual HRESULT SetWatermark(const std::string& watermark) = 0;
    virtual std::int32_t MaxFilesCount() const = 0;
    virtual HRESULT SetMaxFilesCount(std::int32_t count) = 0;
    /// Reads the pivot folder, but sets the folder in which work folders are made.
    virtual std::filesystem::path TempDirectory() const = 0;
    virtual HRESULT SetTempDirectory(const std::filesystem::path& folder) = 0;
    virtual std::string Password() const = 0;
    virtual HRESULT SetPassword(const std::string& password) = 0;
    virtual std::int32_t Permissions() const = 0;
    virtual std::int32_t ImagesCount() const = 0;
    virtual State Status() const = 0;
    virtual Ref<IUnknown> CommandRenderer() const = 0;
};

}  // namespace folioport
