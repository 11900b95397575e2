#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace folioport {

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

private:
    struct Source;
    class SectorTable;

    CompoundFile() = default;
    static std::optional<CompoundFile> readTables(std::shared_ptr<const Source> source);

    void readTableSectors(std::string_view header);
    void readDirectory(std::uint32_t start);
    std::string readChain(std::uint32_t start, std::uint64_t size) const;
    std::string readMiniChain(std::uint32_t start, std::uint64_t size) const;
    const Entry* find(std::string_view name) const;

    std::shared_ptr<const Source> source_;
    std::uint32_t sectorSize_ = 512;
    std::uint32_t sectorCount_ = 0;
    std::vector<std::uint32_t> tableSectors_;  // where the table of successors lies
    std::uint32_t miniTable_ = 0;
    Entry miniStream_{};
    std::vector<Entry> streams_;
};

/// As the file holds it: the first three fields with their lowest byte first.
using ClassId = std::array<std::uint8_t, 16>;

/// A compound file with the given streams in its root storage, in memory. A name has at most 31 UTF-16 units.
std::string makeCompoundFile(const std::vector<std::pair<std::string, std::string>>& streams,
                             const ClassId& rootClass = {});

}  // namespace folioport
