#pragma once

#include <string>
#include <string_view>

namespace folioport {

/// "%20" for a blank.
std::string percentEncoded(char byte);
/// An address with these of its characters encoded, and no others.
std::string percentEncoded(std::string_view address, std::string_view characters);
/// A file's or folder's name as a step of an address, in ASCII.
std::string addressOfName(std::string_view name);

/// A percent sign without two hexadecimal digits stays as it is. PDF names have "#" as their sign.
std::string percentDecoded(std::string_view text, char sign = '%');

}  // namespace folioport
