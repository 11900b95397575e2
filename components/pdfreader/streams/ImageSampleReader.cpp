/*
 * Delivers the samples of an image as one byte each, by row or by pixel. A packed row is taken
 * from the source and then unpacked by a table, by a general bit loop, or not at all when samples
 * already are bytes. Depths below 8 keep their small values and aren't scaled up to 255.
 */
#include "components/pdfreader/streams/ImageSampleReader.h"

#include <array>
#include <cstring>

namespace folioport::pdfreader {
namespace {

constexpr int bitsPerByte = 8;

/// For samples that divide a byte. There is room for all samples of the last byte.
template <int bits>
void unpackByTable(Bytes packed, std::uint8_t* samples) {
    constexpr int count = bitsPerByte / bits;
    static constexpr auto table = [] {
        std::array<std::array<std::uint8_t, count>, 256> unpacked{};
        for (int byte = 0; byte < 256; ++byte) {
            // The highest bits come first: with 2 bits, 0xB4 becomes 2, 3, 1, 0.
            for (int i = 0; i < count; ++i) unpacked[byte][i] = byte >> (count - 1 - i) * bits & ((1 << bits) - 1);
        }
        return unpacked;
    }();
    for (const std::uint8_t byte : packed) {
        std::memcpy(samples, table[byte].data(), count);
        samples += count;
    }
}

void unpackAnyDepth(const std::uint8_t* packed, int bits, std::span<std::uint8_t> samples) {
    const int dropped = std::max(bits - bitsPerByte, 0);
    std::uint32_t buffer = 0;
    int held = 0;
    for (std::uint8_t& sample : samples) {
        for (; held < bits; held += bitsPerByte) buffer = buffer << bitsPerByte | *packed++;
        held -= bits;
        // Above 8 bits only the top 8 remain: at 12 bits, the bytes AB CD EF hold 0xABC and 0xDEF,
        // which become 0xAB and 0xDE. The mask removes bits of earlier samples that are still in
        // the buffer.
        sample = (buffer >> held & ((1u << bits) - 1)) >> dropped;
    }
}

}  // namespace

// Rows begin on a whole byte: 10 samples of 1 bit take 2 bytes. The table then writes 16 samples,
// hence the spare room in samples_.
ImageSampleReader::ImageSampleReader(Stream& source, std::size_t width, std::size_t components, int bits)
    : source_(source),
      components_(components),
      bits_(std::clamp(bits, 1, 16)),
      rowSize_(width * components),
      packedSize_((rowSize_ * bits_ + bitsPerByte - 1) / bitsPerByte),
      samples_(bits_ == bitsPerByte ? 0 : rowSize_ + bitsPerByte) {}

void ImageSampleReader::rewind() {
    source_.rewind();
    unreadPixels_ = {};
}

Bytes ImageSampleReader::readRow() {
    const Bytes packed = readPackedRow();
    switch (bits_) {
        case bitsPerByte: return packed;
        case 1: unpackByTable<1>(packed, samples_.data()); break;
        case 2: unpackByTable<2>(packed, samples_.data()); break;
        case 4: unpackByTable<4>(packed, samples_.data()); break;
        default: unpackAnyDepth(packed.data(), bits_, {samples_.data(), rowSize_});
    }
    return {samples_.data(), rowSize_};
}

Bytes ImageSampleReader::readPixel() {
    // The rest of the row is only a view, so a readRow() between two pixels may overwrite it.
    if (unreadPixels_.empty()) unreadPixels_ = readRow();
    const Bytes pixel = unreadPixels_.first(std::min(components_, unreadPixels_.size()));
    unreadPixels_ = unreadPixels_.subspan(pixel.size());
    return pixel;
}

Bytes ImageSampleReader::readPackedRow() {
    // A row that lies whole in the window is passed on without a copy; otherwise it is gathered in
    // packed_.
    if (const Bytes window = source_.window(); window.size() >= packedSize_) {
        source_.consume(packedSize_);
        return window.first(packedSize_);
    }
    packed_.resize(packedSize_);
    // Where the source ends early, the rest of the row is filled with one bits, so a row always
    // has its full size.
    std::fill(packed_.begin() + source_.read(packed_), packed_.end(), 0xFF);
    return packed_;
}

}  // namespace folioport::pdfreader
