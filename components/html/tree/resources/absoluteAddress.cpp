#include "components/html/tree/resources/absoluteAddress.h"

#include <algorithm>

#include "components/html/tree/resources/addresses.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

/// "http:", "//host", "/a/b" and "?query"; each may be missing.
struct AddressParts {
    explicit AddressParts(std::string_view address) {
        address = withoutFragment(address);
        query = address.substr(pathOf(address).size());
        path = pathOf(address);
        std::ranges::replace(path, '\\', '/');
        if (scheme = schemeOf(path); !scheme.empty()) {
            scheme += ':';
            path.erase(0, path.find(':') + 1);
        }
        if (path.starts_with("//")) {
            host = path.substr(0, path.find('/', 2));
            path.erase(0, host.size());
            if (path.empty()) path = "/";
        }
    }

    std::string scheme;
    std::string host;
    std::string path;
    std::string query;
};

std::string withoutDots(std::string_view path) {
    if (!path.starts_with('/')) return std::string(path);
    std::string result;
    while (!path.empty()) {
        const std::string_view step = path.substr(0, path.find('/', 1));
        path.remove_prefix(step.size());
        if (step == "/.." && !result.empty()) result.erase(result.rfind('/'));
        if (step != "/." && step != "/..") result += step;
    }
    return result;
}

}  // namespace

std::string absoluteAddress(std::string_view address, std::string_view base) {
    AddressParts parts(trim(address));
    if (parts.scheme.empty()) {
        const AddressParts around(base);
        parts.scheme = around.scheme;
        if (parts.host.empty()) {
            parts.host = around.host;
            const std::size_t kept = parts.path.empty() ? around.path.size() : around.path.rfind('/') + 1;
            if (!parts.path.starts_with('/')) parts.path.insert(0, around.path, 0, kept);
        }
    }
    return parts.scheme + lowerCase(parts.host) + withoutDots(parts.path) + parts.query;
}

}  // namespace folioport::html
