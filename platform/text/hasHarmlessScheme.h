#pragma once

#include <string_view>

namespace folioport {

/// Whether a link may lead there: the scheme is http, https, ftp, mailto, tel or file, or there is none.
bool hasHarmlessScheme(std::string_view address);

}  // namespace folioport
