#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "components/common/pdf/standardSecurity.h"
#include "components/pdfwriter/file/CPdfXref.h"

namespace folioport::pdfwriter {

/// The passwords and permissions of a document. Until there is a password, all else throws encryptDictionaryNotFound.
class CPdfEncryptDict {
public:
    /// What one saved file is protected with.
    struct Protection {
        std::string key;
        String identifier;
        CPdfDict dictionary;
    };

    explicit CPdfEncryptDict(CPdfXref& objects) : objects_(objects) {}

    /// Turns encryption on. The owner's password isn't empty; with an empty one for the user anybody can open the file.
    void SetPDFPassword(std::string_view ownerPassword, std::string_view userPassword);
    void SetPDFPermission(std::int32_t permissions);
    /// Mode 2 has a key of 5 bytes, mode 3 one of 5 to 16; 0 means 16.
    void SetPDFEncryptionMode(std::int32_t mode, std::int32_t keyLength);
    void SetEncryptOn();
    void SetEncryptOff() { on_ = false; }

    /// A new identifier and key each time; nothing while encryption is off.
    std::optional<Protection> Prepare() const;

private:
    void requirePassword() const;

    CPdfXref& objects_;
    bool on_ = false;
    std::string ownerPassword_;
    std::string userPassword_;
    pdf::Security security_;
};

}  // namespace folioport::pdfwriter
