#pragma once

#include "platform/files/BufferedFileWriter.h"
#include "platform/files/TemporaryFolder.h"
#include "platform/files/files.h"
#include "tests/components/pdfreader/filters/decoding.h"
#include "tests/outputOf.h"

namespace folioport::pdfreader {

/// Bytes from the digits 0 and 1, filled with zeros; all other characters are for the reader's eye.
inline std::string packedBits(std::string_view digits) {
    std::string bytes;
    int count = 0;
    for (const char digit : digits) {
        if (digit != '0' && digit != '1') continue;
        if (count % 8 == 0) bytes += '\0';
        bytes.back() |= (digit - '0') << (7 - count++ % 8);
    }
    return bytes;
}

/// Decoded rows with "#" for black and "." for white, each followed by "|".
inline std::string pictureOf(std::string_view rows, std::size_t width) {
    std::string picture;
    for (const std::size_t size = (width + 7) / 8; rows.size() >= size; rows.remove_prefix(size), picture += '|')
        for (std::size_t x = 0; x < width; ++x) picture += rows[x / 8] & 0x80 >> x % 8 ? '.' : '#';
    return picture;
}

/// The bytes of these stream objects, one after the other.
inline std::string decodedByMutool(const std::filesystem::path& file, const std::vector<int>& objects) {
    const TemporaryFolder folder{{}};
    const std::filesystem::path target = folder.path() / "decoded";
    std::string command = format("mutool show -b -o '{0:s}' '{1:s}'", target.string(), file.string());
    for (const int object : objects) appendFormat(command, " {0:d}", object);
    outputOf(command);
    return readFile(target);
}

}  // namespace folioport::pdfreader
