#include <algorithm>
#include <bit>
#include <numeric>

#include "platform/files/CompoundFile.h"
#include "platform/files/compoundFileLayout.h"
#include "platform/files/littleEndian.h"
#include "platform/object/Failure.h"
#include "platform/text/utf8.h"

namespace folioport {

namespace {

constexpr std::uint32_t sectorSize = 512;
constexpr std::uint32_t numbersPerSector = sectorSize / 4;

constexpr std::uint32_t unused = 0xFFFFFFFF;
constexpr std::uint32_t endOfChain = 0xFFFFFFFE;
constexpr std::uint32_t tableSector = 0xFFFFFFFD;
constexpr std::uint32_t tableListSector = 0xFFFFFFFC;

std::uint32_t countOf(std::uint64_t size, std::uint32_t unit) {
    return static_cast<std::uint32_t>((size + unit - 1) / unit);
}

/// A table of successors that grows by whole chains.
class Chains {
public:
    std::uint32_t add(std::uint32_t count) {
        if (count == 0) return endOfChain;
        const auto start = static_cast<std::uint32_t>(successors.size());
        for (std::uint32_t index = 1; index < count; ++index) successors.push_back(start + index);
        successors.push_back(endOfChain);
        return start;
    }

    std::vector<std::uint32_t> successors;
};

struct DirectoryEntry {
    std::u16string name;
    char type = 0;  // 2 stream, 5 root storage
    bool isBlack = true;
    std::uint32_t left = unused;
    std::uint32_t right = unused;
    std::uint32_t child = unused;
    ClassId classId{};
    std::uint32_t start = 0;
    std::uint32_t size = 0;

