#pragma once

#include <string>

#include <gtest/gtest.h>

namespace folioport::pdfreader {

/// The text with `part`, which must be there, replaced where it stands last.
inline std::string replaced(std::string text, std::string_view part, std::string_view replacement) {
    const std::size_t place = text.rfind(part);
    EXPECT_NE(place, text.npos) << part;
    return place == text.npos ? text : text.replace(place, part.size(), replacement);
}

}  // namespace folioport::pdfreader
