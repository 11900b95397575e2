#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace folioport {

/// As the file holds it: the first three fields with their lowest byte first.
using ClassId = std::array<std::uint8_t, 16>;

/// What a compound file notes beside the content of a storage; of a stream it is mostly empty.
struct CompoundNotes {
    ClassId classId{};
    std::uint32_t state = 0;
    std::uint64_t created = 0, modified = 0;  // in units of 100 ns since 1601
};

/// A stream or a storage of a compound file.
struct CompoundEntry {
    std::string name;     // at most 31 UTF-16 units
    std::string content;  // of a stream
    bool isStorage = false;
    std::optional<std::size_t> storage;  // the one that holds it, by its place in the list; none: the root
    CompoundNotes notes;
};

struct CompoundTree {
    CompoundNotes root;
    std::vector<CompoundEntry> entries;
};

/// Reads a compound file (OLE structured storage), as older office formats and embedded objects use it. Damaged tables
/// end a stream early or make it unknown; they never lead outside the file or round in circles. Of a file on disk only
/// the sectors in question are read.
class CompoundFile {
public:
    /// Empty when the file isn't a compound file or can't be read.
    static std::optional<CompoundFile> open(const std::filesystem::path& file);
    static std::optional<CompoundFile> read(std::string bytes);
    static bool isCompoundFile(std::string_view start);

    /// Streams of the root storage; names are compared without regard to case.
    bool hasStream(std::string_view name) const { return find(name) != nullptr; }
    std::optional<std::string> readStream(std::string_view name) const;

    struct Entry {
        std::string name;
        std::uint32_t start;
        std::uint64_t size;
    };
    const std::vector<Entry>& streams() const { return streams_; }

    /// All that is in the file. Empty when anything of it is damaged.
    std::optional<CompoundTree> readTree() const;

private:
    struct Source;
    class SectorTable;
    class MiniStream;
    /// By sector, whether a chain has read it: none is read twice, so no chain rounds in a circle.
    using ReadSectors = std::vector<bool>;

    CompoundFile() = default;
    static std::optional<CompoundFile> readTables(std::shared_ptr<const Source> source);

    void readTableSectors(std::string_view header);
    void readDirectory();
    /// What the directory tells of a stream's content.
    Entry entryOf(std::string_view row) const;
    std::string readChain(std::uint32_t start, std::uint64_t size, ReadSectors& read) const;
    std::string readChain(std::uint32_t start, std::uint64_t size) const;
    /// Whether the chain has exactly so many sectors.
    bool endsAfter(std::uint32_t start, std::size_t count) const;
    const Entry* find(std::string_view name) const;

    std::shared_ptr<const Source> source_;
    std::uint32_t sectorSize_ = 512;
    std::uint32_t sectorCount_ = 0;
    std::vector<std::uint32_t> tableSectors_;  // where the table of successors lies
    std::uint32_t directory_ = 0;
    std::uint32_t miniTable_ = 0;
    Entry miniStream_{};
    std::vector<Entry> streams_;
};

/// A compound file with the given streams and storages, in memory.
std::string makeCompoundFile(const std::vector<CompoundEntry>& contents, const CompoundNotes& root = {});

}  // namespace folioport
