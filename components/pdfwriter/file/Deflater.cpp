/*
 * Packs bytes in the zlib format with libdeflate, whose compressor is made at the first call and
 * kept, together with an output buffer that grows but never shrinks.
 */
#include "components/pdfwriter/file/Deflater.h"

#include <libdeflate.h>

#include "components/pdfwriter/file/CPdfError.h"

namespace folioport::pdfwriter {

namespace {

constexpr int deflateLevel = 5;

}  // namespace

std::string_view Deflater::Deflate(std::string_view bytes) {
    if (!compressor_) compressor_.reset(libdeflate_alloc_compressor(deflateLevel));
    require(compressor_ != nullptr, CPdfError::noMemory);
    // The bound covers the worst case, so a size of 0 below can't come from lack of room.
    // `capacity_` changes only once the new buffer is there.
    if (const std::size_t bound = libdeflate_zlib_compress_bound(compressor_.get(), bytes.size()); bound > capacity_) {
        output_ = std::make_unique_for_overwrite<char[]>(bound);
        capacity_ = bound;
    }
    const std::size_t size =
        libdeflate_zlib_compress(compressor_.get(), bytes.data(), bytes.size(), output_.get(), capacity_);
    require(size > 0, CPdfError::compression);
    return {output_.get(), size};
}

void Deflater::FreeCompressor::operator()(libdeflate_compressor* compressor) const {
    libdeflate_free_compressor(compressor);
}

}  // namespace folioport::pdfwriter
