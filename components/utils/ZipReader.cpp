#include "components/utils/ZipReader.h"

#include <algorithm>
#include <cerrno>
#include <new>

#include <libdeflate.h>
#include <unistd.h>
#include <zlib.h>

#include "components/utils/ZipDecryption.h"
#include "platform/files/PieceInflater.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "platform/text/CodePage.h"
#include "platform/text/utf8.h"

namespace folioport::utils {

namespace {

constexpr std::uint64_t maximumSize = std::uint64_t{4} << 30;
constexpr std::size_t maximumEntries = 100'000;
constexpr std::uint64_t maximumDirectory = 64 << 20;
constexpr std::uint64_t largestUnpackedAtOnce = 1 << 20;  // faster, but the memory for more costs more than that saves
constexpr std::size_t unpackingBlockSize = 64 * 1024;
constexpr char damagedDirectory[] = "the archive's directory is damaged or too large";
constexpr int encrypted = 1, stronglyEncrypted = 1 << 6;  // flags of an entry

// Lengths of the records without their variable parts.
constexpr std::size_t entrySize = 46, headerSize = 30, endSize = 22;
constexpr std::size_t wideEndSize = 76;  // with the record after it, which tells where it is

/// So much text may have been packed to less than its `ratio`th part: in a document each entry by itself, as its
/// pictures are large, but a book as a whole.
struct DenseTextBound {
    std::uint64_t megabytes, ratio;
};
constexpr DenseTextBound boundOfDocument{32, 300};  // a table of empty cells reaches 260
constexpr DenseTextBound boundOfBook{16, 50};       // a table of a thousand pages reaches 30

/// A tag in a book may take a KB on the way to pages. So a small book has a fixed number of them and a larger one some
/// for each of its bytes: in a long table these are two, in a book that was made to hurt over fifty.
constexpr std::uint64_t tagsOfSmallBook = 800'000, tagsPerByte = 4;

/// Archives mostly don't tell in which encoding they write names; what reads as UTF-8 is hardly ever anything else.
std::string decodeName(std::string_view name) {
    name = name.substr(0, name.find('\0'));
    std::string text;
    if (isUtf8(name)) {
        text = name;
    } else {
        CodePage::of(437).decodeLast(name, text);
    }
    // Some write "\word\document.xml".
    std::ranges::replace(text, '\\', '/');
    return text.erase(0, text.find_first_not_of('/'));
}

/// Numbers too large for 32 bits have all of these set and follow, in this order, in an extra field.
void readWideNumbers(ZipReader::Entry& entry, std::string_view extra) {
    constexpr int wideNumbers = 1;
    while (extra.size() >= 4) {
        const std::uint64_t kind = numberAt(extra, 0, 2);
        std::string_view field = extra.substr(4, numberAt(extra, 2, 2));
        extra.remove_prefix(4 + field.size());
        if (kind != wideNumbers) continue;
        for (std::uint64_t* number : {&entry.size, &entry.compressedSize, &entry.position}) {
            if (*number != 0xFFFFFFFF || field.size() < 8) continue;
            *number = numberAt<std::uint64_t>(field, 0);
            field.remove_prefix(8);
        }
    }
}

}  // namespace

/// The bytes of one entry as they lie in the archive, but deciphered.
class ZipReader::Data {
public:
    Data(const ZipReader& reader, const Entry& entry, const std::optional<std::string>& password)
        : reader_(reader), remaining_(entry.compressedSize) {
        if ((entry.method != 0 && entry.method != Z_DEFLATED) || (entry.flags & stronglyEncrypted)) {
            reader.refuse(entry, "compressed or encrypted in a way that can't be read");
        }
        if ((entry.flags & encrypted) && !password) {
            throw Failure(errorPassword, reader.path_.string() + ": needs a password");
        }
        // Only what the header doesn't share with the directory: how long its variable parts are.
        const std::string header = reader.readAt(entry.position, headerSize);
        if (!header.starts_with("PK\3\4")) reader.refuse(entry, "its header is damaged");
        position_ = entry.position + headerSize + numberAt(header, 26, 2) + numberAt(header, 28, 2);
        if (entry.flags & encrypted) {
            decryption_.emplace(*password);
            char start[ZipDecryption::headerSize];
            if (read(start, sizeof start) < sizeof start) reader.refuse(entry, "it is cut off");
            // Which of the two is there depends on the program that wrote the archive.
            const auto check = static_cast<std::uint8_t>(start[sizeof start - 1]);
            if (check != entry.checksum >> 24 && check != (entry.time >> 8 & 0xFF)) {
                throw Failure(errorPassword, reader.path_.string() + ": wrong password");
            }
        }
    }

