#include "components/epub/writing/MakeUniqueIdentifier.h"

#include <unistd.h>

#include "platform/object/Failure.h"
#include "platform/text/hexadecimal.h"

namespace folioport::epub {

std::string MakeUniqueIdentifier() {
    constexpr std::size_t size = 16, versionByte = 6, variantByte = 8;
    std::string bytes(size, '\0');
    if (getentropy(bytes.data(), size) != 0) throw Failure(errorUnexpected, "this system offers no random numbers");
    bytes[versionByte] = static_cast<char>((bytes[versionByte] & 0x0F) | 0x40);  // 4: a random one
    bytes[variantByte] = static_cast<char>((bytes[variantByte] & 0x3F) | 0x80);

    std::string digits;
    appendHexadecimal(digits, bytes);
    for (const std::size_t place : {8, 13, 18, 23}) digits.insert(place, 1, '-');
    return "urn:uuid:" + digits;
}

}  // namespace folioport::epub
