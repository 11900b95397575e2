#include "components/utils/COfficeUtils.h"

#include <algorithm>
#include <cerrno>
#include <ctime>
#include <set>
#include <vector>

#include <fcntl.h>
#include <sys/stat.h>
#include <zlib.h>

#include "components/utils/ZipReader.h"
#include "components/utils/ZipWriter.h"
#include "interfaces/ProgressListener.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport {

using namespace utils;

namespace {

constexpr std::size_t startSize = 8192;

/// Writes the entries of one archive into a folder.
class Unpacker {
public:
    /// `checkpoint` is called after each piece of a file, and may throw Cancelled.
    Unpacker(ZipReader& archive, const std::filesystem::path& folder, const std::optional<std::string>& password,
             bool withoutPath, std::function<void()> checkpoint)
        : archive_(archive),
          folder_(folder),
          password_(password),
          withoutPath_(withoutPath),
          checkpoint_(std::move(checkpoint)) {}

    void unpack(const ZipReader::Entry& entry) try { write(entry); } catch (const Cancelled&) {
        throw;
    } catch (const std::exception&) {
        if (!withoutPath_ && clashesWithEarlierEntry(entry)) {
            archive_.refuse(entry, "the archive is damaged, it has a file and a folder of one name");
        }
        throw;
    }

private:
    void write(const ZipReader::Entry& entry) {
        std::string_view name = entry.name;
        if (withoutPath_) {
            if (entry.isFolder()) return;
            name.remove_prefix(name.find_last_of("/\\") + 1);
        }
        const std::filesystem::path path = pathInside(folder_, name);
        makeFolder(entry.isFolder() ? path : path.parent_path());
        if (entry.isFolder()) return;
        BufferedFileWriter file(path, 0);
        archive_.read(entry, password_, [&](std::string_view bytes) {
            file.Write(bytes);
            checkpoint_();
        });
        file.close();
        setTime(path, entry);
    }

    bool clashesWithEarlierEntry(const ZipReader::Entry& entry) const {
        return std::any_of(archive_.entries().data(), &entry, [&](const ZipReader::Entry& earlier) {
            return isInTheWay(earlier, entry) || isInTheWay(entry, earlier);
        });
    }

    /// Whether `file` lies where `other` needs a folder.
    bool isInTheWay(const ZipReader::Entry& file, const ZipReader::Entry& other) const {
        const std::string otherPath = pathInside(folder_, other.name).string() + (other.isFolder() ? "/" : "");
        return !file.isFolder() && otherPath.starts_with(pathInside(folder_, file.name).string() + '/');
    }

    void makeFolder(const std::filesystem::path& path) {
        if (path != folder_ && folders_.insert(path).second) std::filesystem::create_directories(path);
    }

    void setTime(const std::filesystem::path& path, const ZipReader::Entry& entry) {
        // The entries of a package mostly have one time, and converting it is slow.
        if (entry.time != entryTime_) {
            entryTime_ = entry.time;
            std::tm local{};
            local.tm_sec = (entry.time & 31) * 2;
            local.tm_min = entry.time >> 5 & 63;
            local.tm_hour = entry.time >> 11 & 31;
            local.tm_mday = entry.time >> 16 & 31;
            local.tm_mon = static_cast<int>(entry.time >> 21 & 15) - 1;
            local.tm_year = static_cast<int>(entry.time >> 25) + 80;
            local.tm_isdst = -1;
            time_ = local.tm_mday > 0 && local.tm_mon >= 0 && local.tm_mon < 12 ? std::mktime(&local) : -1;
        }
        const timespec times[] = {{0, UTIME_OMIT}, {time_, 0}};
        if (time_ != -1) utimensat(AT_FDCWD, path.c_str(), times, 0);
    }

    ZipReader& archive_;
    const std::filesystem::path& folder_;
    const std::optional<std::string>& password_;
    bool withoutPath_;
    std::function<void()> checkpoint_;
    std::set<std::filesystem::path> folders_;
    std::uint32_t entryTime_ = 0;
    std::time_t time_ = -1;
};

struct File {
    std::string name;
    std::filesystem::path path;
};

/// The files of a folder and all below it, those of an upper folder first, but "mimetype" and "[Content_Types].xml",
/// which programs look for at the beginning of a package, before all others.
std::vector<File> listFiles(const std::filesystem::path& top) {
    std::vector<File> files;
    std::vector<File> folders = {{"", top}};
    for (std::size_t next = 0; next < folders.size(); ++next) {
        const File folder = folders[next];
        const std::size_t firstFile = files.size(), firstFolder = folders.size();
        for (const auto& entry : std::filesystem::directory_iterator(folder.path)) {
            const std::string name = folder.name + entry.path().filename().string();
            if (entry.is_regular_file()) {
                files.push_back({name, entry.path()});
            } else if (entry.is_directory() && !entry.is_symlink()) {
                folders.push_back({name + "/", entry.path()});
            } else {
                throw Failure(errorFileAccess, entry.path().string() + ": neither a file nor a folder");
            }
        }
        std::ranges::sort(files.begin() + firstFile, files.end(), {}, &File::name);
        std::ranges::sort(folders.begin() + firstFolder, folders.end(), {}, &File::name);
    }
    std::ranges::stable_sort(files, {}, [](const File& file) {
        return file.name == "mimetype" ? 0 : file.name == "[Content_Types].xml" ? 1 : 2;
    });
    return files;
}

class Archive : public IKwArchive {
public:
    explicit Archive(const std::filesystem::path& file) : reader_(file) {}

