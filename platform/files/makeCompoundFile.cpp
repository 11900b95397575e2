#include <algorithm>
#include <bit>

#include <locale.h>
#include <wctype.h>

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
constexpr std::uint32_t tableSector = 0xFFFFFFFD;
constexpr std::uint32_t tableListSector = 0xFFFFFFFC;

std::uint32_t countOf(std::uint64_t size, std::uint32_t unit) {
    return static_cast<std::uint32_t>((size + unit - 1) / unit);
}

/// A table of successors that grows by whole chains.
class Chains {
public:
    std::uint32_t add(std::uint32_t count) {
        if (count == 0) return compound::endOfChain;
        const auto start = static_cast<std::uint32_t>(successors.size());
        for (std::uint32_t index = 1; index < count; ++index) successors.push_back(start + index);
        successors.push_back(compound::endOfChain);
        return start;
    }

    std::vector<std::uint32_t> successors;
};

struct DirectoryEntry {
    std::u16string name;
    char type = 0;
    bool isBlack = true;
    std::uint32_t left = unused;
    std::uint32_t right = unused;
    std::uint32_t child = unused;
    CompoundNotes notes;
    std::uint32_t start = 0;
    std::uint32_t size = 0;

    void append(std::string& bytes) const {
        for (std::size_t index = 0; index < 32; ++index) appendNumber(bytes, index < name.size() ? name[index] : 0, 2);
        appendNumber(bytes, name.empty() ? 0 : static_cast<std::uint32_t>(name.size() + 1) * 2, 2);
        bytes += type;
        bytes += isBlack ? '\1' : '\0';
        for (const std::uint32_t number : {left, right, child}) appendNumber(bytes, number);
        bytes.append(reinterpret_cast<const char*>(notes.classId.data()), notes.classId.size());
        appendNumber(bytes, notes.state);
        for (const std::uint64_t time : {notes.created, notes.modified}) appendNumber(bytes, time, 8);
        appendNumber(bytes, start);
        appendNumber(bytes, size);
        appendNumber(bytes, 0);
    }
};

/// The letters as the file's order compares them.
std::u16string upperCase(std::u16string name) {
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    for (char16_t& letter : name) {
        if (letter >= 'a' && letter <= 'z') {
            letter -= 32;
        } else if (letter >= 0x80 && unicode) {
            letter = static_cast<char16_t>(towupper_l(letter, unicode));
        }
    }
    return name;
}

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

/// Makes the contents of one storage a tree. Shorter names come first, equal lengths by their letters in upper case.
std::uint32_t makeTree(std::vector<DirectoryEntry>& entries, std::vector<std::uint32_t> order) {
    std::ranges::sort(order, {}, [&](std::uint32_t index) {
        return std::pair(entries[index].name.size(), upperCase(entries[index].name));
    });
    return makeTree(entries, order, 0, order.size(), std::bit_width(order.size()));
}

}  // namespace

std::string makeCompoundFile(const std::vector<CompoundEntry>& contents, const CompoundNotes& rootNotes) {
    Chains sectors;
    Chains miniSectors;
    std::vector<DirectoryEntry> entries(1);  // the root, then `contents`
    std::vector<std::vector<std::uint32_t>> children(contents.size() + 1);
    for (const CompoundEntry& part : contents) {
        DirectoryEntry& entry = entries.emplace_back();
        entry.name = toUtf16(part.name);
        if (entry.name.empty() || entry.name.size() > 31 || part.content.size() > 0x7FFFFFFF) {
            throw Failure(E_INVALIDARG, "no part of a compound file: \"" + part.name + "\"");
        }
        entry.type = part.isStorage ? compound::storageType : compound::streamType;
        entry.notes = part.notes;
        children[part.storage ? *part.storage + 1 : 0].push_back(static_cast<std::uint32_t>(entries.size() - 1));
        if (part.isStorage) continue;
        entry.size = static_cast<std::uint32_t>(part.content.size());
        entry.start = entry.size < compound::miniStreamLimit
                          ? miniSectors.add(countOf(entry.size, compound::miniSectorSize))
                          : sectors.add(countOf(entry.size, sectorSize));
    }
    for (std::size_t storage = 0; storage < children.size(); ++storage) {
        entries[storage].child = makeTree(entries, std::move(children[storage]));
    }

    DirectoryEntry& root = entries[0];
    root.name = u"Root Entry";
    root.type = compound::rootType;
    root.notes = rootNotes;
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
                                       miniTableSectors, listSectors ? listStart : compound::endOfChain, listSectors}) {
        appendNumber(file, number);
    }
    for (std::uint32_t index = 0; index < compound::headerTableSectors; ++index) {
        appendNumber(file, index < tableSectors ? contentSectors + index : unused);
    }

    for (const CompoundEntry& part : contents) {
        if (part.content.size() < compound::miniStreamLimit) continue;
        file += part.content;
        fill();
    }
    for (const CompoundEntry& part : contents) {
        if (part.content.size() >= compound::miniStreamLimit) continue;
        file += part.content;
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
        appendNumber(file, list + 1 < listSectors ? listStart + list + 1 : compound::endOfChain);
    }
    return file;
}

}  // namespace folioport
