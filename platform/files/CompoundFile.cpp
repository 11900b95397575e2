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
constexpr std::uint32_t none = 0xFFFFFFFF;
constexpr std::uint32_t entrySize = 128;
constexpr std::uint64_t largestDirectory = 32 << 20;

}  // namespace

struct CompoundFile::Source {
    explicit Source(std::string text) : bytes(std::move(text)), size(bytes.size()) {}
    explicit Source(Descriptor descriptor) : file(std::move(descriptor)), size(sizeOf(file)) {}

    /// Shorter at the end of the file.
    std::string read(std::uint64_t position, std::uint64_t count) const {
        if (position >= size) return {};
        count = std::min(count, size - position);
        if (file < 0) return bytes.substr(position, count);
        std::string result(count, '\0');
        std::size_t used = 0;
        while (used < count) {
            const ssize_t more = pread(file, result.data() + used, count - used, position + used);
            if (more <= 0) break;
            used += more;
        }
        result.resize(used);
        return result;
    }

    Descriptor file{-1};
    std::string bytes;
    std::uint64_t size;
};

/// Tells each sector's successor, with one piece of the table at hand.
class CompoundFile::SectorTable {
public:
    explicit SectorTable(const CompoundFile& file) : file_(file) {}

    std::uint32_t successor(std::uint32_t sector) {
        const std::uint32_t perSector = file_.sectorSize_ / 4;
        const std::uint32_t index = sector / perSector;
        if (index >= file_.tableSectors_.size()) return none;
        if (index != index_) {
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
    if (shift != 9 && shift != 12) return std::nullopt;

    CompoundFile file;
    file.source_ = std::move(source);
    file.sectorSize_ = 1 << shift;
    file.sectorCount_ = static_cast<std::uint32_t>(std::min<std::uint64_t>(file.source_->size >> shift, 0xFFFFFFF0));
    file.readTableSectors(header);
    file.miniTable_ = numberAt(header, 60);
    file.readDirectory(numberAt(header, 48));
    return file;
}

void CompoundFile::readTableSectors(std::string_view header) {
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
        take(std::string_view(list).substr(0, sectorSize_ - 4));
        sector = numberAt(list, sectorSize_ - 4);
    }
}

void CompoundFile::readDirectory(std::uint32_t start) {
    const std::string directory = readChain(start, largestDirectory);
    const std::size_t count = directory.size() / entrySize;
    if (count == 0) return;
    const auto entryAt = [&](std::size_t index) {
        return std::string_view(directory).substr(index * entrySize, entrySize);
    };
    const auto read = [&](std::string_view entry) {
        std::u16string name;
        const std::uint32_t length = std::min(numberAt(entry, 64, 2), 64u) / 2;
        for (std::uint32_t index = 0; index + 1 < length; ++index) {
            name += static_cast<char16_t>(numberAt(entry, index * 2, 2));
        }
        // With small sectors the upper half of the size isn't always set to zero.
        const std::uint64_t upper = sectorSize_ == 512 ? 0 : numberAt(entry, 124);
        return Entry{fromUtf16(name), numberAt(entry, 116), upper << 32 | numberAt(entry, 120)};
    };
    miniStream_ = read(entryAt(0));

    std::vector<bool> seen(count);
    std::vector<std::uint32_t> open{numberAt(entryAt(0), 76)};
    while (!open.empty()) {
        const std::uint32_t index = open.back();
        open.pop_back();
        if (index >= count || seen[index]) continue;
        seen[index] = true;
        const std::string_view entry = entryAt(index);
        constexpr char isStream = 2;
        if (entry[66] == isStream) streams_.push_back(read(entry));
        open.push_back(numberAt(entry, 72));
        open.push_back(numberAt(entry, 68));
    }
}

std::string CompoundFile::readChain(std::uint32_t start, std::uint64_t size) const {
    std::string bytes;
    SectorTable table(*this);
    std::vector<bool> seen(sectorCount_);
    for (std::uint32_t sector = start; sector < sectorCount_ && !seen[sector] && bytes.size() < size;) {
        // Neighbours are read together.
        const std::uint32_t first = sector;
        std::uint32_t next = sector;
        std::uint64_t length = 0;
        do {
            sector = next;
            seen[sector] = true;
            length += sectorSize_;
            next = table.successor(sector);
        } while (next == sector + 1 && next < sectorCount_ && !seen[next] && bytes.size() + length < size);
        bytes += source_->read((first + std::uint64_t{1}) * sectorSize_, std::min(length, size - bytes.size()));
        sector = next;
    }
    return bytes;
}

std::string CompoundFile::readMiniChain(std::uint32_t start, std::uint64_t size) const {
    const std::string stream = readChain(miniStream_.start, miniStream_.size);
    const std::string table = readChain(miniTable_, stream.size() / compound::miniSectorSize * 4 + 4);
    std::string bytes;
    for (std::uint64_t sector = start; bytes.size() < size && sector * compound::miniSectorSize < stream.size();) {
        bytes.append(stream, sector * compound::miniSectorSize,
                     std::min<std::uint64_t>(compound::miniSectorSize, size - bytes.size()));
        sector = sector * 4 + 4 <= table.size() ? numberAt(table, sector * 4) : none;
    }
    return bytes;
}

const CompoundFile::Entry* CompoundFile::find(std::string_view name) const {
    const auto found =
        std::ranges::find_if(streams_, [&](const Entry& entry) { return equalIgnoringCase(entry.name, name); });
    return found == streams_.end() ? nullptr : &*found;
}

std::optional<std::string> CompoundFile::readStream(std::string_view name) const {
    const Entry* const entry = find(name);
    if (!entry) return std::nullopt;
    return entry->size < compound::miniStreamLimit ? readMiniChain(entry->start, entry->size)
                                                   : readChain(entry->start, entry->size);
}

}  // namespace folioport