    void append(std::string& bytes) const {
        for (std::size_t index = 0; index < 32; ++index) appendNumber(bytes, index < name.size() ? name[index] : 0, 2);
        appendNumber(bytes, name.empty() ? 0 : static_cast<std::uint32_t>(name.size() + 1) * 2, 2);
        bytes += type;
        bytes += isBlack ? '\1' : '\0';
        for (const std::uint32_t number : {left, right, child}) appendNumber(bytes, number);
        bytes.append(reinterpret_cast<const char*>(classId.data()), classId.size());
        bytes.append(20, '\0');  // state and times
        appendNumber(bytes, start);
        appendNumber(bytes, size);
        appendNumber(bytes, 0);
    }
};

/// Makes the entries order[begin, end) a balanced tree and returns its top. Red are the nodes of the lowest level,
/// which gives every way down the same number of black ones.
std::uint32_t makeTree(std::vector<DirectoryEntry>& entries, const std::vector<std::uint32_t>& order, std::size_t begin,
                       std::size_t end, int levels) {
    if (begin == end) return unused;
    const std::size_t middle = begin + (end - begin) / 2;
    DirectoryEntry& entry = entries[order[middle]];
    entry.left = makeTree(entries, order, begin, middle, levels - 1);
    entry.right = makeTree(entries, order, middle + 1, end, levels - 1);
    entry.isBlack = levels > 1 || order.size() == 1;
    return order[middle];
}

}  // namespace

std::string makeCompoundFile(const std::vector<std::pair<std::string, std::string>>& streams,
                             const ClassId& rootClass) {
    Chains sectors;
    Chains miniSectors;
    std::vector<DirectoryEntry> entries(1);
    for (const auto& [name, content] : streams) {
        DirectoryEntry& entry = entries.emplace_back();
        entry.name = toUtf16(name);
        if (entry.name.empty() || entry.name.size() > 31 || content.size() > 0x7FFFFFFF) {
            throw Failure(E_INVALIDARG, "no stream of a compound file: \"" + name + "\"");
        }
        entry.type = 2;
        entry.size = static_cast<std::uint32_t>(content.size());
        entry.start = entry.size < compound::miniStreamLimit
                          ? miniSectors.add(countOf(entry.size, compound::miniSectorSize))
                          : sectors.add(countOf(entry.size, sectorSize));
    }

    // Shorter names come first, equal lengths by their letters in upper case.
    std::vector<std::uint32_t> order(streams.size());
    std::iota(order.begin(), order.end(), 1);
    std::ranges::sort(order, {}, [&](std::uint32_t index) {
        std::u16string name = entries[index].name;
        for (char16_t& letter : name) letter = letter >= 'a' && letter <= 'z' ? letter - 32 : letter;
        return std::pair(name.size(), name);
    });

    DirectoryEntry& root = entries[0];
    root.name = u"Root Entry";
    root.type = 5;
    root.classId = rootClass;
    root.child = makeTree(entries, order, 0, order.size(), std::bit_width(order.size()));
    root.size = static_cast<std::uint32_t>(miniSectors.successors.size()) * compound::miniSectorSize;
    root.start = sectors.add(countOf(root.size, sectorSize));
    const std::uint32_t miniTableSectors = countOf(miniSectors.successors.size(), numbersPerSector);
    const std::uint32_t miniTableStart = sectors.add(miniTableSectors);
    entries.resize((entries.size() + 3) / 4 * 4);
    const std::uint32_t directoryStart = sectors.add(static_cast<std::uint32_t>(entries.size() / 4));

    // The table of successors describes its own sectors too, and beyond 109 of them those that list them.
    const auto contentSectors = static_cast<std::uint32_t>(sectors.successors.size());
    std::uint32_t tableSectors = 0;
    std::uint32_t listSectors = 0;
    while (contentSectors + tableSectors + listSectors > tableSectors * numbersPerSector) {
        ++tableSectors;
        listSectors = tableSectors > compound::headerTableSectors
                          ? countOf(tableSectors - compound::headerTableSectors, numbersPerSector - 1)
                          : 0;
    }
    sectors.successors.insert(sectors.successors.end(), tableSectors, tableSector);
    sectors.successors.insert(sectors.successors.end(), listSectors, tableListSector);

    std::string file;
    file.reserve((sectors.successors.size() + 1) * sectorSize);
    const auto fill = [&](char byte = '\0', std::uint32_t unit = sectorSize) {
        file.append((unit - file.size() % unit) % unit, byte);
    };

    file += "\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1";
    file.append(16, '\0');
    for (const std::uint32_t number : {0x3Eu, 3u, 0xFFFEu, 9u, 6u}) appendNumber(file, number, 2);
    file.append(10, '\0');
    const std::uint32_t listStart = contentSectors + tableSectors;
    for (const std::uint32_t number : {tableSectors, directoryStart, 0u, compound::miniStreamLimit, miniTableStart,
                                       miniTableSectors, listSectors ? listStart : endOfChain, listSectors}) {
        appendNumber(file, number);
    }
    for (std::uint32_t index = 0; index < compound::headerTableSectors; ++index) {
        appendNumber(file, index < tableSectors ? contentSectors + index : unused);
    }

    for (const auto& [name, content] : streams) {
        if (content.size() < compound::miniStreamLimit) continue;
        file += content;
        fill();
    }
    for (const auto& [name, content] : streams) {
        if (content.size() >= compound::miniStreamLimit) continue;
        file += content;
        fill('\0', compound::miniSectorSize);
    }
    fill();
    for (const std::uint32_t successor : miniSectors.successors) appendNumber(file, successor);
    fill('\xFF');
    for (const DirectoryEntry& entry : entries) entry.append(file);
    for (const std::uint32_t successor : sectors.successors) appendNumber(file, successor);
    fill('\xFF');
    for (std::uint32_t list = 0; list < listSectors; ++list) {
        const std::uint32_t first = compound::headerTableSectors + list * (numbersPerSector - 1);
        for (std::uint32_t index = first; index < first + numbersPerSector - 1; ++index) {
            appendNumber(file, index < tableSectors ? contentSectors + index : unused);
        }
        appendNumber(file, list + 1 < listSectors ? listStart + list + 1 : endOfChain);
    }
    return file;
}

}  // namespace folioport
