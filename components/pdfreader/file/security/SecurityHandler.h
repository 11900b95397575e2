#pragma once

#include "components/pdfreader/file/security/Encryption.h"
#include "components/pdfreader/file/security/Passwords.h"

namespace folioport::pdfreader {

/// Decides whether passwords open an encrypted file.
class SecurityHandler {
public:
    /// For the trailer's "Encrypt"; null for a handler, a revision or a cipher that isn't supported.
    static std::unique_ptr<SecurityHandler> create(const PdfObject& trailer);

    virtual ~SecurityHandler() = default;

    /// Nothing when neither they nor the empty password fit.
    virtual std::optional<Encryption> tryPasswords(const Passwords& passwords) const = 0;
};

}  // namespace folioport::pdfreader
