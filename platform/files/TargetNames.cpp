#include "platform/files/TargetNames.h"

#include <algorithm>
#include <string_view>

#include <locale.h>
#include <sys/stat.h>
#include <wctype.h>

#include "platform/files/files.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

/// Letters beyond ASCII too.
std::string upperCase(std::string_view name) {
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    if (!locale) return lowerCase(name);
    std::string upper;
    while (!name.empty()) appendUtf8(upper, towupper_l(takeCharacter(name), locale));
    return upper;
}

/// The same text for all ways to a file, and for all spellings that its drive takes for one name.
std::string resolved(const std::filesystem::path& path) {
    std::error_code error;
    const auto real = std::filesystem::weakly_canonical(std::filesystem::absolute(path, error), error);
    const std::filesystem::path folder = real.parent_path();
    struct stat status {};
    if (error || stat(folder.c_str(), &status) != 0) return path.string();
    // A folder can be mounted at several places.
    return std::to_string(status.st_dev) + ':' + std::to_string(status.st_ino) + '/' +
           (isOnLinuxDrive(folder) ? real.filename().string() : upperCase(real.filename().string()));
}

/// "NAME.EXT" for "NAME-1.EXT" and its like; empty for any other file.
std::string seriesOf(std::filesystem::path file) {
    const std::string stem = file.stem().string();
    const std::size_t hyphen = stem.find_last_not_of("0123456789");
    if (hyphen == std::string::npos || hyphen + 1 == stem.size() || stem[hyphen] != '-') return {};
    return file.replace_filename(stem.substr(0, hyphen) + file.extension().string()).string();
}

bool isTaken(const std::filesystem::path& path) {
    std::error_code error;
    return std::filesystem::exists(std::filesystem::symlink_status(path, error));
}

}  // namespace

BatchFiles::BatchFiles(const std::vector<std::filesystem::path>& sources) {
    for (const auto& source : sources) files_.insert(resolved(source));
    for (const std::string& file : files_) barredSeries_.insert(seriesOf(file));
}

bool BatchFiles::add(const std::filesystem::path& target, bool isSeries) {
    const std::string real = resolved(target);
    const bool meetsSeries = series_.contains(seriesOf(real)) || (isSeries && barredSeries_.contains(real));
    if (meetsSeries || !files_.insert(real).second) return false;
    if (isSeries) series_.insert(real);
    barredSeries_.insert(seriesOf(real));
    return true;
}

TargetNames::TargetNames(std::filesystem::path folder, std::string extension,
                         const std::vector<std::filesystem::path>& sources, Choice choice)
    : folder_(std::move(folder)), extension_(std::move(extension)), choice_(choice), files_(sources) {}

std::filesystem::path TargetNames::next(const std::filesystem::path& source, bool isSeries) {
    const std::string name = source.stem().string();
    const int first = choice_ == Choice::numbering ? 1 : 0;
    for (int& number = numbers_.try_emplace(name, first).first->second;; ++number) {
        std::filesystem::path target = numberedName(folder_ / (name + "." + extension_), number);
        const bool isFree = choice_ == Choice::replacing || existingTargets(target, isSeries).empty();
        if (isFree && files_.add(target, isSeries)) return target;
    }
}

std::vector<std::filesystem::path> existingTargets(const std::filesystem::path& target, bool isSeries) {
    std::vector<std::filesystem::path> found;
    if (isTaken(target)) found.push_back(target);
    const std::filesystem::path folder = target.parent_path();
    if (isSeries) {
        const std::string beginning = target.stem().string() + '-';
        std::error_code error;
        for (const auto& entry : std::filesystem::directory_iterator(folder.empty() ? "." : folder, error)) {
            const std::string_view path = entry.path().native();
            const std::string_view name = path.substr(path.rfind('/') + 1);
            if (name.starts_with(beginning) && seriesOf(name) == target.filename()) found.push_back(folder / name);
        }
        std::ranges::sort(found);
    }
    const std::string extension = target.extension().string();
    if (equalIgnoringCase(extension, ".html") || equalIgnoringCase(extension, ".htm")) {
        const auto itsFiles = companionFolder(target);
        if (isTaken(itsFiles)) found.push_back(itsFiles);
    }
    return found;
}

}  // namespace folioport
