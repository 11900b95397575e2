/*
 * Reads a single object at an offset: the header is checked first, then the body is parsed up to a
 * limit, and a stream turns into a StoredStream that keeps only the place of its data. Such
 * streams refer to the file and point to the reader's encryption, so both have to outlive them.
 * Reading changes nothing but the count of bytes in long objects, which decides how far the next
 * parse may run.
 */
#include "components/pdfreader/file/table/ObjectReader.h"

#include "components/pdfreader/file/table/objectHeader.h"
#include "components/pdfreader/objects/PdfStream.h"

namespace folioport::pdfreader {
namespace {

constexpr std::int64_t longestObjectHeader = 4 << 10;  // with the white space and the comments before it
constexpr std::int64_t longObject = 1 << 10;
constexpr std::int64_t mostPassesOverFile = 16;

/// A stream whose data stay in the file. Its Length is looked at only when it is opened.
class StoredStream final : public PdfStream {
public:
    StoredStream(PdfDict dictionary, const FileBody& file, std::int64_t dataStart, PdfRef ref,
                 const Encryption* encryption)
        : PdfStream(std::move(dictionary)), file_(file), dataStart_(dataStart), ref_(ref), encryption_(encryption) {}

    std::unique_ptr<Stream> openEncoded() const override {
        std::unique_ptr<Stream> data = file_.between(dataStart_, file_.dataEnd(dataStart_, dictionary().get("Length")));
        return encryption_ ? encryption_->decrypted(std::move(data), ref_, dictionary()) : std::move(data);
    }

private:
    const FileBody& file_;
    std::int64_t dataStart_;
    PdfRef ref_;
    // Null when the data are passed on as they stand; otherwise it points into the ObjectReader.
    const Encryption* encryption_;
};

}  // namespace

void ObjectReader::setEncryption(Encryption encryption, PdfRef encryptDict) {
    encryption_ = std::move(encryption);
    encryptDict_ = encryptDict;
}

std::optional<PdfObject> ObjectReader::read(PdfRef ref, std::int64_t offset) const {
    const std::int64_t position = file_.positionOf(offset);
    const auto header = file_.between(position, position + longestObjectHeader);
    // A wrong offset in the table ends here, instead of giving another object's content.
    if (readObjectHeader(*header) != ref) return std::nullopt;
    const auto bytes = file_.between(header->tell(), limitFor(header->tell()));
    PdfObject object = parse(ref, *bytes, ref != encryptDict_);
    if (const std::int64_t size = bytes->tell() - bytes->startOffset(); size > longObject) bytesInLongObjects_ += size;
    return object;
}

PdfObject ObjectReader::parse(PdfRef ref, BaseStream& bytes, bool decrypts) const {
    PdfParser parser(bytes, &xref_, decrypts ? encryption_.stringDecrypter(ref) : PdfParser::Decrypt());
    PdfObject object = parser.parseObject();
    if (!object.isDict() || !parser.enterStream()) return object;
    // Cross-reference streams are never encrypted, but the type is known only after the strings
    // went through decryption. So the same bytes are parsed again without it, which also ends the
    // recursion after one step.
    if (decrypts && object.dictGetRaw("Type").isNameOf("XRef")) {
        bytes.rewind();
        return parse(ref, bytes, false);
    }
    return PdfObject(std::make_shared<const StoredStream>(object.asDict(), file_, bytes.tell(), ref,
                                                          decrypts ? &encryption_ : nullptr));
}

// Objects that aren't closed could each run through the rest of the file. When that shows, each ends at the next.
std::int64_t ObjectReader::limitFor(std::int64_t position) const {
    // With a file end of 1,000,000, limits begin once long objects have taken more than 16,000,000
    // bytes. The position is behind this object's own "obj", so the search finds a later one.
    const bool overlap = bytesInLongObjects_ > mostPassesOverFile * file_.end();
    return overlap ? file_.next(FileKeyword::obj, position) : file_.end();
}

}  // namespace folioport::pdfreader
