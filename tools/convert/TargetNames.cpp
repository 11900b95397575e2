#include "tools/convert/TargetNames.h"

#include "interfaces/IKwOfficeFormatChecker.h"
#include "platform/files/files.h"
#include "platform/object/create.h"

namespace folioport::tools {

namespace {

std::string resolved(const std::filesystem::path& path) {
    std::error_code error;
    const auto real = std::filesystem::weakly_canonical(std::filesystem::absolute(path), error);
    return error ? path.string() : real.string();
}

/// "NAME.EXT" for "NAME-1.EXT" and its like; empty for any other file.
std::string seriesOf(std::filesystem::path file) {
    const std::string stem = file.stem().string();
    const std::size_t hyphen = stem.find_last_not_of("0123456789");
    if (hyphen == std::string::npos || hyphen + 1 == stem.size() || stem[hyphen] != '-') return {};
    return file.replace_filename(stem.substr(0, hyphen) + file.extension().string()).string();
}

bool holdsOnePage(OfficeFileType type) { return fileType::isPicture(type) && type != fileType::tiff; }

}  // namespace

TargetNames::TargetNames(std::filesystem::path folder, std::string extension,
                         const std::vector<std::filesystem::path>& sources)
    : folder_(std::move(folder)), extension_(std::move(extension)) {
    for (const auto& source : sources) sources_.insert(resolved(source));
    for (const std::string& source : sources_) barredSeries_.insert(seriesOf(source));
}

std::filesystem::path TargetNames::next(const std::filesystem::path& source) {
    const std::string own = resolved(source);
    const std::string name = source.stem().string();
    const bool isSeries = mayGiveSeveralFiles(source);
    for (int& number = numbers_[name];; ++number) {
        std::filesystem::path target = numberedName(folder_ / (name + "." + extension_), number);
        const std::string real = resolved(target);
        const bool isOtherSource = real != own && sources_.contains(real);
        const bool meetsSeries = series_.contains(seriesOf(real)) || (isSeries && barredSeries_.contains(real));
        if (isOtherSource || meetsSeries || !targets_.insert(real).second) continue;
        if (isSeries) series_.insert(real);
        barredSeries_.insert(seriesOf(real));
        return target;
    }
}

bool TargetNames::mayGiveSeveralFiles(const std::filesystem::path& source) const {
    if (!holdsOnePage(fileType::ofExtension(extension_))) return false;
    OfficeFileType type = fileType::unknown;
    if (const auto checker = create<IKwOfficeFormatChecker>("CKwOfficeFormatChecker"))
        checker->GetFileFormat(source, type);
    return !holdsOnePage(type);
}

}  // namespace folioport::tools
