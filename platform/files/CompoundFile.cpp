/*
 * Reads compound files from memory or disk by following chains of sectors. readTables() checks the
 * header, finds the sectors of the successor table, then reads the directory, which needs that
 * table to follow its own chain. Later calls take a start sector and size from a directory row and
 * gather the content with readChain(), or through MiniStream if it is short. Flags for sectors
 * already read end circular chains. readStream() returns what it could gather, whereas readTree()
 * gives up at the first inconsistency it meets.
 */
#include "platform/files/CompoundFile.h"

#include <algorithm>

#include <unistd.h>

#include "platform/files/Descriptor.h"
#include "platform/files/compoundFileLayout.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

constexpr std::string_view signature = "\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1";
// Stands for a missing successor as well as a missing directory row. It is above the largest
// possible sectorCount_, so the chain loops end at it without a test of their own.
constexpr std::uint32_t none = 0xFFFFFFFF;
constexpr std::uint32_t rowSize = 128;
// Bounds the memory that a damaged directory can claim: 33,554,432 bytes, or 262,144 rows.
constexpr std::uint64_t largestDirectory = 32 << 20;

std::string_view rowAt(std::string_view directory, std::size_t index) {
    return directory.substr(index * rowSize, rowSize);
}

CompoundNotes notesOf(std::string_view row) {
    CompoundNotes notes;
    std::ranges::copy(row.substr(80, notes.classId.size()), notes.classId.begin());
    notes.state = numberAt(row, 96);
    notes.created = numberAt<std::uint64_t>(row, 100);
    notes.modified = numberAt<std::uint64_t>(row, 108);
    return notes;
}

}  // namespace

// Gives the same positioned reads over a string or an open file; a negative descriptor means that
// the string is in use.
struct CompoundFile::Source {
    explicit Source(std::string text) : bytes(std::move(text)), size(bytes.size()) {}
    explicit Source(Descriptor descriptor) : file(std::move(descriptor)), size(sizeOf(file)) {}

    /// Shorter at the end of the file.
    std::string read(std::uint64_t position, std::uint64_t count) const {
        // This also keeps the subtraction below from wrapping around.
        if (position >= size) return {};
        count = std::min(count, size - position);
        if (file < 0) return bytes.substr(position, count);
        std::string result(count, '\0');
        std::size_t used = 0;
        while (used < count) {
            const ssize_t more = pread(file, result.data() + used, count - used, position + used);
            // An error counts as the end of the file, and the result is cut to what did arrive.
            if (more <= 0) break;
            used += more;
        }
        result.resize(used);
        return result;
    }

    Descriptor file{-1};
    std::string bytes;
    // Must stay the last member: the constructors compute it from `bytes` or `file`, which have to
    // be initialised before it.
    std::uint64_t size;
};

/// Tells each sector's successor, with one piece of the table at hand.
class CompoundFile::SectorTable {
public:
    explicit SectorTable(const CompoundFile& file) : file_(file) {}

    // Each table sector holds sectorSize_ / 4 successors. With 512-byte sectors that is 128, so
    // the successor of sector 300 stands in piece 2 at byte 44 * 4 = 176. Numbers beyond the
    // table, or in a piece cut short, have no successor.
    std::uint32_t successor(std::uint32_t sector) {
        const std::uint32_t perSector = file_.sectorSize_ / 4;
        const std::uint32_t index = sector / perSector;
        if (index >= file_.tableSectors_.size()) return none;
        if (index != index_) {
            // The header takes the place of one sector, so sector 0 starts at sectorSize_. The
            // 64-bit one keeps the sum and the product from overflowing.
            piece_ = file_.source_->read((file_.tableSectors_[index] + std::uint64_t{1}) * file_.sectorSize_,
                                         file_.sectorSize_);
            index_ = index;
        }
        const std::size_t position = sector % perSector * 4;
        return position + 4 <= piece_.size() ? numberAt(piece_, position) : none;
    }

private:
    const CompoundFile& file_;
    std::uint32_t index_ = none;
    std::string piece_;
};

bool CompoundFile::isCompoundFile(std::string_view start) { return start.starts_with(signature); }

std::optional<CompoundFile> CompoundFile::open(const std::filesystem::path& file) {
    try {
        return readTables(std::make_shared<Source>(openRegular(file)));
    } catch (const Failure&) {
        return std::nullopt;
    }
}

std::optional<CompoundFile> CompoundFile::read(std::string bytes) {
    return readTables(std::make_shared<Source>(std::move(bytes)));
}

