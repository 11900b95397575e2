#pragma once

#include "components/common/pdf/Rc4.h"
#include "components/common/pdf/standardSecurity.h"
#include "components/pdfreader/streams/FilterStream.h"

namespace folioport::pdfreader {

/// Decrypts RC4, or AES-128 in chained blocks, the first of which starts the chain and the last of which is padded.
class DecryptStream final : public FilterStream {
public:
    /// Without a key it is empty and fails.
    DecryptStream(std::unique_ptr<Stream> source, pdf::Cipher cipher, std::string objectKey);

private:
    Bytes nextBlock() override;
    void reset() override;

    std::string decryptRc4();
    std::string decryptAes();

    pdf::Cipher cipher_;
    std::string key_;
    std::optional<pdf::Rc4> rc4_;
    std::string encipheredAesBlock_;  // the last one that was read
    std::string lastAesBlock_;        // waits until it is known whether it ends in the padding
    std::string plain_;
};

}  // namespace folioport::pdfreader
