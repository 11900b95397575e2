#pragma once

#include <cstdint>
#include <string_view>

namespace folioport {

/// One of the colours that the web and office files know by name.
struct NamedColor {
    std::string_view name;  // as "darkSlateGray"
    std::uint32_t redGreenBlue;
};

/// The case of the letters doesn't count; null for an unknown name.
const NamedColor* findNamedColor(std::string_view name);

}  // namespace folioport
