/*
 * Keeps a document's indirect objects in memory and their stream data in the spool until a save.
 * An object's number is its index in `entries_` plus one and stays the same, as entries are never
 * removed. Content that may be shared is looked up in `byContent_` by its spelling, with a digest
 * of the data for a stream, before it is added. WriteAll hands the entries to a FileWriter by
 * rising number and then runs the steps.
 */
#include "components/pdfwriter/file/CPdfXref.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/FileWriter.h"
#include "components/pdfwriter/file/appendObject.h"
#include "components/pdfwriter/file/digestOfBytes.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::size_t mostObjects = 0x7FFFFF;

// Keys are spelled in their given order, so dictionaries with equal entries in another order count
// as different.
std::string spellingOf(const CPdfObject& object) {
    std::string text;
    appendObject(text, object, {});
    return text;
}

}  // namespace

Reference CPdfXref::Add(CPdfObject object) {
    require(entries_.size() < mostObjects, CPdfError::xrefCount);
    entries_.push_back({std::move(object)});
    return {count()};
}

Reference CPdfXref::addStream(CPdfDict dictionary, std::string_view data, Compression compression) {
    // Stored first: if the spool throws, no dictionary without its data is left among the objects.
    const StoredData stored = store(data, compression);
    const Reference reference = Add(std::move(dictionary));
    entries_.back().data = stored;
    return reference;
}

Reference CPdfXref::findOrAdd(CPdfObject object) {
    return findOrAdd(spellingOf(object), [&] { return Add(std::move(object)); });
}

Reference CPdfXref::findOrAddStream(CPdfDict dictionary, std::string_view data, Compression compression) {
    return findOrAdd(spellingOf(dictionary) + digestOfBytes(data),
                     [&] { return addStream(std::move(dictionary), data, compression); });
}

Reference CPdfXref::find(const std::string& content) const {
    const auto known = byContent_.find(content);
    // A changed object no longer matches its key. The caller then adds a new one, whose number
    // takes its place in `byContent_`.
    if (known == byContent_.end() || entries_[known->second.number - 1].isChanged) return {};
    return known->second;
}

const CPdfDict& CPdfXref::dictionary(Reference reference) const {
    require(reference && reference.number <= count(), CPdfError::invalidObjectId);
    const CPdfDict* dictionary = entries_[reference.number - 1].object.as<CPdfDict>();
    require(dictionary, CPdfError::invalidObjectId);
    return *dictionary;
}

// The result stays good while objects are added, as a deque doesn't move its elements at
// push_back.
CPdfDict& CPdfXref::change(Reference reference) {
    dictionary(reference);  // must be there
    Entry& entry = entries_[reference.number - 1];
    entry.isChanged = true;
    return *entry.object.as<CPdfDict>();
}

// With 5, content (1) and fonts (4) are deflated and images (2) are not.
void CPdfXref::SetPDFCompressionMode(std::int32_t flags) {
    require(flags >= 0 && flags <= UINT8_MAX, CPdfError::invalidCompressionMode);
    compressionFlags_ = flags;
}

StoredData CPdfXref::store(std::string_view data, Compression compression) {
    const bool deflated = deflates(compression, data);
    // The spool copies or writes the bytes at once, before the deflater can reuse its buffer.
    return {spool_.append(deflated ? deflater_.Deflate(data) : data), deflated};
}

void CPdfXref::WriteAll(FileWriter& file) const {
    Reference reference;
    // Null entries are passed over: a step may write them, and FileWriter::finish fills in those
    // still unwritten.
    for (const auto& [object, data, isChanged] : entries_) {
        ++reference.number;
        if (data) {
            file.write(reference, *object.as<CPdfDict>(), *data);
        } else if (!object.as<std::monostate>()) {
            file.write(reference, object);
        }
    }
    for (const SaveStep& step : steps_) step(file);
}

}  // namespace folioport::pdfwriter
