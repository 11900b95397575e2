#include "platform/files/PieceInflater.h"

#include <algorithm>
#include <new>

#include <zlib.h>

namespace folioport {

PieceInflater::PieceInflater(PieceDeflater::Frame frame) : stream_(new z_stream()), bytes_(64 * 1024, '\0') {
    const int windowBits = frame == PieceDeflater::zlibFrame ? MAX_WBITS : -MAX_WBITS;
    if (inflateInit2(stream_.get(), windowBits) != Z_OK) throw std::bad_alloc();
}

PieceInflater::~PieceInflater() { inflateEnd(stream_.get()); }

std::string_view PieceInflater::unpack(std::string_view& packed) {
    constexpr std::size_t mostAtOnce = 1 << 30;  // zlib counts with 32 bits
    const uInt available = std::min(packed.size(), mostAtOnce);
    stream_->next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream_->avail_in = available;
    stream_->next_out = reinterpret_cast<Bytef*>(bytes_.data());
    stream_->avail_out = bytes_.size();
    const int status = inflate(stream_.get(), Z_NO_FLUSH);
    packed.remove_prefix(available - stream_->avail_in);
    // Without any progress there was no input left.
    state_ = status == Z_OK ? unfinished : status == Z_STREAM_END ? finished : status == Z_BUF_ERROR ? cutOff : damaged;
    return {bytes_.data(), bytes_.size() - stream_->avail_out};
}

}  // namespace folioport
