/*
 * Turns the bytes of an object record into a file that the caller takes with takeFile(). Bytes
 * gather in buffer_ until parseHeader() finds the whole header or the data turns out to be a
 * compound file without a record. From then on writeData() gets the payload, limited by dataLeft_,
 * and streams it to writer_ if it is a compound file, or keeps it in buffer_ if not. ExitReader()
 * must run before the file is taken, as it closes the writer or wraps the kept bytes in a new
 * compound file.
 */
#include "components/rtf/reader/destinations/ObjectDataReader.h"

#include <algorithm>
#include <optional>

#include "components/rtf/reader/RtfReader.h"
#include "platform/files/CompoundFile.h"
#include "platform/files/littleEndian.h"

namespace folioport::rtf {
namespace {

constexpr std::size_t signatureSize = 8;
// parseHeader() can't tell a short header from a nonsensical length, since both run past the end
// of the buffer. This limit ends the waiting.
constexpr std::size_t longestHeader = 64 * 1024;
constexpr std::uint32_t embedded = 2;

// Numbers of four bytes, lowest first, and texts behind their length.
class RecordView {
public:
    explicit RecordView(std::string_view bytes) : bytes_(bytes) {}

    std::optional<std::uint32_t> number() {
        if (bytes_.size() < 4) return std::nullopt;
        const std::uint32_t value = numberAt(bytes_, 0);
        bytes_.remove_prefix(4);
        return value;
    }
    std::optional<std::string_view> text() {
        const std::optional<std::uint32_t> length = number();
        if (!length || *length > bytes_.size()) return std::nullopt;
        const std::string_view text = bytes_.substr(0, *length);
        bytes_.remove_prefix(*length);
        // The length may count a closing null, so the text ends at the first one: length 8 with
        // "Package\0" gives "Package".
        return text.substr(0, text.find('\0'));
    }
    std::size_t left() const { return bytes_.size(); }

private:
    std::string_view bytes_;
};

std::string nativeStream(std::string_view data) {
    std::string stream;
    appendNumber(stream, data.size());
    return stream += data;
}

}  // namespace

void ObjectDataReader::addData(std::string_view data) {
    if (!inHeader_) return writeData(data);
    buffer_ += data;
    if (buffer_.size() < signatureSize) return;
    if (CompoundFile::isCompoundFile(buffer_)) {  // some programs leave out the record round it
        dataLeft_ = UINT64_MAX;
        inHeader_ = false;
        // The exchange empties buffer_ first, because writeData() appends to the same buffer and
        // would otherwise double the bytes.
        return writeData(std::exchange(buffer_, {}));
    }
    if (parseHeader()) {
        inHeader_ = false;
        writeData(std::exchange(buffer_, {}));
    } else if (buffer_.size() > longestHeader) {
        inHeader_ = false;  // no such record: its data is passed over
        buffer_.clear();
    }
}

// False while the header isn't complete.
bool ObjectDataReader::parseHeader() {
    // Each call parses from the start again, so a failed attempt leaves nothing behind. With the
    // class name "Package" and its null, and empty topic and item, the header takes 4 + 4 + 12 + 4
    // + 4 + 4 = 32 bytes.
    RecordView record(buffer_);
    record.number();  // the version
    const std::optional<std::uint32_t> format = record.number();
    const std::optional<std::string_view> className = record.text();
    const std::optional<std::string_view> topic = record.text();
    const std::optional<std::string_view> item = record.text();
    const std::optional<std::uint32_t> size = record.number();
    if (!format || !className || !topic || !item || !size) return false;
    className_ = *className;
    // For other formats dataLeft_ stays 0, so writeData() cuts each piece to nothing and no file
    // is made.
    if (format == embedded) dataLeft_ = *size;
    // What the view hasn't read is payload: of 40 bytes with a header of 32, the last 8 stay.
    buffer_.erase(0, buffer_.size() - record.left());
    return true;
}

void ObjectDataReader::writeData(std::string_view data) {
    data = data.substr(0, std::min<std::uint64_t>(dataLeft_, data.size()));
    dataLeft_ -= data.size();
    if (writer_) return writer_->Write(data);
    // The kind is decided once, by the call that brings buffer_ to eight bytes. Later calls find
    // it full before they append, and just add to it.
    const bool isUndecided = buffer_.size() < signatureSize;
    buffer_ += data;
    if (!isUndecided || buffer_.size() < signatureSize || !CompoundFile::isCompoundFile(buffer_)) return;
    file_ = reader_.newDataFile();
    writer_ = std::make_unique<BufferedFileWriter>(file_.path());
    writer_->Write(std::exchange(buffer_, {}));
}

void ObjectDataReader::ExitReader() {
    if (writer_) return writer_->close();
    // An unfinished header or a record without payload leaves file_ as it was, which takeFile()
    // hands out empty.
    if (inHeader_ || buffer_.empty()) return;
    constexpr ClassId packageClass{0x0C, 0x00, 0x03, 0x00, 0, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x46};
    const std::string compoundFile = makeCompoundFile({{"\1Ole10Native", nativeStream(buffer_)}},
                                                      {className_ == "Package" ? packageClass : ClassId{}});
    file_ = reader_.newDataFile();
    writeFile(file_.path(), compoundFile);
}

}  // namespace folioport::rtf
