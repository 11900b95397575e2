/*
 * Unpacks zlib data with libdeflate into a buffer kept from call to call, which is replaced only
 * when a larger size is asked for.
 */
#include "components/pdfwriter/file/Inflater.h"

#include <libdeflate.h>

#include "components/pdfwriter/file/CPdfError.h"
#include "platform/memory/largeBuffers.h"

namespace folioport::pdfwriter {

std::string_view Inflater::inflate(std::string_view data, std::size_t size) {
    if (!decompressor_) decompressor_.reset(libdeflate_alloc_decompressor());
    require(decompressor_ != nullptr, CPdfError::noMemory);
    if (size > capacity_) {
        // The old buffer goes first, so that the two never take memory together. If the allocation
        // throws, the capacity of 0 makes the next call allocate again.
        capacity_ = 0;
        output_.reset();
        output_ = std::make_unique_for_overwrite<char[]>(size);
        preferLargePages(output_.get(), size);
        capacity_ = size;
    }
    // With null for the actual size, libdeflate reports success only if the output fills exactly
    // `size` bytes.
    const auto result =
        libdeflate_zlib_decompress(decompressor_.get(), data.data(), data.size(), output_.get(), size, nullptr);
    if (result != LIBDEFLATE_SUCCESS) return {};
    return {output_.get(), size};
}

void Inflater::FreeDecompressor::operator()(libdeflate_decompressor* decompressor) const {
    libdeflate_free_decompressor(decompressor);
}

}  // namespace folioport::pdfwriter
