#include "components/bookfonts/CKwBookFonts.h"

#include <algorithm>

#include <openssl/sha.h>

#include "graphics/fonts/findFont.h"
#include "graphics/fonts/installed/InstalledFace.h"
#include "platform/files/BufferedFileWriter.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"

namespace folioport {

namespace {

bool isOneOpenTypeFont(const std::filesystem::path& file) {
    constexpr std::size_t signatureSize = 4;
    constexpr std::string_view signatures[] = {{"\0\1\0\0", signatureSize}, "true", "OTTO"};
    return std::ranges::count(signatures, readFileStart(file, signatureSize)) > 0;
}

/// The bytes that the digits of the UUID spell.
std::string uuidKey(std::string_view identifier) {
    constexpr std::size_t keySize = 16;
    constexpr int base = 16;
    std::string digits(identifier.substr(identifier.rfind(':') + 1));
    std::erase(digits, '-');
    if (digits.size() != 2 * keySize) throw Failure(E_INVALIDARG, "the book's identifier is no UUID");
    std::string key;
    for (std::size_t place = 0; place < digits.size(); place += 2)
        key += static_cast<char>(std::stoi(digits.substr(place, 2), nullptr, base));
    return key;
}

std::string sha1Key(std::string_view identifier) {
    std::string digest(SHA_DIGEST_LENGTH, '\0');
    if (!SHA1(reinterpret_cast<const unsigned char*>(identifier.data()), identifier.size(),
              reinterpret_cast<unsigned char*>(digest.data()))) {
        throw Failure(errorUnexpected, "this system offers no SHA-1");
    }
    return digest;
}

void applyKey(std::string& font, std::size_t length, std::string_view key) {
    for (std::size_t i = 0; i < std::min(length, font.size()); ++i) font[i] ^= key[i % key.size()];
}

}  // namespace

HRESULT CKwBookFonts::FindSystemFontFile(std::string_view family, bool bold, bool italic,
                                         std::optional<SystemFontFile>& face) {
    face.reset();
    return answer([&] {
        const graphics::InstalledFace* const found = graphics::findInstalledFace(family, bold, italic);
        if (found && isOneOpenTypeFont(found->path()))
            face = SystemFontFile{found->path(), found->style().bold, found->style().italic};
    });
}

HRESULT CKwBookFonts::ObfuscateFontFile(const std::filesystem::path& source, const std::filesystem::path& destination,
                                        std::string_view identifier, FontEncryption encryption) {
    constexpr std::size_t lengthUnderUuid = 1024, lengthUnderSha1 = 1040;
    return answer([&] {
        std::string font = readFile(source);
        if (encryption == FontEncryption::uuidKey) applyKey(font, lengthUnderUuid, uuidKey(identifier));
        if (encryption == FontEncryption::sha1Key) applyKey(font, lengthUnderSha1, sha1Key(identifier));
        writeFile(destination, font);
    });
}

}  // namespace folioport
