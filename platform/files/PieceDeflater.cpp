#include "platform/files/PieceDeflater.h"

#include <new>

#include <zlib.h>

namespace folioport {

PieceDeflater::PieceDeflater(Frame frame, int level) : stream_(new z_stream()) {
    const int windowBits = frame == zlibFrame ? MAX_WBITS : -MAX_WBITS;
    if (deflateInit2(stream_.get(), level, Z_DEFLATED, windowBits, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
}

PieceDeflater::~PieceDeflater() { deflateEnd(stream_.get()); }

std::string_view PieceDeflater::pack(std::string_view piece, bool isLast) {
    constexpr std::size_t step = 256 * 1024;
    stream_->next_in = reinterpret_cast<Bytef*>(const_cast<char*>(piece.data()));
    stream_->avail_in = piece.size();
    std::size_t size = 0;
    do {
        if (packed_.size() < size + step) packed_.resize(size + step);
        stream_->next_out = reinterpret_cast<Bytef*>(&packed_[size]);
        stream_->avail_out = step;
        deflate(stream_.get(), isLast ? Z_FINISH : Z_NO_FLUSH);
        size += step - stream_->avail_out;
    } while (stream_->avail_out == 0);
    return {packed_.data(), size};
}

}  // namespace folioport
