#include "components/html/tree/resources/Resources.h"

#include "components/html/tree/resources/addresses.h"
#include "platform/text/base64.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

bool isDataAddress(std::string_view address) { return schemeOf(address) == "data"; }

/// "data:image/png;base64,DATA"
std::optional<Resource> dataOf(std::string_view address) {
    const std::size_t comma = address.find(',');
    if (comma == std::string_view::npos) return std::nullopt;
    std::string bytes = percentDecoded(address.substr(comma + 1));
    if (lowerCase(trim(address.substr(0, comma))).ends_with("base64")) bytes = decodeBase64(bytes);
    return Resource{std::move(bytes)};
}

}  // namespace

std::optional<std::string> Resources::find(std::string_view address, std::string_view base) const {
    address = trim(address);
    if (address.empty()) return std::nullopt;
    if (isDataAddress(address)) return std::string(address);
    return findHeld(address, isDataAddress(base) ? std::string_view() : base);
}

std::optional<Resource> Resources::read(const std::string& name) const {
    return isDataAddress(name) ? dataOf(name) : readHeld(name);
}

}  // namespace folioport::html
