#include "components/pdfwriter/file/CPdfXref.h"

#include "components/pdfwriter/file/CPdfError.h"
#include "components/pdfwriter/file/FileWriter.h"

namespace folioport::pdfwriter {

namespace {

constexpr std::size_t mostObjects = 0x7FFFFF;

}  // namespace

Reference CPdfXref::Add(CPdfObject object) {
    require(entries_.size() < mostObjects, CPdfError::xrefCount);
    entries_.push_back({std::move(object)});
    return {count()};
}

Reference CPdfXref::addStream(CPdfDict dictionary, std::string_view data, Compression compression) {
    const StoredData stored = store(data, compression);
    const Reference reference = Add(std::move(dictionary));
    entries_.back().data = stored;
    return reference;
}

CPdfDict& CPdfXref::dictionary(Reference reference) {
    require(reference && reference.number <= count(), CPdfError::invalidObjectId);
    CPdfDict* dictionary = entries_[reference.number - 1].object.as<CPdfDict>();
    require(dictionary, CPdfError::invalidObjectId);
    return *dictionary;
}

void CPdfXref::SetPDFCompressionMode(std::int32_t flags) {
    require(flags >= 0 && flags <= UINT8_MAX, CPdfError::invalidCompressionMode);
    compressionFlags_ = flags;
}

StoredData CPdfXref::store(std::string_view data, Compression compression) {
    const bool deflated = deflates(compression, data);
    return {spool_.append(deflated ? deflater_.Deflate(data) : data), deflated};
}

void CPdfXref::WriteAll(FileWriter& file) const {
    Reference reference;
    for (const auto& [object, data] : entries_) {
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
