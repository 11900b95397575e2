#include "components/epub/writing/fonts/obfuscateFont.h"

#include <algorithm>

#include <openssl/sha.h>

#include "platform/object/Failure.h"

namespace folioport::epub {

namespace {

std::string sha1(std::string_view text) {
    std::string digest(SHA_DIGEST_LENGTH, '\0');
    if (!SHA1(reinterpret_cast<const unsigned char*>(text.data()), text.size(),
              reinterpret_cast<unsigned char*>(digest.data()))) {
        throw Failure(errorUnexpected, "this system offers no SHA-1");
    }
    return digest;
}

void applyKey(std::string& font, std::size_t length, std::string_view key) {
    for (std::size_t i = 0; i < std::min(length, font.size()); ++i) font[i] ^= key[i % key.size()];
}

}  // namespace

std::string obfuscateFont(std::string font, FontEncryption encryption, const UniqueIdentifier& identifier) {
    constexpr std::size_t lengthUnderUuid = 1024, lengthUnderSha1 = 1040;
    if (encryption == FontEncryption::uuidKey) applyKey(font, lengthUnderUuid, identifier.bytes);
    if (encryption == FontEncryption::sha1Key) applyKey(font, lengthUnderSha1, sha1(identifier.text));
    return font;
}

}  // namespace folioport::epub
