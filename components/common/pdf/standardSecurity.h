#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "interfaces/IKwCiphers.h"
#include "platform/object/Ref.h"

// The keys of PDF's standard security handler, revisions 2 to 4. Passwords are bytes, of which the first 32 count.

namespace folioport::pdf {

/// What a file tells of its protection, and on which its keys depend.
struct Security {
    int revision = 2;
    std::size_t keyLength = 5;  // in bytes, 5 to 16
    std::int32_t permissions = -4;
    std::string identifier;  // the first string of the trailer's "ID"
    bool encryptsMetadata = true;
};

/// Throws Failure when the component is missing.
Ref<IKwCiphers> ciphers();

/// PDFDocEncoding where that has all the characters, else UTF-8.
std::string passwordBytes(std::string_view utf8);

/// The entry "O".
std::string ownerEntry(const Security& security, std::string_view ownerPassword, std::string_view userPassword);

/// The way back: the user's password, padded, provided that `ownerPassword` is right.
std::string userPasswordIn(const Security& security, std::string_view ownerEntry, std::string_view ownerPassword);

std::string fileKey(const Security& security, std::string_view ownerEntry, std::string_view userPassword);

/// The entry "U". From revision 3 on only its first 16 bytes have a meaning.
std::string userEntry(const Security& security, std::string_view fileKey);

enum class Cipher { rc4, aes };

/// The key for the strings and the stream of one object.
std::string objectKey(std::string_view fileKey, std::uint32_t number, std::uint16_t generation,
                      Cipher cipher = Cipher::rc4);

}  // namespace folioport::pdf
