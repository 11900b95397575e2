/*
 * Feeds bytes held in memory to OpenJPEG and hands back the decoded components of a band of rows.
 * The constructor sets up the decoder, connects the callbacks and reads the header; decodeRows()
 * works on the image that this leaves behind. The library gets at the bytes through read(), skip()
 * and seek(), which share position_ and receive the object as their last argument.
 */
#include "components/pdfreader/filters/pictures/jpx/CodeStream.h"

namespace folioport::pdfreader::jpx {

CodeStream::CodeStream(Bytes bytes)
    : bytes_(bytes),
      input_(opj_stream_create(inputBufferSize, OPJ_STREAM_READ), opj_stream_destroy),
      codec_(opj_create_decompress(OPJ_CODEC_J2K), opj_destroy_codec) {
    opj_dparameters_t parameters;
    opj_set_default_decoder_parameters(&parameters);
    if (!input_ || !codec_ || !opj_setup_decoder(codec_.get(), &parameters)) return;
    connectInput();
    opj_image_t* image = nullptr;
    const bool isSound = opj_read_header(input_.get(), codec_.get(), &image);
    // Owned before the result is looked at, so that an image from a failed header read is freed
    // too. A null image_ makes decodeRows() answer null.
    image_.reset(image);
    if (!isSound) image_.reset();
}

const opj_image_t* CodeStream::decodeRows(std::int32_t top, std::int32_t bottom) {
    if (!image_ || !opj_set_decode_area(codec_.get(), image_.get(), image_->x0, top, image_->x1, bottom))
        return nullptr;
    return opj_decode(codec_.get(), input_.get(), image_.get()) ? image_.get() : nullptr;
}

void CodeStream::connectInput() {
    // The library keeps this address, so the object must not move while input_ lives. The null is
    // for a function that would free the object.
    opj_stream_set_user_data(input_.get(), this, nullptr);
    opj_stream_set_user_data_length(input_.get(), bytes_.size());
    opj_stream_set_read_function(input_.get(), read);
    opj_stream_set_skip_function(input_.get(), skip);
    opj_stream_set_seek_function(input_.get(), seek);
}

OPJ_SIZE_T CodeStream::read(void* target, OPJ_SIZE_T count, void* self) {
    CodeStream& stream = *static_cast<CodeStream*>(self);
    count = std::min(count, stream.bytes_.size() - stream.position_);
    // Turns into the largest OPJ_SIZE_T, OpenJPEG's sign for the end of the data.
    if (count == 0) return -1;
    std::copy_n(&stream.bytes_[stream.position_], count, static_cast<std::uint8_t*>(target));
    stream.position_ += count;
    return count;
}

OPJ_OFF_T CodeStream::skip(OPJ_OFF_T count, void* self) {
    return seek(static_cast<CodeStream*>(self)->position_ + count, self) ? count : -1;
}

OPJ_BOOL CodeStream::seek(OPJ_OFF_T position, void* self) {
    CodeStream& stream = *static_cast<CodeStream*>(self);
    if (position < 0 || position > std::ssize(stream.bytes_)) return OPJ_FALSE;
    stream.position_ = position;
    return OPJ_TRUE;
}

}  // namespace folioport::pdfreader::jpx