    bool IsFileExist(std::string_view name) const override { return reader_.find(name) != nullptr; }
    std::optional<std::string> LoadFile(std::string_view name, std::size_t size) const override {
        try {
            if (const ZipReader::Entry* entry = reader_.find(name)) return reader_.readStart(*entry, size);
        } catch (const Failure&) {
            // As good as not there.
        }
        return std::nullopt;
    }

private:
    mutable ZipReader reader_;
};

}  // namespace

HRESULT COfficeUtils::ExtractToDirectory(const std::filesystem::path& zipFile, const std::filesystem::path& unzipDir,
                                         const std::optional<std::string>& password, bool withoutPath) {
    return answer([&] {
        ZipReader archive(zipFile);
        archive.checkSize();
        if (!std::filesystem::is_directory(unzipDir)) {
            throw fileFailure(unzipDir, std::filesystem::exists(unzipDir) ? ENOTDIR : ENOENT);
        }
        std::size_t done = 0;
        Unpacker unpacker(archive, unzipDir, password, withoutPath, [&] { report(done, archive.entries().size()); });
        for (const ZipReader::Entry& entry : archive.entries()) {
            unpacker.unpack(entry);
            ++done;
        }
        reportEnd();
    });
}

HRESULT COfficeUtils::CompressFileOrDirectory(const std::filesystem::path& name,
                                              const std::filesystem::path& outputFile, std::int16_t level) {
    return answer([&] {
        if (!std::filesystem::is_directory(name)) {
            if (!std::filesystem::exists(name)) throw fileFailure(name, ENOENT);
            ZipWriter archive(outputFile, level);
            archive.addFile(name.filename().string(), name);
            archive.commit();
            return;
        }
        const std::vector<File> files = listFiles(name);
        ZipWriter archive(outputFile, level);
        std::size_t done = 0;
        for (const File& file : files) {
            archive.addFile(file.name, file.path, [&] { report(done, files.size()); });
            ++done;
        }
        archive.commit();
        reportEnd();
    });
}

HRESULT COfficeUtils::Uncompress(std::string& destination, std::string_view source) {
    return answer([&] {
        uLongf size = destination.size();
        const int status = uncompress(reinterpret_cast<Bytef*>(destination.data()), &size,
                                      reinterpret_cast<const Bytef*>(source.data()), source.size());
        if (status == Z_BUF_ERROR) throw Failure(E_INVALIDARG, "the unpacked data needs more room");
        if (status != Z_OK) throw Failure(errorFileFormat, "damaged zlib data");
        destination.resize(size);
    });
}

HRESULT COfficeUtils::Compress(std::string& destination, std::string_view source, std::int16_t level) {
    return answer([&] {
        uLongf size = destination.size();
        const int status = compress2(reinterpret_cast<Bytef*>(destination.data()), &size,
                                     reinterpret_cast<const Bytef*>(source.data()), source.size(), level);
        if (status == Z_BUF_ERROR) throw Failure(E_INVALIDARG, "the packed data needs more room");
        if (status != Z_OK) throw Failure(E_INVALIDARG, "the compression level is a number from -1 to 9");
        destination.resize(size);
    });
}

HRESULT COfficeUtils::IsArchive(const std::filesystem::path& file) {
    return answerQuestion([&] { ZipReader archive(file); });
}

HRESULT COfficeUtils::IsFileExistInArchive(const std::filesystem::path& zipFile, std::string_view filePath) {
    return answerQuestion([&] {
        if (!ZipReader(zipFile).find(filePath)) throw Failure(errorFileFormat, "no such file in the archive");
    });
}

HRESULT COfficeUtils::LoadFileFromArchive(const std::filesystem::path& zipFile, std::string_view filePath,
                                          std::string& fileInBytes) {
    return answerQuestion([&] {
        ZipReader archive(zipFile);
        const ZipReader::Entry* entry = archive.find(filePath);
        std::string bytes = entry ? archive.readStart(*entry, startSize) : std::string();
        if (bytes.empty()) throw Failure(errorFileFormat, "no such file in the archive, or an empty one");
        fileInBytes = std::move(bytes);
    });
}

HRESULT COfficeUtils::OpenArchive(const std::filesystem::path& zipFile, Ref<IKwArchive>& archive) {
    return answerQuestion([&] { archive = make<Archive>(zipFile); });
}

HRESULT COfficeUtils::ExtractFilesToMemory(const std::filesystem::path& zipFile, const ExtractedFile& receiver) {
    return answer([&] {
        ZipReader archive(zipFile);
        archive.checkSize();
        for (const ZipReader::Entry& entry : archive.entries()) {
            // Grows with what is really there, not with what the entry claims.
            std::string bytes;
            archive.read(entry, std::nullopt, [&](std::string_view piece) { bytes += piece; });
            if (receiver) receiver(entry.name, bytes);
        }
    });
}

HRESULT COfficeUtils::CompressFilesFromMemory(const std::filesystem::path& zipFile, const RequestFile& source,
                                              std::int16_t level) {
    return answer([&] {
        ZipWriter archive(zipFile, level);
        for (std::string name, bytes; source && source(name, bytes); name.clear(), bytes.clear()) {
            archive.add(name, bytes);
        }
        archive.commit();
    });
}

void COfficeUtils::report(std::size_t done, std::size_t total) {
    std::int16_t cancel = 0;
    const auto progress = static_cast<std::int32_t>(wholeProgress / total * done);
    listeners_.notify([&](ArchiveListener& listener) { listener.OnProgress(0, progress, cancel); });
    if (cancel != 0) throw Cancelled();
}

void COfficeUtils::reportEnd() {
    std::int16_t ignored = 0;
    listeners_.notify([&](ArchiveListener& listener) { listener.OnProgress(0, wholeProgress, ignored); });
}

}  // namespace folioport
