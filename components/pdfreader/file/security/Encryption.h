#pragma once

#include <map>

#include "components/common/pdf/standardSecurity.h"
#include "components/pdfreader/file/PdfParser.h"

namespace folioport::pdfreader {

/// What a security handler grants: the permissions, and all that decrypts the objects of a file. As it is made, it
/// stands for a file that isn't encrypted.
struct Encryption {
    /// Nothing for data in the clear.
    using Method = std::optional<pdf::Cipher>;

    std::int32_t permissionFlags = 0xFFFC;
    bool ownerPasswordOk = false;
    std::string fileKey;  // empty when the file opened without the password of its attachments
    Method strings;
    Method streams;
    Method embeddedFiles;
    std::map<std::string, Method, std::less<>> cryptFilters;
    bool encryptsMetadata = true;

    /// For the strings of this object; empty when they are in the clear.
    PdfParser::Decrypt stringDecrypter(PdfRef object) const;
    std::unique_ptr<Stream> decrypted(std::unique_ptr<Stream> data, PdfRef object, const PdfDict& dictionary) const;
};

}  // namespace folioport::pdfreader
