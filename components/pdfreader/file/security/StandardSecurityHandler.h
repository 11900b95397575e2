#pragma once

#include "components/pdfreader/file/security/SecurityHandler.h"

namespace folioport::pdfreader {

/// Protection by passwords, revisions 2 to 4: RC4 with 40 to 128 bits, and AES with 128.
class StandardSecurityHandler final : public SecurityHandler {
public:
    StandardSecurityHandler(const PdfObject& encrypt, std::string_view fileIdentifier);

    /// Whether the dictionary is whole and asks for nothing else.
    bool isOk() const { return isOk_; }
    std::optional<Encryption> tryPasswords(const Passwords& passwords) const override;

private:
    bool readPlainRc4(const PdfObject& encrypt);
    bool readCryptFilters(const PdfObject& encrypt);
    std::optional<Encryption> grantAccess(std::string_view userPassword, bool isOwner) const;

    pdf::Security security_;
    std::string ownerEntry_;
    std::string userEntry_;
    Encryption encryption_;  // all but the key
    bool guardsOnlyAttachments_ = false;
    bool isOk_ = false;
};

}  // namespace folioport::pdfreader
