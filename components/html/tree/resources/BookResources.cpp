#include "components/html/tree/resources/BookResources.h"

#include "components/html/tree/resources/addresses.h"
#include "platform/files/files.h"

namespace folioport::html {

std::string BookResources::nameOf(const std::filesystem::path& file) const {
    const std::filesystem::path relative = file.lexically_normal().lexically_relative(book_.root().lexically_normal());
    pathInside(book_.root(), relative.string());
    return '/' + relative.string();
}

std::optional<std::string> BookResources::findHeld(std::string_view address, std::string_view base) const {
    if (!schemeOf(address).empty() || address.starts_with("//")) return std::nullopt;
    if (base.starts_with('/')) base.remove_prefix(1);
    const std::optional<std::string> part = book_.find(base, {.target = std::string(pathOf(address))});
    if (!part) return std::nullopt;
    return '/' + *part;
}

std::optional<Resource> BookResources::readHeld(const std::string& name) const {
    const std::filesystem::path file = pathInside(book_.root(), name);
    if (!isReadableFile(file)) return std::nullopt;
    return Resource{readFile(file)};
}

}  // namespace folioport::html
