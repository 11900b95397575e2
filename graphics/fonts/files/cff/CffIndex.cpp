/*
 * Reads the header of a CFF index and hands out its items as views into the font. The header check
 * covers only the last offset; indexItem checks the two offsets of an item when it is asked for,
 * so one bad item doesn't spoil the others.
 */
#include "graphics/fonts/files/cff/CffIndex.h"

#include "graphics/fonts/files/CFontFileBase.h"
#include "platform/files/bigEndian.h"

namespace folioport::graphics {

// Offsets count from 1.
std::optional<CffIndex> CffIndex::readIndexHeader(std::string_view font, std::int64_t position) {
    const CFontFileBase file(font);
    bool ok = true;
    CffIndex index;
    index.count_ = file.readUInt16(position, ok);
    index.end_ = position + 2;
    // An empty index is nothing but its count, so it ends after 2 bytes.
    if (index.count_ == 0) return ok ? std::optional(index) : std::nullopt;

    index.offsetSize_ = file.readUInt8(position + 2, ok);
    if (index.offsetSize_ < 1 || index.offsetSize_ > 4) return std::nullopt;
    const std::int64_t offsets = position + 3, data = offsets + (index.count_ + 1) * index.offsetSize_;
    // The last offset points just past the data. Items of 2 and 1 bytes have the offsets 1, 3, 4,
    // which makes 4 - 1 = 3 bytes.
    const std::int64_t size = std::int64_t{file.readUIntN(data - index.offsetSize_, index.offsetSize_, ok)} - 1;
    if (!ok || !file.isRangeInFile(data, size)) return std::nullopt;
    index.offsets_ = font.substr(offsets, data - offsets);
    index.data_ = font.substr(data, size);
    index.end_ = data + size;
    return index;
}

std::optional<std::string_view> CffIndex::indexItem(int number) const {
    if (number < 0 || number >= count_) return std::nullopt;
    const std::uint32_t start = bigEndianAt(offsets_, number * offsetSize_, offsetSize_);
    const std::uint32_t end = bigEndianAt(offsets_, (number + 1) * offsetSize_, offsetSize_);
    if (start < 1 || start > end || end - 1 > data_.size()) return std::nullopt;
    return data_.substr(start - 1, end - start);
}

}  // namespace folioport::graphics
