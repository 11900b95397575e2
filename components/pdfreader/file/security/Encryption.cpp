/*
 * Chooses the cipher for the strings and streams of an object and sets up their decryption with a
 * key made from the file key and the object's number and generation. Data without a method pass
 * through unchanged.
 */
#include "components/pdfreader/file/security/Encryption.h"

#include "components/pdfreader/file/security/DecryptStream.h"
#include "components/pdfreader/objects/PdfDict.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {
namespace {

// A filter entry may be one value or an array; of an array just the first counts.
const PdfObject& itselfOrFirst(const PdfObject& object) { return object.isArray() ? object.arrayElement(0) : object; }

Encryption::Method methodFor(const Encryption& encryption, const PdfDict& dictionary) {
    if (itselfOrFirst(dictionary.get("Filter")).isNameOf("Crypt")) {
        const std::string_view name = itselfOrFirst(dictionary.get("DecodeParms")).dictGet("Name").asName();
        const auto found = encryption.cryptFilters.find(name);
        // A filter name that isn't listed leaves the data as they are.
        return found == encryption.cryptFilters.end() ? std::nullopt : found->second;
    }
    if (dictionary.isType("Metadata") && !encryption.encryptsMetadata) return std::nullopt;
    return dictionary.isType("EmbeddedFile") ? encryption.embeddedFiles : encryption.streams;
}

}  // namespace

PdfParser::Decrypt Encryption::stringDecrypter(PdfRef object) const {
    if (!strings) return {};
    // The function points to this Encryption, which must outlive it. The key is made at the first
    // string and kept for the object's others.
    return [this, object, key = std::string()](std::string_view bytes) mutable {
        if (key.empty()) key = pdf::objectKey(fileKey, object.num, object.gen, *strings);
        return DecryptStream(std::make_unique<MemoryStream>(bytes), *strings, key).readAll(bytes.size());
    };
}

std::unique_ptr<Stream> Encryption::decrypted(std::unique_ptr<Stream> data, PdfRef object,
                                              const PdfDict& dictionary) const {
    if (!streams && cryptFilters.empty()) return data;
    const Method method = methodFor(*this, dictionary);
    if (!method) return data;
    // Without a file key the stream gets an empty one and so fails, instead of passing enciphered
    // bytes off as data.
    std::string key = fileKey.empty() ? "" : pdf::objectKey(fileKey, object.num, object.gen, *method);
    return std::make_unique<DecryptStream>(std::move(data), *method, std::move(key));
}

}  // namespace folioport::pdfreader
