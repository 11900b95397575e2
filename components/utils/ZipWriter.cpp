/*
 * Writes a zip archive from front to back: entries first, then a directory of them and the end
 * record. add() packs bytes held in memory and knows their sizes before it writes the header,
 * while addFile() passes large files to addLarge(), which streams them and adds the sizes
 * afterwards. Both put a record into directory_ and raise count_, and commit() writes these out,
 * so it has to come once, after the last entry. Sizes and positions are 32-bit throughout; only
 * the number of entries can use the wide format.
 */
#include "components/utils/ZipWriter.h"

#include <algorithm>
#include <cerrno>
#include <ctime>
#include <fstream>
#include <new>

#include <libdeflate.h>
#include <zlib.h>

#include "platform/files/PieceDeflater.h"
#include "platform/files/files.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport::utils {

namespace {

constexpr std::size_t largestPackedAtOnce = 16 << 20;  // in one piece is much faster
constexpr std::size_t packingBlockSize = 256 * 1024;
constexpr int usualLevel = 5;  // as small as with zlib's usual level, within 3%, and more than twice as fast
constexpr std::uint16_t sizesFollow = 1 << 3, nameIsUtf8 = 1 << 11;  // flags of an entry
constexpr std::uint16_t version = 20, wideVersion = 45;              // of the format, times ten

/// Files that are compressed already, and the one that e-book and ODF readers want to find uncompressed.
bool isStored(std::string_view name) {
    // Has to stay sorted and in lower case, as a binary search looks up the lowercased extension.
    static constexpr std::string_view extensions[] = {"7z",   "docx", "epub", "gif",  "gz",   "jpe",   "jpeg", "jpg",
                                                      "m4a",  "mp3",  "mp4",  "odp",  "ods",  "odt",   "ogg",  "png",
                                                      "pptx", "rar",  "webm", "webp", "woff", "woff2", "xlsx", "zip"};
    if (name == "mimetype") return true;
    // Without a dot, rfind() gives npos, the minimum is the last index, and the extension becomes
    // empty. The same holds for an empty name, where both values are npos and adding 1 wraps to 0.
    const std::string_view extension = name.substr(std::min(name.rfind('.'), name.size() - 1) + 1);
    return std::ranges::binary_search(extensions, lowerCase(extension));
}

/// The numbers as their types' bytes, the lowest first.
template <class... Numbers>
std::string bytesOf(Numbers... numbers) {
    // The type of an argument decides how many bytes it takes in the record, so changing a type at
    // a call shifts every field after it.
    std::string bytes;
    (appendNumber(bytes, numbers, sizeof numbers), ...);
    return bytes;
}

}  // namespace

struct ZipWriter::Entry {
    const std::string& name;
    std::uint16_t method;
    std::uint16_t flags = 0;
    std::uint32_t checksum = 0;
    std::uint32_t compressedSize = 0, size = 0;
};

ZipWriter::ZipWriter(const std::filesystem::path& target, int level)
    : target_(target), file_(target_), level_(level), compressor_(nullptr, libdeflate_free_compressor) {
    if (level < -1 || level > 9) throw Failure(E_INVALIDARG, "the compression level is a number from -1 to 9");
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // The date is in the upper half, with years from 1980, and the time in the lower one, in steps
    // of two seconds. 2024-03-05 14:30:20 gives 44, 3, 5 and 14, 30, 10, together 0x586573CA.
    time_ = (local.tm_year - 80u) << 25 | (local.tm_mon + 1) << 21 | local.tm_mday << 16 | local.tm_hour << 11 |
            local.tm_min << 5 | local.tm_sec / 2;
}

void ZipWriter::add(const std::string& name, std::string_view bytes) {
    std::string_view data = bytes;
    if (!bytes.empty() && !isStored(name)) {
        if (!compressor_) compressor_.reset(libdeflate_alloc_compressor(level_ < 0 ? usualLevel : level_));
        if (!compressor_) throw std::bad_alloc();
        if (compressed_.size() < bytes.size()) compressed_.resize(bytes.size());
        // 0 when the result wouldn't be smaller.
        const std::size_t size = libdeflate_deflate_compress(compressor_.get(), bytes.data(), bytes.size(),
                                                             compressed_.data(), bytes.size() - 1);
        if (size > 0) data = {compressed_.data(), size};
    }
    // The data still points to the input if nothing was packed: for a stored or empty entry, or
    // one that wouldn't shrink.
    const std::uint16_t method = data.data() == bytes.data() ? 0 : Z_DEFLATED;
    const std::uint32_t checksum = libdeflate_crc32(0, bytes.data(), bytes.size());
    const Entry entry{name, method, 0, checksum, narrow(data.size()), narrow(bytes.size())};
    const std::uint64_t position = file_.GetPosition();
    file_.Write("PK\3\4" + describe(entry) + name);
    file_.Write(data);
    addToDirectory(entry, position);
}