    /// Fills `bytes` as far as the entry goes and returns how many they are.
    std::size_t read(char* bytes, std::size_t size) {
        size = std::min<std::uint64_t>(size, remaining_);
        reader_.readAt(position_, bytes, size);
        if (decryption_) decryption_->decrypt({bytes, size});
        position_ += size;
        remaining_ -= size;
        return size;
    }

private:
    const ZipReader& reader_;
    std::uint64_t position_, remaining_;
    std::optional<ZipDecryption> decryption_;
};

ZipReader::ZipReader(const std::filesystem::path& file)
    : path_(file),
      file_(openRegular(file)),
      size_(sizeOf(file_)),
      decompressor_(nullptr, libdeflate_free_decompressor) {
    constexpr std::uint64_t longestEnd = wideEndSize + endSize + 0xFFFF;  // with a comment
    const std::uint64_t tailStart = size_ - std::min(size_, longestEnd);
    const std::string tail = readAt(tailStart, size_ - tailStart);
    std::size_t end = tail.rfind("PK\5\6");
    if (end == std::string::npos || tail.size() - end < endSize) refuse("no zip archive, or cut off");
    std::uint64_t size = numberAt(tail, end + 12, 4), position = numberAt(tail, end + 16, 4);
    // The record of the wide format (zip64) stands before this one.
    if (end >= wideEndSize && tail.compare(end - wideEndSize, 4, "PK\6\6") == 0) {
        end -= wideEndSize;
        size = numberAt<std::uint64_t>(tail, end + 40), position = numberAt<std::uint64_t>(tail, end + 48);
    }
    const std::uint64_t directoryEnd = tailStart + end;
    if (size > std::min(directoryEnd, maximumDirectory) || position > directoryEnd - size) {
        refuse(damagedDirectory);
    }
    // Something else may come before the archive, a program that unpacks it for example; positions don't count that.
    readDirectory(readAt(directoryEnd - size, size), directoryEnd - size - position);
}

void ZipReader::readDirectory(std::string_view directory, std::uint64_t archiveStart) {
    // One entry too many is enough for checkSize().
    while (!directory.empty() && entries_.size() <= maximumEntries) {
        if (directory.size() < entrySize || !directory.starts_with("PK\1\2")) refuse(damagedDirectory);
        const std::size_t nameSize = numberAt(directory, 28, 2), extraSize = numberAt(directory, 30, 2);
        const std::size_t length = entrySize + nameSize + extraSize + numberAt(directory, 32, 2);
        if (directory.size() < length) refuse(damagedDirectory);
        Entry& entry = entries_.emplace_back();
        entry.name = decodeName(directory.substr(entrySize, nameSize));
        entry.flags = numberAt(directory, 8, 2);
        entry.method = numberAt(directory, 10, 2);
        entry.time = numberAt(directory, 12, 4);
        entry.checksum = numberAt(directory, 16, 4);
        entry.compressedSize = numberAt(directory, 20, 4);
        entry.size = numberAt(directory, 24, 4);
        entry.position = numberAt(directory, 42, 4);
        readWideNumbers(entry, directory.substr(entrySize + nameSize, extraSize));
        entry.position += archiveStart;
        directory.remove_prefix(length);
    }
}

std::string ZipReader::readAt(std::uint64_t position, std::size_t size) const {
    std::string bytes(size, '\0');
    readAt(position, bytes.data(), size);
    return bytes;
}

void ZipReader::readAt(std::uint64_t position, char* bytes, std::size_t size) const {
    while (size > 0) {
        const ssize_t count = position < size_ ? pread(file_, bytes, size, position) : 0;
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) throw fileFailure(path_, errno);
        if (count == 0) refuse("the archive is cut off");
        bytes += count;
        position += count;
        size -= count;
    }
}

const ZipReader::Entry* ZipReader::find(std::string_view name) const {
    const auto entry = std::ranges::find(entries_, name, &Entry::name);
    return entry == entries_.end() ? nullptr : &*entry;
}

void ZipReader::checkSize() {
    if (entries_.size() > maximumEntries) refuse("over 100,000 entries");
    // The HTML of a book may begin with anything, but a book has no pictures without compression, as documents have.
    const bool isBook = find("mimetype");
    const auto [megabytes, ratio] = isBook ? boundOfBook : boundOfDocument;
    std::uint64_t size = 0;
    for (const Entry& entry : entries_) {
        if (entry.size > maximumSize - size) refuse("over 4 GiB unpacked");
        size += entry.size;
    }
    const bool isDense = size / ratio > size_;  // all entries may have the same data
    std::uint64_t denseText = isBook && isDense ? size : 0;
    for (const Entry& entry : entries_) {
        if (!isBook && (isDense || entry.size / ratio > entry.compressedSize) && isMarkup(entry))
            denseText += entry.size;
    }
    if (denseText > megabytes << 20) {
        refuse("over " + std::to_string(megabytes) + " MB of text, packed to less than a " + std::to_string(ratio) +
               "th");
    }
    constexpr std::uint64_t shortestTag = 3;
    const std::uint64_t mostTags = std::max(tagsOfSmallBook, tagsPerByte * size_);
    if (isBook && size / shortestTag > mostTags && tagCount() > mostTags) refuse("too many tags for so small a book");
}

