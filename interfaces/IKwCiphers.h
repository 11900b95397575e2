#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "platform/object/IUnknown.h"

namespace folioport {

/// What protected PDF files need of libcrypto (class CKwCiphers). It is a component, since to load that library takes
/// longer than to open most files, which aren't protected. All throw Failure when the system can't do it.
class IKwCiphers : public virtual IUnknown {
public:
    virtual std::string Md5(std::string_view bytes) const = 0;
    /// AES-128 in chained blocks, of which `bytes` has whole ones. The block before them starts the chain; what pads
    /// the last one stays.
    virtual std::string DecryptAes(std::string_view key, std::string_view blockBefore, std::string bytes) const = 0;
    /// Bytes that nobody can guess.
    virtual std::string RandomBytes(std::size_t count) const = 0;
};

}  // namespace folioport