void ZipWriter::addFile(const std::string& name, const std::filesystem::path& file,
                        const std::function<void()>& checkpoint) {
    // narrow() refuses a file that is too large before any of it is read.
    if (narrow(std::filesystem::file_size(file)) <= largestPackedAtOnce) {
        add(name, readFile(file));
        checkpoint();
    } else {
        addLarge(name, file, checkpoint);
    }
}

void ZipWriter::addLarge(const std::string& name, const std::filesystem::path& file,
                         const std::function<void()>& checkpoint) {
    // Sizes that follow are allowed for deflated data only.
    PieceDeflater deflater(PieceDeflater::withoutFrame, isStored(name) ? 0 : level_);
    // The header goes out with zeros for checksum and sizes; the flag tells readers to look for
    // them behind the data.
    Entry entry{name, Z_DEFLATED, sizesFollow};
    const std::uint64_t position = file_.GetPosition();
    file_.Write("PK\3\4" + describe(entry) + name);
    std::ifstream source(file, std::ios::binary);
    std::string input(packingBlockSize, '\0');
    std::uint64_t size = 0, compressedSize = 0;
    // The deflater is finished by the first read that hits the end. A file of 17 MiB fills 68
    // blocks without reaching it, so a 69th round with an empty piece finishes the stream.
    do {
        source.read(input.data(), input.size());
        if (!source && !source.eof()) throw fileFailure(file, errno);
        const std::string_view piece(input.data(), source.gcount());
        const std::string_view packed = deflater.pack(piece, !source);
        file_.Write(packed);
        entry.checksum = libdeflate_crc32(entry.checksum, piece.data(), piece.size());
        size += piece.size();
        compressedSize += packed.size();
        checkpoint();
    } while (source);
    // The sizes were counted in 64 bits from what was really read, so a file that grew meanwhile
    // is refused here instead of wrapping around.
    entry.compressedSize = narrow(compressedSize);
    entry.size = narrow(size);
    file_.Write("PK\7\10" + bytesOf(entry.checksum, entry.compressedSize, entry.size));
    addToDirectory(entry, position);
}

void ZipWriter::commit() {
    const std::uint64_t position = file_.GetPosition(), size = directory_.size();
    file_.Write(directory_);
    // 65,535 itself already means "look in the wide record", so 65,534 entries are the most that
    // do without it. With 70,000, this field holds 65,535 and the wide record 70,000.
    const std::uint16_t count = std::min<std::uint64_t>(count_, 0xFFFF);
    if (count == 0xFFFF) {
        // The true number stands in a record of the wide format (zip64); another one tells where that is.
        constexpr std::uint64_t remainingSize = 44, disk = 0;
        const std::uint64_t end = file_.GetPosition();
        file_.Write("PK\6\6" + bytesOf(remainingSize, wideVersion, wideVersion, disk, count_, count_, size, position));
        file_.Write("PK\6\7" + bytesOf(std::uint32_t{0}, end, std::uint32_t{1}));
    }
    file_.Write("PK\5\6" + bytesOf(std::uint32_t{0}, count, count, narrow(size), narrow(position), std::uint16_t{0}));
    file_.close();
    target_.commit();
}

std::uint32_t ZipWriter::narrow(std::uint64_t number) const {
    // The largest number means that the true one stands elsewhere.
    if (number < 0xFFFFFFFF) return number;
    throw Failure(errorFileFormat, file_.path().string() + ": an archive holds no more than 4 GiB");
}

// The 26 bytes that an entry's header and its directory record have in common. Both callers put
// the signature before them and the name behind, addToDirectory() with further fields between.
std::string ZipWriter::describe(const Entry& entry) const {
    if (entry.name.size() > 0xFFFF) throw Failure(E_INVALIDARG, "a name is too long for an archive");
    const bool isAscii = asciiLength(entry.name) == entry.name.size();
    const std::uint16_t flags = entry.flags | (!isAscii && isUtf8(entry.name) ? nameIsUtf8 : 0);
    const std::uint16_t nameSize = entry.name.size(), extraSize = 0;
    return bytesOf(version, flags, entry.method, time_, entry.checksum, entry.compressedSize, entry.size, nameSize,
                   extraSize);
}

void ZipWriter::addToDirectory(const Entry& entry, std::uint64_t position) {
    // Between them: no comment, the first disk, no attributes.
    directory_ +=
        "PK\1\2" + bytesOf(version) + describe(entry) + std::string(10, '\0') + bytesOf(narrow(position)) + entry.name;
    ++count_;
}

}  // namespace folioport::utils
