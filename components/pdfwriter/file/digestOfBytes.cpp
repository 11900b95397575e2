#include "components/pdfwriter/file/digestOfBytes.h"

#include <openssl/sha.h>

namespace folioport::pdfwriter {

// These functions are deprecated, but the newer ones first start the whole library: that takes milliseconds, more than
// the digests of a usual document.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"

std::string digestOfBytes(std::string_view bytes) {
    std::string digest(SHA256_DIGEST_LENGTH, 0);
    SHA256_CTX state;
    SHA256_Init(&state);
    SHA256_Update(&state, bytes.data(), bytes.size());
    SHA256_Final(reinterpret_cast<unsigned char*>(digest.data()), &state);
    return digest;
}

#pragma GCC diagnostic pop

}  // namespace folioport::pdfwriter
