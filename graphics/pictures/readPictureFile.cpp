/*
 * Reads a picture's file, and unpacks it if its first two bytes are those of gzip. Unpacking that
 * fails gives an empty string, not an exception, so callers have to look for that.
 */
#include "graphics/pictures/readPictureFile.h"

#include <memory>

#include <libdeflate.h>

#include "platform/files/files.h"
#include "platform/files/littleEndian.h"

namespace folioport::graphics {
namespace {

std::string unpackGzip(std::string_view bytes) {
    constexpr std::size_t mostBytes = 100'000'000, smallestFile = 18, highestRatio = 1032, sizeLength = 4;
    if (bytes.size() < smallestFile) return {};
    // A gzip file ends with the unpacked size.
    const std::size_t size = numberAt(bytes, bytes.size() - sizeLength);
    // Checked before memory is taken: 1000 bytes that announce 2,000,000 are refused, as 2,000,000
    // / 1032 = 1937 is more than 1000.
    if (size > mostBytes || size / highestRatio > bytes.size()) return {};

    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
        libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
    std::string unpacked(size, '\0');
    // With nullptr for the actual size, fewer bytes than announced count as a failure too.
    const auto result = decompressor ? libdeflate_gzip_decompress(decompressor.get(), bytes.data(), bytes.size(),
                                                                  unpacked.data(), size, nullptr)
                                     : LIBDEFLATE_BAD_DATA;
    return result == LIBDEFLATE_SUCCESS ? unpacked : std::string();
}

}  // namespace

bool isCompressedMetafile(std::string_view start) { return start.starts_with("\x1F\x8B"); }

std::string readPictureFile(const std::filesystem::path& file) {
    std::string bytes = readFile(file);
    return isCompressedMetafile(bytes) ? unpackGzip(bytes) : bytes;
}

}  // namespace folioport::graphics
