#pragma once

#include <memory>

#include <openjpeg.h>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader::jpx {

/// OpenJPEG at work on a code stream in memory. It stays strict: told to take data that are cut off, version 2.5.0
/// reads beyond its buffers.
class CodeStream {
public:
    explicit CodeStream(Bytes bytes);
    CodeStream(const CodeStream&) = delete;

    /// The components between two rows of the grid, until the next call; null on damage. Only a picture of one tile
    /// may be asked more than once.
    const opj_image_t* decodeRows(std::int32_t top, std::int32_t bottom);

private:
    static constexpr std::size_t inputBufferSize = 16 << 10;

    template <class Object>
    using Owned = std::unique_ptr<Object, void (*)(Object*)>;

    void connectInput();
    static OPJ_SIZE_T read(void* target, OPJ_SIZE_T count, void* self);
    static OPJ_OFF_T skip(OPJ_OFF_T count, void* self);
    static OPJ_BOOL seek(OPJ_OFF_T position, void* self);

    Bytes bytes_;
    std::size_t position_ = 0;
    Owned<opj_stream_t> input_;
    Owned<opj_codec_t> codec_;
    Owned<opj_image_t> image_{nullptr, opj_image_destroy};
};

}  // namespace folioport::pdfreader::jpx
