#pragma once

#include <atomic>

#include "components/pdfreader/file/FileBody.h"
#include "components/pdfreader/file/security/Encryption.h"

namespace folioport::pdfreader {

/// Parses and decrypts the objects that stand in a file by themselves, for any number of threads. It must outlive them.
class ObjectReader {
public:
    ObjectReader(const FileBody& file, const XrefTable& xref) : file_(file), xref_(xref) {}

    /// Before threads use it. The strings of `encryptDict` are in the clear.
    void setEncryption(Encryption encryption, PdfRef encryptDict);
    const Encryption& encryption() const { return encryption_; }

    /// Nothing when that object doesn't begin there.
    std::optional<PdfObject> read(PdfRef ref, std::int64_t offset) const;

private:
    PdfObject parse(PdfRef ref, BaseStream& bytes, bool decrypts) const;
    std::int64_t limitFor(std::int64_t position) const;

    const FileBody& file_;
    const XrefTable& xref_;
    Encryption encryption_;
    PdfRef encryptDict_;
    mutable std::atomic<std::int64_t> bytesInLongObjects_ = 0;
};

}  // namespace folioport::pdfreader
