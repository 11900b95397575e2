#pragma once

#include "components/pdfreader/file/DecodedCache.h"
#include "components/pdfreader/file/table/XrefEntry.h"
#include "platform/object/Lazy.h"

namespace folioport::pdfreader {

class FileBody;
class ObjectReader;
class PackedObjectStream;
struct Encryption;
struct ScannedFile;

/// The way to the indirect objects of a file. Once it has its encryption, any number of threads may use it.
class XrefTable {
public:
    /// Whether the file's own sections are believed, or the whole file is searched.
    enum class Origin { sections, scan };

    /// The file must outlive it.
    XrefTable(const FileBody& file, Origin origin);
    ~XrefTable();

    /// False for damaged sections, and for an encrypted file whose trailer is lost.
    bool isOk() const { return isOk_; }
    /// Completes the table, also of a file that isn't encrypted. All that was fetched before is forgotten.
    void setEncryption(Encryption encryption);

    /// Null for an object that is free, missing or damaged. It is parsed once, and lives as long as the table.
    const PdfObject& fetch(PdfRef ref) const;
    /// Of all objects in use, by number.
    std::vector<PdfRef> references() const;
    /// One more than the largest number.
    std::int32_t size() const { return entries_.empty() ? 0 : entries_.back().number + 1; }
    /// For what several streams or objects need of one stream.
    DecodedCache& decodedCache() const { return decoded_; }

    const PdfObject& trailerDict() const { return trailer_; }
    const PdfObject& root() const { return root_.resolve(this); }
    const PdfObject& docInfo() const { return trailer_.dictGet("Info"); }
    const PdfObject& docInfoRaw() const { return trailer_.dictGetRaw("Info"); }

    bool ownerPasswordOk() const;
    bool mayPrint(bool ignoreOwnerPassword = false) const { return permits(0x4, ignoreOwnerPassword); }
    bool mayChange(bool ignoreOwnerPassword = false) const { return permits(0x8, ignoreOwnerPassword); }
    bool mayCopy(bool ignoreOwnerPassword = false) const { return permits(0x10, ignoreOwnerPassword); }
    bool mayAddNotes(bool ignoreOwnerPassword = false) const { return permits(0x20, ignoreOwnerPassword); }

private:
    struct Stored {
        PdfObject object;
        std::int32_t generation;  // as it stands in the file
    };

    bool believeSections();
    bool reconstruct();
    void setEntries(std::vector<XrefEntry> entries);
    void setScannedEntries(std::vector<XrefEntry> inFileOrder);
    std::vector<XrefEntry> withPackedObjects(const ScannedFile& scanned) const;
    void chooseRoot(const std::vector<PdfObject>& trailers, const std::vector<XrefEntry>& inFileOrder);

    std::optional<PdfObject> read(const XrefEntry& entry) const;
    PdfObject parsePacked(std::string_view text) const;
    const XrefEntry* entryElsewhere(std::int32_t number) const;
    std::shared_ptr<const PackedObjectStream> objectStream(std::int64_t number) const;
    std::shared_ptr<const PackedObjectStream> unpack(const PdfObject& stream) const;
    bool permits(std::int32_t flag, bool ignoreOwnerPassword) const;

    const FileBody& file_;
    const Origin origin_;
    const std::unique_ptr<ObjectReader> reader_;
    std::unique_ptr<ScannedFile> scanned_;  // until the key is known
    std::vector<XrefEntry> entries_;
    std::vector<Lazy<Stored>> objects_;            // one for each entry
    Lazy<std::vector<XrefEntry>> scannedEntries_;  // for objects that aren't where the sections say
    mutable DecodedCache decoded_;
    mutable std::atomic<std::int64_t> unpackedBytes_ = 0;
    mutable std::atomic<std::int64_t> packedValues_ = 0;  // parsed from object streams
    PdfObject trailer_;
    PdfObject root_;
    bool isOk_ = false;
};

}  // namespace folioport::pdfreader
