#include "components/pdfwriter/file/digestOfBytes.h"

#include <openssl/sha.h>

#include "components/pdfwriter/file/CPdfError.h"

namespace folioport::pdfwriter {

std::string digestOfBytes(std::string_view bytes) {
    std::string digest(SHA256_DIGEST_LENGTH, 0);
    require(SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
                   reinterpret_cast<unsigned char*>(digest.data())),
            CPdfError::noMemory);
    return digest;
}

}  // namespace folioport::pdfwriter
