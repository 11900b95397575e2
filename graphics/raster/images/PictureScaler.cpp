/*
 * Makes each row of a scaled picture in two passes. row() asks down_ which source rows it needs,
 * sumRows() adds these into sums_ by weight, and sumColumns() adds neighbouring columns of sums_
 * into colors_, which row() hands out. Both passes keep whole numbers and scale back only at the
 * end. A mask can enter twice: in sourceRow() as a fourth channel that weighs the colours, and
 * through a second scaler as the final alpha. sourceRow() may answer with a buffer that its next
 * call overwrites, so each row is summed before the next is read.
 */
#include "graphics/raster/images/PictureScaler.h"

#include <cstring>

#include "graphics/raster/pixels/bytes.h"

namespace folioport::graphics {
namespace {

constexpr std::size_t withAlpha = 4;  // channels

std::size_t channelsOf(const Picture& picture) {
    return picture.format == Picture::rgba ? withAlpha : picture.format == Picture::rgb ? 3 : 1;
}

bool hasOneBit(const Picture& picture) {
    return picture.format == Picture::stencil || picture.format == Picture::bilevel;
}

const std::uint8_t* bytesOfPictureRow(const Picture& picture, std::size_t y) {
    return reinterpret_cast<const std::uint8_t*>(picture.bytes.data()) + y * picture.rowSize();
}

bool haveOneSize(const Picture& one, const Picture& other) {
    return one.width == other.width && one.height == other.height;
}

template <std::size_t channels>
Rgba colorOfSamples(const std::uint8_t* samples) {
    if constexpr (channels == 1) return {samples[0], samples[0], samples[0]};
    if constexpr (channels == 3) return {samples[0], samples[1], samples[2]};
    if constexpr (channels == withAlpha) return {samples[0], samples[1], samples[2], samples[3]};
}

/// Calls `work` with the number of channels as a constant.
template <class Work>
void withChannels(std::size_t channels, Work&& work) {
    if (channels == 1) return work(std::integral_constant<std::size_t, 1>());
    if (channels == 3) return work(std::integral_constant<std::size_t, 3>());
    work(std::integral_constant<std::size_t, withAlpha>());
}

}  // namespace

// Each initializer builds on members before it: across_ gives sourceWidth_, weighedByMask_ gives
// channels_, and these size the buffers. So the members must keep their order in the class. A
// stencil is never weighed by the mask, and an rgba picture only by one of its own size.
PictureScaler::PictureScaler(const Picture& picture, const Picture* mask, const ScaledAxis::Placement& across,
                             const ScaledAxis::Placement& down, std::stop_token stop)
    : picture_(picture),
      mask_(mask),
      stop_(std::move(stop)),
      across_(picture.width, across),
      down_(picture.height, down),
      sourceWidth_(across_.sourceTo() - across_.sourceFrom()),
      weighedByMask_(mask && picture.format != Picture::stencil &&
                     (picture.format != Picture::rgba || haveOneSize(picture, *mask))),
      channels_(weighedByMask_ ? withAlpha : channelsOf(picture)),
      widened_(hasOneBit(picture) ? sourceWidth_ : 0),
      shares_(weighedByMask_ ? sourceWidth_ : 0),
      masked_(weighedByMask_ ? sourceWidth_ * withAlpha : 0),
      sums_(sourceWidth_ * channels_),
      colors_(across_.size()) {
    // A second scaler is left out only when the weights are the exact alpha as well. An rgb
    // picture of 100 x 100 with a mask of 50 x 50 has both the weights and the scaler. The same
    // placements make its row(index) cover the same pixels.
    if (mask && !(weighedByMask_ && haveOneSize(picture, *mask))) {
        maskScaler_ = std::make_unique<PictureScaler>(*mask, nullptr, across, down, stop_);
    }
}

// Adds up the pass over rows, the pass over columns and the finished pixels, then the mask's
// scaler in the same way. Of 300 wanted rows made from 100 source rows, 200 count.
double PictureScaler::cost() const {
    const bool hasAlpha = channels_ == withAlpha;
    const double ofRowSample = hasAlpha ? 0.6 : 0.17, ofColumnSample = hasAlpha ? 0.6 : 0.4, ofPixel = hasAlpha ? 6 : 1;
    const double sourceRows = down_.sourceTo() - down_.sourceFrom();
    const double rows = std::min<double>(down_.size(), 2 * sourceRows);  // more would only repeat each other
    // Source pixels on the border between two pixels count for both.
    const double rowSamples = (sourceRows + rows) * sourceWidth_ * channels_;
    const double columnSamples = rows * (sourceWidth_ + across_.size()) * channels_;
    return ofRowSample * rowSamples + ofColumnSample * columnSamples + ofPixel * rows * across_.size() +
           (maskScaler_ ? maskScaler_->cost() : 0);
}

std::span<const Rgba> PictureScaler::row(std::size_t index) {
    const ScaledAxis::Sources rows = down_.sourcesOf(index);
    const bool single = rows.weights.size() == 1;
    // When enlarging repeats a source row, colors_ still holds the result.
    if (single && rows.first == repeatedRow_) return colors_;
    scaleRow(rows);
    if (picture_.format == Picture::stencil) {
        for (Rgba& color : colors_) color.alpha = color.red;
    }
    if (maskScaler_) applyMask(maskScaler_->row(index));
    // With a second scaler nothing is reused, as the mask may change between rows that come from
    // one source row.
    repeatedRow_ = single && !maskScaler_ ? rows.first : -1;
    return colors_;
}

void PictureScaler::scaleRow(const ScaledAxis::Sources& rows) {
    withChannels(channels_, [&](auto channels) {
        if (rows.weights.size() > 1 || !across_.isCopy()) {
            sumRows(rows);
            return sumColumns<channels>();
        }
        const std::uint8_t* const samples = sourceRow(rows.first);
        const std::span<Rgba> colors = colors_;
        for (std::size_t i = 0; i < colors.size(); ++i) colors[i] = colorOfSamples<channels>(samples + i * channels);
    });
}

/// Those columns of a row that are read, a byte for each sample.
const std::uint8_t* PictureScaler::sourceRow(std::int32_t y) {
    const std::uint8_t* samples = bytesOfPictureRow(picture_, y);
    if (hasOneBit(picture_)) {
        widenBits(samples, across_.sourceFrom(), sourceWidth_, widened_.data());
        samples = widened_.data();
    } else {
        // In both branches index 0 is now the column sourceFrom(), which is why sumColumns()
        // subtracts it.
        samples += across_.sourceFrom() * channelsOf(picture_);
    }
    return weighedByMask_ ? withMaskAsAlpha(samples, y) : samples;
}

const std::uint8_t* PictureScaler::withMaskAsAlpha(const std::uint8_t* samples, std::int32_t y) {
    const std::uint8_t* const shares = maskRow(y);
    withChannels(channelsOf(picture_), [&, count = sourceWidth_](auto channels) {
        std::uint8_t* const __restrict masked = masked_.data();
        for (std::size_t i = 0; i < count; ++i) {
            Rgba color = colorOfSamples<channels>(samples + i * channels);
            color.alpha = channels == withAlpha ? byteScale(color.alpha * shares[i]) : shares[i];
            // sumRows() reads these bytes as channels, so Rgba must hold red, green, blue and
            // alpha in this order, without gaps.
            std::memcpy(masked + i * withAlpha, &color, withAlpha);
        }
    });
    return masked_.data();
}

/// What the mask says of the columns that are read. One of another size gives only the weights here, and the alpha
/// later: its nearest pixel will do, but no colour may get lost.
const std::uint8_t* PictureScaler::maskRow(std::int32_t y) {
    const Picture& mask = *mask_;
    // The middle of the source row is mapped, and the fraction dropped: row 99 of 100 falls on
    // 99.5 * 50 / 100 = 49.75 in a mask of 50 rows, so on row 49.
    const std::uint8_t* const row = bytesOfPictureRow(mask, (y + 0.5) * mask.height / picture_.height);
    const std::size_t from = across_.sourceFrom();
    const bool oneBit = hasOneBit(mask);
    if (maskScaler_) {
        const double step = static_cast<double>(mask.width) / picture_.width;
        for (std::size_t i = 0; i < sourceWidth_; ++i) {
            const auto x = static_cast<std::size_t>((from + i + 0.5) * step);
            // The least weight is 1, so a colour survives where the nearest mask pixel is 0 but
            // the scaled mask is not.
            shares_[i] = std::max<std::uint8_t>(oneBit ? isBitSet(row, x) * fullByte : row[x], 1);
        }
    } else if (oneBit) {
        widenBits(row, from, sourceWidth_, shares_.data());
    } else {
        return row + from;
    }
    return shares_.data();
}

/// With alpha, a colour counts as its product with that.
void PictureScaler::sumRows(const ScaledAxis::Sources& rows) {
    std::ranges::fill(sums_, 0);
    std::uint32_t* const __restrict sums = sums_.data();
    const std::size_t count = sums_.size();
    std::int32_t y = rows.first;
    for (const std::uint16_t weight : rows.weights) {
        if (stop_.stop_requested()) return;
        const std::uint8_t* const samples = sourceRow(y++);
        if (channels_ != withAlpha) {
            for (std::size_t i = 0; i < count; ++i) sums[i] += samples[i] * weight;
            continue;
        }
        for (std::size_t i = 0; i < count; i += withAlpha) {
            // The largest sum is 255 * 255 * 32768 = 2,130,739,200, which still fits in 32 bits.
            const std::uint32_t alpha = samples[i + 3] * weight;
            for (std::size_t channel = 0; channel < 3; ++channel) sums[i + channel] += samples[i + channel] * alpha;
            sums[i + 3] += alpha;
        }
    }
}

template <std::size_t channels>
void PictureScaler::sumColumns() {
    // Each pass multiplies by weights that sum to 2^15, hence twice the bits. Samples of 100 and
    // 200 at half weight leave 4,915,200 in sums_; a single column of weight 32768 and the shift
    // make that 150.
    constexpr int shift = 2 * ScaledAxis::weightBits;
    for (std::size_t i = 0; i < colors_.size(); ++i) {
        const ScaledAxis::Sources columns = across_.sourcesOf(i);
        const std::uint32_t* column = &sums_[(columns.first - across_.sourceFrom()) * channels];
        std::array<std::uint64_t, channels> sums{};
        for (const std::uint64_t weight : columns.weights) {
            for (std::uint64_t& sum : sums) sum += *column++ * weight;
        }
        std::array<std::uint8_t, channels> samples;
        for (std::size_t channel = 0; channel < channels; ++channel) {
            samples[channel] = (sums[channel] + (1 << (shift - 1))) >> shift;
        }
        if constexpr (channels == withAlpha) {
            // Colour sums still contain the alpha as a factor, so the shifted values above hold
            // for alpha alone. Red 200 at alpha 255, averaged evenly with a fully transparent
            // pixel, stays 200 while the alpha becomes 128. The lower limit of 1 avoids a division
            // by zero where all is transparent.
            const float byAlpha = 1 / static_cast<float>(std::max<std::int64_t>(sums[3], 1));
            for (std::size_t channel = 0; channel < 3; ++channel) {
                samples[channel] = static_cast<std::int64_t>(sums[channel]) * byAlpha + 0.5f;
            }
        }
        colors_[i] = colorOfSamples<channels>(samples.data());
    }
}

void PictureScaler::applyMask(std::span<const Rgba> mask) {
    for (std::size_t i = 0; i < colors_.size(); ++i) {
        // Alpha from rough mask weights is replaced by the scaled mask; alpha of the picture's own
        // is multiplied with it.
        colors_[i].alpha = weighedByMask_ ? mask[i].red : byteScale(colors_[i].alpha * mask[i].red);
    }
}

}  // namespace folioport::graphics