std::uint64_t ZipReader::tagCount() {
    std::uint64_t count = 0;
    for (const Entry& entry : entries_) {
        if (entry.flags & encrypted) continue;
        read(entry, std::nullopt, [&](std::string_view bytes) { count += std::ranges::count(bytes, '<'); });
    }
    return count;
}

// XML begins with "<" in every encoding, behind a byte order mark or blanks.
bool ZipReader::isMarkup(const Entry& entry) {
    using namespace std::string_view_literals;
    if (entry.flags & encrypted) return false;
    const std::string start = readStart(entry, 1000);
    const std::size_t first = start.find_first_not_of("\xEF\xBB\xBF\xFE\xFF\0 \t\r\n"sv);
    return first != std::string::npos && start[first] == '<';
}

void ZipReader::read(const Entry& entry, const std::optional<std::string>& password, const Sink& sink) {
    Data data(*this, entry, password);
    if (std::max(entry.size, entry.compressedSize) <= largestUnpackedAtOnce) {
        sink(readWhole(data, entry));
    } else {
        stream(data, entry, [&](std::string_view bytes) {
            sink(bytes);
            return true;
        });
    }
}

std::string ZipReader::readStart(const Entry& entry, std::size_t size) {
    Data data(*this, entry, std::nullopt);
    std::string start;
    stream(data, entry, [&](std::string_view bytes) {
        start += bytes.substr(0, size - start.size());
        return start.size() < size;
    });
    return start;
}

std::string_view ZipReader::readWhole(Data& data, const Entry& entry) {
    if (compressed_.size() < entry.compressedSize) compressed_.resize(entry.compressedSize);
    std::string_view bytes(compressed_.data(), data.read(compressed_.data(), entry.compressedSize));
    if (entry.method == Z_DEFLATED) {
        if (!decompressor_) decompressor_.reset(libdeflate_alloc_decompressor());
        if (!decompressor_) throw std::bad_alloc();
        if (bytes_.size() < entry.size) bytes_.resize(entry.size);
        switch (libdeflate_deflate_decompress(decompressor_.get(), bytes.data(), bytes.size(), bytes_.data(),
                                              entry.size, nullptr)) {
            case LIBDEFLATE_SUCCESS: break;
            case LIBDEFLATE_SHORT_OUTPUT: refuse(entry, "it is shorter than it claims");
            case LIBDEFLATE_INSUFFICIENT_SPACE: refuse(entry, "it is longer than it claims");
            default: refuse(entry, "its data is damaged");
        }
        bytes = {bytes_.data(), entry.size};
    }
    if (bytes.size() != entry.size) refuse(entry, "it hasn't the size it claims");
    if (libdeflate_crc32(0, bytes.data(), bytes.size()) != entry.checksum) refuse(entry, "wrong checksum");
    return bytes;
}

void ZipReader::stream(Data& data, const Entry& entry, const std::function<bool(std::string_view)>& sink) {
    std::string input(unpackingBlockSize, '\0');
    std::uint64_t size = 0;
    std::uint32_t checksum = 0;
    const auto take = [&](std::string_view bytes) {
        size += bytes.size();
        if (size > entry.size) refuse(entry, "it is longer than it claims");
        checksum = libdeflate_crc32(checksum, bytes.data(), bytes.size());
        return sink(bytes);
    };

    if (entry.method == Z_DEFLATED) {
        PieceInflater inflater(PieceDeflater::withoutFrame);
        for (std::string_view packed; inflater.state() != PieceInflater::finished;) {
            if (packed.empty()) packed = {input.data(), data.read(input.data(), input.size())};
            const std::string_view bytes = inflater.unpack(packed);
            if (inflater.state() == PieceInflater::cutOff) refuse(entry, "it is cut off");
            if (inflater.state() == PieceInflater::damaged) refuse(entry, "its data is damaged");
            if (!take(bytes)) return;
        }
    } else {
        while (const std::size_t count = data.read(input.data(), input.size())) {
            if (!take({input.data(), count})) return;
        }
    }
    if (size != entry.size) refuse(entry, "it is shorter than it claims");
    if (checksum != entry.checksum) refuse(entry, "wrong checksum");
}

void ZipReader::refuse(const std::string& reason) const {
    throw Failure(errorFileFormat, path_.string() + ": " + reason);
}

void ZipReader::refuse(const Entry& entry, const std::string& reason) const {
    refuse("\"" + entry.name + "\" can't be unpacked: " + reason);
}

}  // namespace folioport::utils
