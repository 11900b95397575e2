#include "tools/convert/TargetNames.h"

#include "platform/files/files.h"

namespace folioport::tools {

namespace {

std::string resolved(const std::filesystem::path& path) {
    std::error_code error;
    const auto real = std::filesystem::weakly_canonical(std::filesystem::absolute(path), error);
    return error ? path.string() : real.string();
}

}  // namespace

TargetNames::TargetNames(std::filesystem::path folder, std::string extension,
                         const std::vector<std::filesystem::path>& sources)
    : folder_(std::move(folder)), extension_(std::move(extension)) {
    for (const auto& source : sources) sources_.insert(resolved(source));
}

std::filesystem::path TargetNames::next(const std::filesystem::path& source) {
    const std::string own = resolved(source);
    const std::string name = source.stem().string();
    for (int& number = numbers_[name];; ++number) {
        std::filesystem::path target = numberedName(folder_ / (name + "." + extension_), number);
        const std::string real = resolved(target);
        const bool isOtherSource = real != own && sources_.contains(real);
        if (!isOtherSource && targets_.insert(real).second) return target;
    }
}

}  // namespace folioport::tools
