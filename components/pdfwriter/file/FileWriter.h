#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "components/pdfwriter/file/CPdfXref.h"

namespace folioport::pdfwriter {

/// One save of a document: writes objects in any order, enciphers them on the way, and ends with the table of their
/// places. The numbers that it gives hold in this file alone.
class FileWriter {
public:
    /// Writes the header. With an empty key nothing is enciphered.
    FileWriter(CPdfXref& objects, ByteSink sink, std::string key);

    /// Writes the object of a reserved number.
    void write(Reference reference, const CPdfObject& object);
    void write(Reference reference, CPdfDict dictionary, const StoredData& data);
    /// Writes a new object.
    Reference add(const CPdfObject& object);
    Reference addStream(CPdfDict dictionary, std::string_view data, Compression compression);
    Reference addStream(CPdfDict dictionary, const StoredData& data);
    /// For the dictionary that tells how to decipher the others.
    Reference addInClear(const CPdfObject& object);

    /// A number for an object that others must name before it is written.
    Reference reserve();

    /// The version that the header names.
    Version version() const { return version_; }
    void finish(CPdfDict trailer);

private:
    using DataSource = std::function<void(const ByteSink&)>;

    void writeObject(Reference reference, const CPdfObject& object, std::string_view key);
    void writeStream(Reference reference, CPdfDict dictionary, bool deflated, std::uint64_t size,
                     const DataSource& source);
    void beginObject(Reference reference);
    void writeTable();
    std::string keyOf(Reference reference) const;
    void put(std::string_view bytes);
    void flush();

    CPdfXref& objects_;
    ByteSink sink_;
    std::string key_;
    Version version_;
    std::string text_;  // not yet put
    std::uint64_t position_ = 0;
    std::vector<std::uint64_t> offsets_;  // of object 1 first; 0 while it isn't written
};

}  // namespace folioport::pdfwriter