std::optional<CompoundFile> CompoundFile::readTables(std::shared_ptr<const Source> source) {
    const std::string header = source->read(0, 512);
    if (header.size() < 512 || !isCompoundFile(header)) return std::nullopt;
    const std::uint32_t shift = numberAt(header, 30, 2);
    // Sectors have 512 or 4096 bytes; other sizes are refused.
    if (shift != 9 && shift != 12) return std::nullopt;

    CompoundFile file;
    file.source_ = std::move(source);
    file.sectorSize_ = 1 << shift;
    // The header's place is counted too, which leaves room for a last sector that is cut short.
    // 5200 bytes give 5200 >> 9 = 10, and sector 9 starts at 5120 with 80 bytes left. The cap
    // keeps `none` out of the valid numbers.
    file.sectorCount_ = static_cast<std::uint32_t>(std::min<std::uint64_t>(file.source_->size >> shift, 0xFFFFFFF0));
    file.readTableSectors(header);
    file.directory_ = numberAt(header, 48);
    file.miniTable_ = numberAt(header, 60);
    file.readDirectory();
    return file;
}

void CompoundFile::readTableSectors(std::string_view header) {
    // For 1000 sectors of 512 bytes this is 1000 / 128 + 1 = 8. The limit also ends the loop below
    // if its lists link in a circle, since each round adds at least one number.
    const std::uint32_t most = sectorCount_ / (sectorSize_ / 4) + 1;  // more can't belong to the file
    const auto take = [&](std::string_view list) {
        for (std::size_t position = 0; position + 4 <= list.size() && tableSectors_.size() < most; position += 4) {
            tableSectors_.push_back(numberAt(list, position));
        }
    };
    take(header.substr(76, compound::headerTableSectors * 4));
    for (std::uint32_t sector = numberAt(header, 68); sector < sectorCount_ && tableSectors_.size() < most;) {
        const std::string list = source_->read((sector + std::uint64_t{1}) * sectorSize_, sectorSize_);
        if (list.size() < sectorSize_) break;
        // The last four bytes of a list aren't a table sector but the number of the next list.
        take(std::string_view(list).substr(0, sectorSize_ - 4));
        sector = numberAt(list, sectorSize_ - 4);
    }
}

// Collects the streams directly under the root. Row 0 is the root, whose start and size describe
// the mini stream; its child link at 76 leads to a tree of siblings, joined by the links at 68 and
// 72. The child links of other storages aren't followed, so their streams don't appear in
// streams_.
void CompoundFile::readDirectory() {
    const std::string directory = readChain(directory_, largestDirectory);
    const std::size_t count = directory.size() / rowSize;
    if (count == 0) return;
    miniStream_ = entryOf(rowAt(directory, 0));

    std::vector<bool> seen(count);
    std::vector<std::uint32_t> open{numberAt(directory, 76)};
    while (!open.empty()) {
        const std::uint32_t index = open.back();
        open.pop_back();
        // Drops absent links, which are beyond the count like any damaged number, and rows met
        // before, so that links in a circle come to an end.
        if (index >= count || seen[index]) continue;
        seen[index] = true;
        const std::string_view row = rowAt(directory, index);
        if (row[66] == compound::streamType) streams_.push_back(entryOf(row));
        open.push_back(numberAt(row, 72));
        open.push_back(numberAt(row, 68));
    }
}

CompoundFile::Entry CompoundFile::entryOf(std::string_view row) const {
    std::u16string name;
    // The length is in bytes and includes the closing zero: 10 bytes are 5 units, of which the
    // loop takes 4. The cap at 64 bytes keeps it within the name's field, at 31 units.
    const std::uint32_t length = std::min(numberAt(row, 64, 2), 64u) / 2;
    for (std::uint32_t index = 0; index + 1 < length; ++index) {
        name += static_cast<char16_t>(numberAt(row, index * 2, 2));
    }
    // With small sectors the upper half of the size isn't always set to zero.
    const std::uint64_t upper = sectorSize_ == 512 ? 0 : numberAt(row, 124);
    return {fromUtf16(name), numberAt(row, 116), upper << 32 | numberAt(row, 120)};
}

// Follows the chain until `size` bytes are there, or until it leaves the file or meets a sector
// already flagged in `read`. The result can therefore be shorter than `size`, and callers who need
// all of it must compare. Sharing `read` between calls also stops a chain that runs into another
// one's sectors.
std::string CompoundFile::readChain(std::uint32_t start, std::uint64_t size, ReadSectors& read) const {
    std::string bytes;
    SectorTable table(*this);
    for (std::uint32_t sector = start; sector < sectorCount_ && !read[sector] && bytes.size() < size;) {
        // Neighbours are read together.
        const std::uint32_t first = sector;
        std::uint32_t next = sector;
        std::uint64_t length = 0;
        // Extends the run while the successor is the next sector in the file. The chain 5, 6, 7,
        // 20 takes two reads: three sectors from 5, then one from 20.
        do {
            sector = next;
            read[sector] = true;
            length += sectorSize_;
            next = table.successor(sector);
        } while (next == sector + 1 && next < sectorCount_ && !read[next] && bytes.size() + length < size);
        // The last sector is seldom needed in full: for a size of 1300, three sectors of 512 bytes
        // are cut from 1536 to 1300.
        bytes += source_->read((first + std::uint64_t{1}) * sectorSize_, std::min(length, size - bytes.size()));
        sector = next;
    }
    return bytes;
}

