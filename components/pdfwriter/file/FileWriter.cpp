/*
 * Writes a document to a sink from front to back, notes in `offsets_` where each object begins,
 * and closes with the cross-reference table and the trailer. Syntax gathers in `text_` and leaves
 * through flush, while stream data goes straight to put. `position_` counts only what was put, so
 * `text_` must be empty whenever an object begins or a position is taken. Numbers up to the
 * document's count at construction belong to its own objects; reserve gives those above. finish
 * must come last, as the table needs all places.
 */
#include "components/pdfwriter/file/FileWriter.h"

#include "components/common/pdf/Rc4.h"
#include "components/common/pdf/standardSecurity.h"
#include "components/pdfwriter/file/appendObject.h"
#include "components/pdfwriter/file/tokens.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::size_t offsetDigits = 10;

}  // namespace

FileWriter::FileWriter(CPdfXref& objects, ByteSink sink, std::string key)
    : objects_(objects),
      sink_(std::move(sink)),
      key_(std::move(key)),
      version_(objects.version()),
      offsets_(objects.count()) {
    // The header moves `position_` above 0, which lets an offset of 0 mean that an object isn't
    // written.
    put("%PDF-" + versionText(version_) + "\n%QX\n");
}

void FileWriter::write(Reference reference, const CPdfObject& object) {
    writeObject(reference, object, keyOf(reference));
}

void FileWriter::write(Reference reference, CPdfDict dictionary, const StoredData& data) {
    writeStream(reference, std::move(dictionary), data.deflated, data.place.size,
                [&](const ByteSink& sink) { objects_.spool().copy(data.place, sink); });
}

Reference FileWriter::add(const CPdfObject& object) {
    const Reference reference = reserve();
    write(reference, object);
    return reference;
}

Reference FileWriter::addStream(CPdfDict dictionary, std::string_view data, Compression compression) {
    const Reference reference = reserve();
    const bool deflated = deflates(compression, data);
    // `data` now views the deflater's buffer, so the size passed on is the deflated one.
    if (deflated) data = objects_.deflater().Deflate(data);
    writeStream(reference, std::move(dictionary), deflated, data.size(), [&](const ByteSink& sink) { sink(data); });
    return reference;
}

Reference FileWriter::addStream(CPdfDict dictionary, const StoredData& data) {
    const Reference reference = reserve();
    write(reference, std::move(dictionary), data);
    return reference;
}

Reference FileWriter::addInClear(const CPdfObject& object) {
    const Reference reference = reserve();
    writeObject(reference, object, {});
    return reference;
}

Reference FileWriter::reserve() {
    offsets_.push_back(0);
    return {static_cast<std::uint32_t>(offsets_.size())};
}

void FileWriter::finish(CPdfDict trailer) {
    for (Reference reference{1}; reference.number <= offsets_.size(); ++reference.number) {
        // Numbers left without an object become null objects, so that each row of the table has a
        // true place.
        if (offsets_[reference.number - 1] == 0) write(reference, {});
    }
    const std::uint64_t tablePosition = position_;
    writeTable();
    // Object 0 counts too: 12 objects give a size of 13.
    trailer.Add("Size", offsets_.size() + 1);
    text_ += "trailer\n";
    appendObject(text_, std::move(trailer), {});
    text_ += "\nstartxref\n" + std::to_string(tablePosition) + "\n%%EOF\n";
    flush();
}

void FileWriter::writeObject(Reference reference, const CPdfObject& object, std::string_view key) {
    beginObject(reference);
    appendObject(text_, object, key);
    text_ += "\nendobj\n";
    flush();
}

void FileWriter::writeStream(Reference reference, CPdfDict dictionary, bool deflated, std::uint64_t size,
                             const DataSource& source) {
    const std::string key = keyOf(reference);
    // Without deflation here, a filter that the dictionary already names stays as it is.
    if (deflated) dictionary.Add("Filter", Name{"FlateDecode"});
    // RC4 keeps the length, so this size holds for enciphered data too.
    dictionary.Add("Length", size);
    beginObject(reference);
    appendObject(text_, std::move(dictionary), key);
    text_ += "\nstream\n";
    flush();
    if (key.empty()) {
        source([&](std::string_view piece) { put(piece); });
    } else {
        // One cipher serves all pieces, because its keystream must run on from one to the next.
        pdf::Rc4 cipher(key);
        source([&](std::string_view piece) { put(cipher.crypt(piece)); });
    }
    put("\nendstream\nendobj\n");
}

void FileWriter::beginObject(Reference reference) {
    // Number 0 wraps round to 4294967295 and throws out_of_range, as does a number beyond the
    // reserved ones.
    offsets_.at(reference.number - 1) = position_;
    appendInteger(text_, reference.number);
    text_ += " 0 obj\n";
}

void FileWriter::writeTable() {
    put("xref\n0 " + std::to_string(offsets_.size() + 1) + "\n0000000000 65535 f\r\n");
    for (const std::uint64_t offset : offsets_) {
        const std::string digits = std::to_string(offset);
        // 10,000,000,000 is the first offset with too many digits.
        require(digits.size() <= offsetDigits, CPdfError::xrefCount);
        // Each row takes exactly 20 bytes, which lets readers compute where a row is: offset 1234
        // gives "0000001234 00000 n" and a line end of two bytes.
        text_.append(offsetDigits - digits.size(), '0').append(digits).append(" 00000 n\r\n");
        flush();
    }
}

std::string FileWriter::keyOf(Reference reference) const {
    // Generation 0 matches the "0 obj" and "0 R" in the written syntax.
    return key_.empty() ? std::string() : pdf::objectKey(key_, reference.number, 0);
}

void FileWriter::put(std::string_view bytes) {
    sink_(bytes);
    position_ += bytes.size();
}

void FileWriter::flush() {
    put(text_);
    text_.clear();
}

}  // namespace folioport::pdfwriter
