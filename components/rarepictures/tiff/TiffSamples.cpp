#include "components/rarepictures/tiff/TiffSamples.h"

#include <algorithm>
#include <bit>

#include "graphics/pictures/Numbers.h"
#include "platform/files/littleEndian.h"

namespace folioport::rarepictures {

using namespace graphics;

namespace {

int colorCountOf(std::uint16_t colors) {
    switch (colors) {
        case PHOTOMETRIC_MINISWHITE:
        case PHOTOMETRIC_MINISBLACK: return 1;
        case PHOTOMETRIC_RGB: return 3;
        case PHOTOMETRIC_SEPARATED: return 4;
        default: return 0;
    }
}

}  // namespace

std::optional<TiffSamples> TiffSamples::of(const TiffFile& tiff) {
    TiffSamples samples;
    if (!TIFFGetField(tiff, TIFFTAG_PHOTOMETRIC, &samples.colors_)) return std::nullopt;
    samples.colorCount_ = colorCountOf(samples.colors_);
    samples.sampleCount_ = tiff.field<std::uint16_t>(TIFFTAG_SAMPLESPERPIXEL);
    samples.bits_ = tiff.field<std::uint16_t>(TIFFTAG_BITSPERSAMPLE);
    const auto format = tiff.field<std::uint16_t>(TIFFTAG_SAMPLEFORMAT);
    samples.isFloat_ = format == SAMPLEFORMAT_IEEEFP && samples.bits_ == 32;

    const int others = samples.sampleCount_ - samples.colorCount_;
    const bool isSideBySide =
        samples.sampleCount_ == 1 || tiff.field<std::uint16_t>(TIFFTAG_PLANARCONFIG) == PLANARCONFIG_CONTIG;
    const bool isWhole =
        format == SAMPLEFORMAT_UINT && samples.bits_ >= 1 && (samples.bits_ <= 16 || samples.bits_ == 32);
    if (samples.colorCount_ == 0 || others < 0 || others > 1 || !isSideBySide || !(isWhole || samples.isFloat_)) {
        return std::nullopt;
    }
    std::uint16_t count = 0, *kinds = nullptr;
    if (others > 0 && TIFFGetField(tiff, TIFFTAG_EXTRASAMPLES, &count, &kinds) && count > 0) samples.alpha_ = kinds[0];
    return samples;
}

std::optional<Picture::Format> TiffSamples::plainFormat() const {
    if (sampleCount_ == 1 && bits_ == 1) return Picture::bilevel;
    if (sampleCount_ == 1 && bits_ == 8) return Picture::gray;
    if (sampleCount_ == 3 && bits_ == 8) return Picture::rgb;
    return std::nullopt;
}

void TiffSamples::convert(std::string_view row, std::vector<std::uint8_t>& pixels) const {
    const std::uint8_t flip = isNegative() ? 255 : 0;
    for (std::size_t x = 0; x < pixels.size() / 4; ++x) {
        const std::size_t first = x * sampleCount_;
        std::uint8_t* pixel = &pixels[4 * x];
        const int light = colorCount_ == 4 ? 255 - sampleAt(row, first + 3) : 255;  // that the black ink leaves
        for (int channel = 0; channel < 3; ++channel) {
            pixel[channel] = channel < colorCount_ ? (sampleAt(row, first + channel) ^ flip) * light / 255 : pixel[0];
        }
        pixel[3] = alpha_ == EXTRASAMPLE_UNSPECIFIED ? 255 : sampleAt(row, first + colorCount_);
        if (alpha_ == EXTRASAMPLE_ASSOCALPHA) divideByAlpha(pixel);
    }
}

std::uint8_t TiffSamples::sampleAt(std::string_view row, std::size_t index) const {
    if (isFloat_) {
        const auto value = std::bit_cast<float>(numberAt(row, 4 * index));
        return static_cast<std::uint8_t>(value > 0 ? std::min(value, 1.0f) * 255 + 0.5f : 0);
    }
    // The library has put whole bytes into the machine's order, where the highest comes last.
    if (bits_ % 8 == 0) return static_cast<std::uint8_t>(row[(index + 1) * (bits_ / 8) - 1]);
    const std::size_t end = (index + 1) * bits_, firstByte = (end - bits_) / 8, endByte = (end + 7) / 8;
    const std::uint32_t bytes = Numbers(row, false).read(firstByte, static_cast<int>(endByte - firstByte));
    const std::uint32_t most = (1u << bits_) - 1;
    return static_cast<std::uint8_t>((bytes >> (8 * endByte - end) & most) * 255 / most);
}

void divideByAlpha(std::uint8_t* pixel) {
    const int alpha = pixel[3];
    if (alpha == 0 || alpha == 255) return;
    for (int channel = 0; channel < 3; ++channel)
        pixel[channel] = std::min((pixel[channel] * 255 + alpha / 2) / alpha, 255);
}

}  // namespace folioport::rarepictures
