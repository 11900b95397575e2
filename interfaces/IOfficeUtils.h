#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/object/IUnknown.h"
#include "platform/object/Listeners.h"
#include "platform/object/Ref.h"
#include "platform/object/Result.h"

namespace folioport {

/// Hears how far packing or unpacking has come; any value but 0 in `cancel` stops it.
class ArchiveListener {
public:
    virtual void OnProgress(std::int32_t id, std::int32_t percent, std::int16_t& cancel) = 0;

protected:
    ~ArchiveListener() = default;
};

/// Zip archives to and from folders (class COfficeUtils). Also answers IKwLastError.
class IOfficeUtils : public virtual IUnknown {
public:
    /// `withoutPath` writes every file straight into the folder, which must exist.
    virtual HRESULT ExtractToDirectory(const std::filesystem::path& zipFile, const std::filesystem::path& unzipDir,
                                       const std::optional<std::string>& password, bool withoutPath) = 0;
    /// `level` is -1 (the usual one) or 0 to 9.
    virtual HRESULT CompressFileOrDirectory(const std::filesystem::path& name, const std::filesystem::path& outputFile,
                                            std::int16_t level) = 0;
    /// Raw zlib data. `destination` has room for the result and is cut to its size.
    virtual HRESULT Uncompress(std::string& destination, std::string_view source) = 0;
    virtual HRESULT Compress(std::string& destination, std::string_view source, std::int16_t level) = 0;

    [[nodiscard]] virtual Subscription Subscribe(ArchiveListener& listener) = 0;
};

/// An archive that stays open for questions; names are compared exactly.
class IKwArchive : public virtual IUnknown {
public:
    virtual bool IsFileExist(std::string_view name) const = 0;
    /// At most `size` bytes from the entry's beginning; nothing when there is no such entry or it is damaged.
    virtual std::optional<std::string> LoadFile(std::string_view name, std::size_t size) const = 0;
};

/// Looks into archives and takes them through memory.
class IOfficeUtils2 : public virtual IOfficeUtils {
public:
    virtual HRESULT IsArchive(const std::filesystem::path& file) = 0;
    virtual HRESULT IsFileExistInArchive(const std::filesystem::path& zipFile, std::string_view filePath) = 0;
    /// At most the first 8,192 bytes.
    virtual HRESULT LoadFileFromArchive(const std::filesystem::path& zipFile, std::string_view filePath,
                                        std::string& fileInBytes) = 0;
    /// Opens an archive once, for any number of questions; S_FALSE when the file is none.
    virtual HRESULT OpenArchive(const std::filesystem::path& zipFile, Ref<IKwArchive>& archive) = 0;

    using ExtractedFile = std::function<void(std::string_view name, std::string_view bytes)>;
    using RequestFile = std::function<bool(std::string& name, std::string& bytes)>;  // false when there is no other
    virtual HRESULT ExtractFilesToMemory(const std::filesystem::path& zipFile, const ExtractedFile& receiver) = 0;
    virtual HRESULT CompressFilesFromMemory(const std::filesystem::path& zipFile, const RequestFile& source,
                                            std::int16_t level) = 0;
};

}  // namespace folioport
