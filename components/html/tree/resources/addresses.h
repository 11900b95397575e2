#pragma once

#include <string>
#include <string_view>

namespace folioport::html {

/// Every relative address repeats its base, so a longer one doesn't count.
inline constexpr std::size_t longestBase = 2'048;

/// In lower case, without its colon; empty for a relative address. As in a browser, tabs and line breaks in it and
/// control characters before it don't count.
std::string schemeOf(std::string_view address);

/// Whether the scheme is http or https.
bool isOnWeb(std::string_view address);

inline std::string_view withoutFragment(std::string_view address) { return address.substr(0, address.find('#')); }

/// The address without its query and fragment.
inline std::string_view pathOf(std::string_view address) { return address.substr(0, address.find_first_of("?#")); }

/// What follows the "#"; empty without one.
std::string_view fragmentOf(std::string_view address);

}  // namespace folioport::html
