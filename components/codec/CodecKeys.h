#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

namespace folioport::codec {

/// The settings of an installation. A key is two numbers in base64, lowest byte first, with "<>" between them. An
/// encoder needs only the public key, a decoder only the rest.
struct CodecKeys {
    std::string publicKey;               // modulus and exponent
    std::string privateKey;              // the two primes
    std::uint32_t startingExponent = 0;  // odd; the exponent is the first from here on that suits the primes

    /// Reads `<CodecKeys><PublicKey>…</PublicKey><PrivateKey>…</PrivateKey><StartingExponent>…</StartingExponent>
    /// </CodecKeys>`; what is missing stays empty. Throws Failure for any other file, and never shows a key in it.
    static CodecKeys load(const std::filesystem::path& file);
};

}  // namespace folioport::codec
