#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace folioport {

/// Appends two lower-case digits for each byte.
void appendHexadecimal(std::string& text, std::string_view bytes);

enum class Letters { lowerCase, upperCase };

/// A number with zeros before it up to `leastDigits`.
std::string hexadecimal(std::uint64_t number, std::size_t leastDigits, Letters letters);

}  // namespace folioport
