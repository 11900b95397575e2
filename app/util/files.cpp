/*
 * Answers questions about files and copies or deletes them over std::filesystem, with errors
 * turned into plain results. Walks read a folder's whole listing before acting on it, so changes
 * made on the way don't disturb the iteration. Copying goes through one Copy object, which carries
 * the byte count, the stop token and the rule for existing files through all levels of a tree.
 * Links are treated as entries of their own in walks, tree copies and sizes, which keeps recursion
 * inside the folder.
 */
#include "app/util/files.h"

#include <algorithm>
#include <optional>
#include <system_error>
#include <vector>

#include "app/util/strings.h"
#include "platform/files/TargetFile.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport::DorvUTILS {
namespace {

namespace fs = std::filesystem;

/// The entries of a folder, listed as a whole; nothing when it can't be read to its end.
std::optional<std::vector<fs::directory_entry>> entriesOf(const fs::path& folder) {
    std::error_code error;
    std::vector<fs::directory_entry> entries;
    // increment() reports through `error` where ++ would throw. A failure ends the loop just as
    // the last entry does, so only the test after it tells a full listing from a broken one.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        entries.push_back(*entry);
    }
    if (error) return std::nullopt;
    return entries;
}

bool isOwnFolder(const fs::directory_entry& entry) {
    std::error_code error;
    // is_directory() follows links, so the link test must come along; without it a link to a
    // parent folder would send the recursion in circles.
    return !entry.is_symlink(error) && entry.is_directory(error);
}

void forEachEntry(const fs::path& folder, bool recursive, const std::function<void(const fs::directory_entry&)>& call) {
    // A folder that can't be read counts as empty here, so sizes and counts leave out its content
    // without notice.
    for (const auto& entry : entriesOf(folder).value_or(std::vector<fs::directory_entry>())) {
        call(entry);
        if (recursive && isOwnFolder(entry)) forEachEntry(entry, true, call);
    }
}

/// One copy of a file or folder on its way.
class Copy {
public:
    Copy(std::uint64_t total, const CopyProgress& progress, const std::stop_token& stop, ExistingFile existing)
        : total_(total), progress_(progress), stop_(stop), existing_(existing) {}

    bool copyFile(const fs::path& source, const fs::path& target) try {
        // symlink_status() looks at the link itself, so even a link that leads nowhere counts as
        // an existing target.
        if (existing_ == ExistingFile::keep && fs::exists(fs::symlink_status(target))) return false;
        TargetFile successor(target);
        // Throwing is how a stop gets out of the running copy. Progress is the finished files plus
        // the current size of the one being written: 100 bytes done and 30 of the next report 130.
        const auto tell = [&] {
            if (stop_.stop_requested()) throw Cancelled();
            if (progress_) progress_(total_, copied_ + FileSize(successor.path()));
        };
        tell();
        folioport::copyFile(source, successor, tell);
        // Reports the full size and gives a stop its last chance before commit() replaces the
        // target.
        tell();
        copied_ += FileSize(successor.path());
        successor.commit();
        return true;
    } catch (const std::exception&) {
        return false;
    }

    bool copyFolder(const fs::path& source, const fs::path& target) {
        const auto entries = entriesOf(source);
        std::error_code error;
        fs::create_directories(target, error);
        // The result of create_directories() isn't used; what counts is that a folder stands there
        // in the end. all_of() stops at the first entry that fails.
        return entries && fs::is_directory(target, error) && std::ranges::all_of(*entries, [&](const auto& entry) {
                   const fs::path place = target / entry.path().filename();
                   // Links are handled before the other kinds, because copyFile() would be given a
                   // link as if it were the file behind it.
                   if (entry.is_symlink()) return copyLink(entry, place);
                   return isOwnFolder(entry) ? copyFolder(entry, place) : copyFile(entry, place);
               });
    }

private:
    bool copyLink(const fs::path& source, const fs::path& target) const {
        std::error_code error;
        // copy_symlink() fails on an existing target, so replacing needs the removal first, while
        // `keep` gets its failure from that very rule.
        if (existing_ == ExistingFile::replace) fs::remove(target, error);
        fs::copy_symlink(source, target, error);
        return !error;
    }

    std::uint64_t total_, copied_ = 0;
    // References to the caller's arguments, so a Copy mustn't outlive the call that made it.
    const CopyProgress& progress_;
    const std::stop_token& stop_;
    ExistingFile existing_;
};

bool isInside(const fs::path& path, const fs::path& folder) {
    std::error_code error;
    // Resolves links and `..` but also accepts a target that doesn't exist yet.
    const fs::path inner = fs::weakly_canonical(path, error), outer = fs::weakly_canonical(folder, error);
    // Compares whole path components: /a/b/c is inside /a/b, /a/bc isn't. A folder counts as
    // inside itself.
    return std::ranges::mismatch(outer, inner).in1 == outer.end();
}

}  // namespace

