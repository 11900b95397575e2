/*
 * Keeps the reading position within a piece's bounds and fetches its blocks one after another.
 */
#include "components/pdfreader/streams/BaseStream.h"

#include <algorithm>

namespace folioport::pdfreader {

void BaseStream::seek(std::int64_t position) {
    // tell() subtracts the unread bytes, which belong to the old position.
    dropWindow();
    position_ = std::clamp(position, start_, end_);
}

void BaseStream::shiftStart(std::int64_t delta) {
    // Keeps the start between 0 and the end: from 100, a shift of -200 gives 0.
    start_ += std::clamp(delta, -start_, end_ - start_);
    rewind();
}

std::unique_ptr<BaseStream> BaseStream::subStream(std::int64_t start, std::optional<std::int64_t> length) const {
    start = std::clamp(start, start_, end_);
    return piece(start, length ? start + std::clamp<std::int64_t>(*length, 0, end_ - start) : end_);
}

Bytes BaseStream::nextBlock() {
    const Bytes block = position_ < end_ ? blockAt(position_, end_) : Bytes();
    position_ += static_cast<std::int64_t>(block.size());
    return block;
}

}  // namespace folioport::pdfreader
