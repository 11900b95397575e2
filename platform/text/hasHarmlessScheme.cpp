#include "platform/text/hasHarmlessScheme.h"

#include <algorithm>

#include "platform/text/utf8.h"

namespace folioport {

bool hasHarmlessScheme(std::string_view address) {
    constexpr std::string_view schemes[] = {"http", "https", "ftp", "mailto", "tel", "file"};
    const std::size_t end = address.find_first_of(":/?#");
    if (end == address.npos || address[end] != ':') return true;
    return std::ranges::count(schemes, lowerCase(address.substr(0, end))) > 0;
}

}  // namespace folioport
