#include "graphics/fonts/readEmbeddedFont.h"

#include <cctype>

#include "graphics/fonts/faces/Face.h"
#include "platform/files/files.h"
#include "platform/object/Failure.h"
#include "platform/text/numbers.h"

namespace folioport::graphics {
namespace {

// The first 32 bytes are XORed with the 16 bytes of the key, its last one first.
void removeObfuscation(std::string& program, std::string_view key) {
    constexpr std::size_t keySize = 16, obfuscatedSize = 32;
    std::string digits(key);
    std::erase_if(digits, [](unsigned char letter) { return !std::isxdigit(letter); });
    if (digits.size() != 2 * keySize || program.size() < obfuscatedSize) return;
    for (std::size_t i = 0; i < obfuscatedSize; ++i)
        program[i] ^= static_cast<char>(*leadingNumberIfAny(digits.substr(2 * (keySize - 1 - i % keySize), 2), 16));
}

}  // namespace

std::shared_ptr<const FontFile> readEmbeddedFont(const std::filesystem::path& file, std::string_view key) try {
    const auto program = std::make_shared<std::string>(readFile(file));
    removeObfuscation(*program, key);
    const auto font = std::make_shared<const FontFile>(FontFile{*program, program});
    return Face::of(*font).isUsable() ? font : nullptr;
} catch (const Failure&) {
    return nullptr;
}

}  // namespace folioport::graphics
