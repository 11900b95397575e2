#pragma once

#include "components/pdfreader/file/security/SecurityHandler.h"

namespace folioport::pdfreader {

/// Protection by passwords, revisions 2 to 4: RC4 with 40 to 128 bits, and AES with 128.
class StandardSecurityHandler final : public SecurityHandler {
public:
    StandardSecurityHandler(const PdfObject& encrypt, std::string_view fileIdentifier);

    /// Whether some password, or none, opens the pages.
    bool isOk() const { return checksPasswords_ || guardsOnlyAttachments_; }
    std::optional<Encryption> tryPasswords(const Passwords& passwords) const override;

private:
    bool readPlainRc4(const PdfObject& encrypt);
    bool readCryptFilters(const PdfObject& encrypt);
    Encryption::Method useFilter(const PdfDict& filters, std::string_view name);
    std::optional<Encryption> checkPasswords(const Passwords& passwords) const;
    std::optional<Encryption> grantAccess(std::string_view userPassword, bool isOwner) const;

    pdf::Security security_;
    std::string ownerEntry_;
    std::string userEntry_;
    Encryption encryption_;  // all but the key
    bool guardsOnlyAttachments_ = false;
    bool knowsAllCiphers_ = true;
    bool checksPasswords_ = false;
};

}  // namespace folioport::pdfreader