int FileExists(const fs::path& path) {
    std::error_code error;
    // A path with a trailing slash has no file name; parent_path() drops the slash, so `a/b/` is
    // looked up as `a/b`. Links are followed, and one that leads nowhere gives 0.
    const fs::file_status status = fs::status(path.has_filename() ? path : path.parent_path(), error);
    return fs::is_directory(status) ? 2 : fs::exists(status) ? 1 : 0;
}

bool DirectoryExists(const fs::path& path) { return FileExists(path) == 2; }

std::uint64_t FileSize(const fs::path& file) {
    std::error_code error;
    const std::uintmax_t size = fs::file_size(file, error);
    return error ? 0 : size;
}

std::uint64_t DirectorySize(const fs::path& folder) {
    std::uint64_t size = 0;
    forEachEntry(folder, true, [&](const fs::directory_entry& entry) {
        std::error_code error;
        // FileSize() would follow a link and count its target. Folders add 0.
        if (!entry.is_symlink(error)) size += FileSize(entry);
    });
    return size;
}

int FileCount(const fs::path& folder, bool recursive) {
    int count = 0;
    // Counts everything but real folders, so a link to a folder is one file.
    forEachEntry(folder, recursive, [&](const fs::directory_entry& entry) { count += !isOwnFolder(entry); });
    return count;
}

bool IsDirectoryEmpty(const fs::path& folder) {
    std::error_code error;
    const fs::directory_iterator first(folder, error);
    return error ? error == std::errc::no_such_file_or_directory : first == fs::directory_iterator();
}

bool GetDiskFreeSpaceA(const fs::path& path, std::uint64_t& bytes) {
    std::error_code error;
    const fs::space_info space = fs::space(path, error);
    // `available` leaves out the space reserved for privileged users, which `free` would include.
    // On failure `bytes` keeps its value.
    if (!error) bytes = space.available;
    return !error;
}

std::int64_t DiskFree(const fs::path& path) {
    if (path.empty()) return 0;
    if (path.native().starts_with('\\')) return 200 << 20;
    std::uint64_t bytes = 0;
    return GetDiskFreeSpaceA(path, bytes) ? static_cast<std::int64_t>(bytes) : -1;
}

bool CopyFileA(const fs::path& source, const fs::path& target, const CopyProgress& progress,
               const std::stop_token& stop, ExistingFile existing) {
    return Copy(FileSize(source), progress, stop, existing).copyFile(source, target);
}

bool CopyDirectory(const fs::path& source, const fs::path& target, const CopyProgress& progress,
                   const std::stop_token& stop, ExistingFile existing) {
    // Otherwise the copy could meet its own output among the entries and descend into it again and
    // again.
    if (isInside(target, source)) return false;
    // Adding up the total walks the whole tree, so it is done only when somebody listens.
    return Copy(progress ? DirectorySize(source) : 0, progress, stop, existing).copyFolder(source, target);
}

bool DeleteDirectory(const fs::path& folder, bool keepFolder) {
    // A plain file is refused before the removal, which would take it as well.
    if (!keepFolder) return FileExists(folder) != 1 && RemoveFileOrFolder(folder) == 0;
    if (FileExists(folder) == 0) return true;
    const auto entries = entriesOf(folder);
    // A folder that can't be listed is a failure too. The loop goes on after an entry that fails,
    // so as much as possible is removed.
    int failures = entries ? 0 : 1;
    if (entries) {
        for (const auto& entry : *entries) failures += RemoveFileOrFolder(entry);
    }
    return failures == 0;
}

bool CheckFileName(const QString& name) {
    return std::ranges::none_of(name, [](QChar sign) { return QStringLiteral("\\/:*?\"<>|").contains(sign); });
}

fs::path GenerateFileName(const fs::path& folder, const std::string& base, const std::string& extension) {
    for (int number = 1; number <= 99; ++number) {
        const fs::path file = folder / (base + '_' + LongToStr(number, 3).toStdString() + extension);
        std::error_code error;
        // A link that leads nowhere counts as taken. The name is only found free, not reserved;
        // the caller has to create the file.
        if (!fs::exists(fs::symlink_status(file, error))) return file;
    }
    return {};
}

QString MinimizeFileSize(std::int64_t bytes) {
    constexpr std::int64_t kilo = 1 << 10, mega = 1 << 20, giga = 1 << 30;
    if (bytes < kilo) return QString::number(bytes) + " bytes";
    if (bytes < mega) return QString::number(bytes / kilo) + " kb";
    const std::int64_t unit = bytes < giga ? mega : giga;
    // Cut off, not rounded: 1572864 bytes are 1 mega and a rest of 524288, and 524288 * 100 /
    // 1048576 = 50 gives "1.50 Mb". The rest times 100 needs the 64 bits when the unit is giga.
    return QString::number(bytes / unit) + '.' + LongToStr(bytes % unit * 100 / unit, 2) +
           (unit == mega ? " Mb" : " Gb");
}

fs::path GetTempPathA() {
    std::error_code error;
    // This overload returns an empty path on an error instead of throwing.
    return fs::temp_directory_path(error);
}

fs::path GetTempFileNameA() { return MakeSystemTempFileName(); }

}  // namespace folioport::DorvUTILS
