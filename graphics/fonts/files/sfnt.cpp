/*
 * Writes a font file from a map of tables: the directory first, then the tables in the same order,
 * each padded to 4 bytes. assemble() works on its own copy of the map and throws if "head" isn't
 * in it.
 */
#include "graphics/fonts/files/sfnt.h"

#include <bit>

#include "platform/files/bigEndian.h"

namespace folioport::graphics::sfnt {
namespace {

constexpr std::uint32_t checksumOfEveryFile = 0xB1B0AFBA;

std::size_t paddedSize(std::string_view table) { return (table.size() + 3) / 4 * 4; }

std::string directoryOf(std::string_view version, const Tables& tables) {
    // Thirteen tables give a searched part of 8, so the three fields are 128, 3 and 80.
    const std::size_t searched = std::bit_floor(tables.size());
    std::string directory(version);
    appendBigEndian(directory, tables.size(), 2);
    appendBigEndian(directory, searched * tableRecordSize, 2);
    appendBigEndian(directory, std::countr_zero(searched), 2);
    appendBigEndian(directory, (tables.size() - searched) * tableRecordSize, 2);

    std::size_t offset = headerSize + tables.size() * tableRecordSize;
    for (const auto& [tag, bytes] : tables) {
        directory += tag;
        appendBigEndian(directory, tableChecksum(bytes));
        appendBigEndian(directory, offset);
        appendBigEndian(directory, bytes.size());
        offset += paddedSize(bytes);
    }
    return directory;
}

}  // namespace

std::uint32_t tableChecksum(std::string_view bytes) {
    std::uint32_t sum = 0;
    for (std::size_t position = 0; position < bytes.size(); position += 4) sum += bigEndianAt(bytes, position);
    return sum;
}

std::string assemble(std::string_view version, Tables tables) {
    std::string& head = tables.at("head");
    // The checksum of "head" is defined with this field at zero, so it is cleared before
    // directoryOf() sums the table.
    putBigEndian(head, headCheckSumAdjustment, 0);
    std::string file = directoryOf(version, tables);

    std::uint32_t sum = tableChecksum(file);
    for (std::size_t record = headerSize; record < file.size(); record += tableRecordSize) {
        // Each record already holds its table's checksum, so adding these to the directory's sum
        // gives the sum of the whole file.
        sum += bigEndianAt(file, record + 4);
    }
    putBigEndian(head, headCheckSumAdjustment, checksumOfEveryFile - sum);

    for (const auto& [tag, bytes] : tables) file.append(bytes).append(paddedSize(bytes) - bytes.size(), '\0');
    return file;
}

}  // namespace folioport::graphics::sfnt
