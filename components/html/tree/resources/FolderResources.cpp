#include "components/html/tree/resources/FolderResources.h"

#include <algorithm>

#include "components/html/tree/resources/addresses.h"
#include "platform/files/files.h"
#include "platform/text/percentEncoding.h"

namespace folioport::html {

namespace {

/// The path that an address names on this machine; nothing for the address of a server.
std::optional<std::string> localPathOf(std::string_view address) {
    if (const std::string scheme = schemeOf(address); !scheme.empty()) {
        if (scheme != "file") return std::nullopt;
        address.remove_prefix(address.find(':') + 1);
        if (address.starts_with("///")) address.remove_prefix(2);
    }
    std::string path(pathOf(address));
    std::ranges::replace(path, '\\', '/');
    if (path.starts_with("//")) return std::nullopt;
    return path;
}

bool liesBelow(const std::filesystem::path& file, const std::filesystem::path& folder) {
    return std::ranges::mismatch(folder, file).in1 == folder.end();
}

}  // namespace

FolderResources::FolderResources(const std::filesystem::path& page)
    : folder_(weakly_canonical(absolute(page).parent_path())), pageName_(folder_ / page.filename()) {}

std::optional<std::string> FolderResources::findHeld(std::string_view address, std::string_view base) const {
    const std::optional<std::string> path = localPathOf(address);
    if (!path) return std::nullopt;
    for (const std::string& spelling : {percentDecoded(*path), *path}) {
        std::error_code error;
        const std::filesystem::path file = canonical(std::filesystem::path(base).parent_path() / spelling, error);
        if (!error && liesBelow(file, folder_) && isReadableFile(file)) return file.string();
    }
    return std::nullopt;
}

std::optional<Resource> FolderResources::readHeld(const std::string& name) const {
    if (!isReadableFile(name)) return std::nullopt;
    return Resource{readFile(name)};
}

}  // namespace folioport::html
