#include "platform/text/userLocale.h"

#include <cstdlib>

namespace folioport {

std::string_view userLocale() {
    for (const char* const variable : {"LC_ALL", "LANG"}) {
        if (const char* const locale = std::getenv(variable); locale && *locale) return locale;
    }
    return {};
}

}  // namespace folioport