// Starts with fresh flags, so it notices circles within this chain but not sectors shared with
// other streams.
std::string CompoundFile::readChain(std::uint32_t start, std::uint64_t size) const {
    ReadSectors read(sectorCount_);
    return readChain(start, size, read);
}

// Takes `count` steps and must then stand on the end mark. For a chain 3, 4, end, a count of 2
// succeeds, while 1 stops at sector 4 and fails.
bool CompoundFile::endsAfter(std::uint32_t start, std::size_t count) const {
    SectorTable table(*this);
    for (; count > 0 && start < sectorCount_; --count) start = table.successor(start);
    return count == 0 && start == compound::endOfChain;
}

/// The content of all short streams, in sectors of their own.
class CompoundFile::MiniStream {
public:
    // The order of the members matters: the size of `bytes_` gives the number of small sectors,
    // rounded up, and that number limits how much of their successor table is read.
    MiniStream(const CompoundFile& file, ReadSectors& read)
        : bytes_(file.readChain(file.miniStream_.start, file.miniStream_.size, read)),
          read_((bytes_.size() + compound::miniSectorSize - 1) / compound::miniSectorSize),
          table_(file.readChain(file.miniTable_, read_.size() * 4, read)) {}

    std::string readChain(std::uint32_t start, std::uint64_t size) {
        std::string bytes;
        // A sector below read_.size() starts within `bytes_`, so append() can't throw for its
        // position.
        for (std::uint32_t sector = start; bytes.size() < size && sector < read_.size() && !read_[sector];) {
            read_[sector] = true;
            bytes.append(bytes_, std::uint64_t{sector} * compound::miniSectorSize,
                         std::min<std::uint64_t>(compound::miniSectorSize, size - bytes.size()));
            const std::uint64_t position = std::uint64_t{sector} * 4;
            sector = position + 4 <= table_.size() ? numberAt(table_, position) : none;
        }
        return bytes;
    }

private:
    std::string bytes_;
    ReadSectors read_;
    std::string table_;
};

const CompoundFile::Entry* CompoundFile::find(std::string_view name) const {
    const auto found =
        std::ranges::find_if(streams_, [&](const Entry& entry) { return equalIgnoringCase(entry.name, name); });
    return found == streams_.end() ? nullptr : &*found;
}

std::optional<std::string> CompoundFile::readStream(std::string_view name) const {
    const Entry* const entry = find(name);
    if (!entry) return std::nullopt;
    // The size alone decides where a stream lies, so `start` counts either ordinary or small
    // sectors. For a short stream each call reads the mini stream and its table again.
    if (entry->size >= compound::miniStreamLimit) return readChain(entry->start, entry->size);
    ReadSectors read(sectorCount_);
    return MiniStream(*this, read).readChain(entry->start, entry->size);
}

std::optional<CompoundTree> CompoundFile::readTree() const {
    // One set of flags serves the directory, the mini stream and all long streams. If two of them
    // claim the same sector, the later one comes out short and fails a check of its length.
    ReadSectors read(sectorCount_);
    const std::string directory = readChain(directory_, largestDirectory, read);
    const std::size_t count = directory.size() / rowSize;
    // readChain() stops silently at damage and at largestDirectory; only a chain that ends exactly
    // here shows that the directory is complete.
    if (count == 0 || !endsAfter(directory_, directory.size() / sectorSize_)) return std::nullopt;
    MiniStream miniStream(*this, read);

    CompoundTree tree{notesOf(directory), {}};
    std::vector<bool> seen(count);
    struct Link {
        std::uint32_t row;
        // An index rather than a pointer, since the list of entries moves as it grows.
        std::optional<std::size_t> storage;
    };
    std::vector<Link> open{{numberAt(directory, 76), {}}};
    while (!open.empty()) {
        const auto [index, storage] = open.back();
        open.pop_back();
        if (index == none) continue;
        // Stricter than readDirectory(): a link that isn't `none` must lead to an existing row
        // that no other link has reached.
        if (index >= count || seen[index]) return std::nullopt;
        seen[index] = true;
        const std::string_view row = rowAt(directory, index);
        open.push_back({numberAt(row, 72), storage});
        open.push_back({numberAt(row, 68), storage});

        Entry entry = entryOf(row);
        CompoundEntry& result = tree.entries.emplace_back(std::move(entry.name), std::string(),
                                                          row[66] == compound::storageType, storage, notesOf(row));
        if (result.name.empty()) return std::nullopt;
        if (result.isStorage) {
            // Children get the place of the entry just added, while siblings above inherit their
            // holder's. If a storage is entry 0, its streams carry 0.
            open.push_back({numberAt(row, 76), tree.entries.size() - 1});
        } else if (row[66] == compound::streamType) {
            result.content = entry.size < compound::miniStreamLimit ? miniStream.readChain(entry.start, entry.size)
                                                                    : readChain(entry.start, entry.size, read);
            if (result.content.size() != entry.size) return std::nullopt;
        } else {
            return std::nullopt;
        }
    }
    return tree;
}

}  // namespace folioport
