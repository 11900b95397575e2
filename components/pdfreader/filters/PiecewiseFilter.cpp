#include "components/pdfreader/filters/PiecewiseFilter.h"

namespace folioport::pdfreader {

Bytes PiecewiseFilter::nextBlock() {
    constexpr std::size_t blockSize = 8192;
    block_.clear();
    while (hasMore_ && block_.size() < blockSize) hasMore_ = appendPiece(block_);
    if (!hasMore_) source().peekByte();  // lets a filter below reach its end mark too
    return bytesOf(block_);
}

void PiecewiseFilter::restart() {
    hasMore_ = true;
    FilterStream::restart();
}

}  // namespace folioport::pdfreader
