#pragma once

#include <QString>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <stop_token>

// Files, folders and file systems. No call throws; each tells of a failure by its answer.

namespace folioport::DorvUTILS {

/// 0 for nothing, 1 for a file, 2 for a folder.
int FileExists(const std::filesystem::path& path);
bool DirectoryExists(const std::filesystem::path& path);

/// 0 for anything but a file.
std::uint64_t FileSize(const std::filesystem::path& file);
/// These two take everything below the folder, hidden files included, but don't follow links.
std::uint64_t DirectorySize(const std::filesystem::path& folder);
int FileCount(const std::filesystem::path& folder, bool recursive);
/// True also for a folder that doesn't exist, false for one that can't be read.
bool IsDirectoryEmpty(const std::filesystem::path& folder);

/// What the user may still write there, in bytes.
bool GetDiskFreeSpaceA(const std::filesystem::path& path, std::uint64_t& bytes);
/// The same; -1 when it isn't known, 0 for no path, and 200 MB for a "\\server" path, which nobody can ask.
std::int64_t DiskFree(const std::filesystem::path& path);

/// Hears how many bytes there are to copy and how many are done.
using CopyProgress = std::function<void(std::uint64_t total, std::uint64_t copied)>;
enum class ExistingFile { replace, keep };  // a copy that would have to replace a file to keep fails

/// After a failure or a stop the older target is as it was.
bool CopyFileA(const std::filesystem::path& source, const std::filesystem::path& target,
               const CopyProgress& progress = {}, const std::stop_token& stop = {},
               ExistingFile existing = ExistingFile::replace);
/// Copies everything in the folder into the target folder, which is made when it is missing. Links stay links. Ends at
/// the first failure.
bool CopyDirectory(const std::filesystem::path& source, const std::filesystem::path& target,
                   const CopyProgress& progress = {}, const std::stop_token& stop = {},
                   ExistingFile existing = ExistingFile::replace);
/// Removes what can be removed, and answers whether that was all. True also for a folder that doesn't exist.
bool DeleteDirectory(const std::filesystem::path& folder, bool keepFolder = false);

/// Whether a file may have the name on every system.
bool CheckFileName(const QString& name);
/// The first free of BASE_001EXTENSION to BASE_099EXTENSION; empty when all are taken.
std::filesystem::path GenerateFileName(const std::filesystem::path& folder, const std::string& base,
                                       const std::string& extension);
/// "1023 bytes", "1 kb", "1.50 Mb".
QString MinimizeFileSize(std::int64_t bytes);
/// False for what std::filesystem answers when it can't tell the time of a file.
inline bool ValidFileTime(std::filesystem::file_time_type time) {
    return time != std::filesystem::file_time_type::min();
}

/// The folder for temporary files; empty when there is none.
std::filesystem::path GetTempPathA();
/// A new, empty file in it; empty when none can be made.
std::filesystem::path GetTempFileNameA();

}  // namespace folioport::DorvUTILS
