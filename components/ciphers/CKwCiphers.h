#pragma once

#include "interfaces/IKwCiphers.h"

namespace folioport {

class CKwCiphers : public virtual IKwCiphers {
public:
    std::string Md5(std::string_view bytes) const override;
    std::string DecryptAes(std::string_view key, std::string_view blockBefore, std::string bytes) const override;
    std::string RandomBytes(std::size_t count) const override;
};

}  // namespace folioport
