#pragma once

#include <string>
#include <string_view>

namespace folioport::html {

/// In lower case, without its colon; empty for a relative address. As in a browser, tabs and line breaks in it and
/// control characters before it don't count.
std::string schemeOf(std::string_view address);

/// Whether a link may lead there: the scheme is http, https, ftp, mailto, tel or file, or there is none.
bool isSafeLink(std::string_view address);

/// The address without its query and fragment.
inline std::string_view pathOf(std::string_view address) { return address.substr(0, address.find_first_of("?#")); }

/// What follows the "#"; empty without one.
std::string_view fragmentOf(std::string_view address);

}  // namespace folioport::html
