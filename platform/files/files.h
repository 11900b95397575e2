#pragma once

#include <cstddef>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace folioport {

class TargetFile;

/// The whole file; throws Failure (errorFileAccess). Only regular files are opened, never a pipe or a device.
std::string readFile(const std::filesystem::path& file);
/// At most `size` bytes from its beginning; empty when it can't be read.
std::string readFileStart(const std::filesystem::path& file, std::size_t size);

/// Throws Failure (errorFileAccess) unless the file can be read.
void requireReadableFile(const std::filesystem::path& file);
/// Whether it is a regular file that may be read.
bool isReadableFile(const std::filesystem::path& file);

/// Counts what could not be removed; 0 also when nothing was there. Links are removed, never followed.
int RemoveFileOrFolder(const std::filesystem::path& path);

/// Copies a file or a whole folder and replaces what was at the destination. Answers 1, with source and destination as
/// they were, when that isn't possible: also for a missing source or a copy onto or into itself. Throws Failure
/// (E_INVALIDARG) for an empty path.
int CopyFolderRecursive(const std::filesystem::path& source, const std::filesystem::path& destination);

/// Makes a new empty file with a name of its own; an empty path when that isn't possible. Without a folder it lies in
/// the system's folder for temporary files.
std::filesystem::path MakeTempFileName(const std::filesystem::path& folder);
std::filesystem::path MakeSystemTempFileName();

/// Whether a folder lies on one of Linux's own drives. There all who see it see its locks too, and names may differ in
/// case alone.
bool isOnLinuxDrive(const std::filesystem::path& folder);

/// Copies the bytes of a file as fast as the system can; throws Failure. `checkpoint` is called now and then on the way
/// and may throw to end it.
void copyFile(const std::filesystem::path& source, const std::filesystem::path& destination,
              const std::function<void()>& checkpoint = {});
/// The same for the successor of a file; failures name the target.
void copyFile(const std::filesystem::path& source, const TargetFile& target, const std::function<void()>& checkpoint);

/// Moves a file, or a folder to where nothing is. A drive that can't rename gets a copy, and keeps an older file until
/// that is complete. Throws Failure; then the source is as it was.
void moveTo(const std::filesystem::path& source, const std::filesystem::path& destination);

/// The path of a name that comes from a file or an archive: "\" counts as "/", a leading "/" is dropped. Throws Failure
/// (errorFileFormat) when it would leave `folder`.
std::filesystem::path pathInside(const std::filesystem::path& folder, std::string_view name);

/// The names to try one after another for a file whose own is taken: "name.ext" for 0, "name_001.ext" for 1.
std::filesystem::path numberedName(const std::filesystem::path& file, int number);

/// Where a web page has its pictures and the like: "NAME_files" beside it.
std::filesystem::path companionFolder(const std::filesystem::path& page);

}  // namespace folioport
