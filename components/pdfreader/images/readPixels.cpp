/*
 * Reads a whole image row by row into packed bits or converted pixels, with a mask where there is
 * a colour key. An image too large for the limit is thinned out by keeping every n-th row and
 * pixel, with one step for both directions. If the data end early, a single row is made from what
 * lies behind them and copied down to the full height. Picture and mask share the step and the
 * loop over rows, so they stay aligned.
 */
#include "components/pdfreader/images/readPixels.h"

#include <cmath>

#include "components/pdfreader/streams/ImageSampleReader.h"
#include "graphics/pictures/pixels/packPixels.h"
#include "graphics/raster/pixels/bytes.h"
#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

/// In nanoseconds. Bits cost more, as each byte has eight pixels.
double costOfByte(std::int32_t bits) { return bits == 1 ? 10 : 5; }

/// Still without its bytes.
Picture pictureOfEveryNth(std::int32_t step, const ImageLayout& layout, Picture::Format format) {
    // Rounds up, as pixel 0 is kept: 10 pixels with a step of 3 leave 0, 3, 6 and 9, thus 4.
    return {format, (layout.width - 1) / step + 1, (layout.height - 1) / step + 1};
}

std::size_t byteCountOf(const Picture& picture) { return picture.rowSize() * picture.height; }

std::int32_t thinningStep(const ImageLayout& layout, Picture::Format format) {
    const auto bytesAt = [&](std::int32_t step) { return byteCountOf(pictureOfEveryNth(step, layout, format)); };
    constexpr std::int32_t manyRows = 1 << 22;  // a few bytes can claim billions, each of which costs
    // The step works in both directions, so the size falls with its square: nine times too many
    // bytes start at 3. The loop then raises it until the picture fits. A height of 2,000,000,000
    // starts at 476 or more, which leaves about 4.2 million rows.
    auto step =
        std::max({static_cast<std::int32_t>(std::sqrt(bytesAt(1) / mostPictureBytes)), layout.height / manyRows, 1});
    while (bytesAt(step) > mostPictureBytes) ++step;
    return step;
}

/// Calls `addRow` for every `step`-th row of the stream, and at most once behind its end, where all rows are alike.
template <class AddRow>
void forEachKeptRow(Stream& stream, const ImageLayout& layout, std::int32_t step, const std::stop_token& stop,
                    const graphics::Workload& work, AddRow addRow) {
    bool ended = false;
    for (std::int32_t y = 0; y < layout.height && !ended; ++y) {
        if (stop.stop_requested()) throw Cancelled();
        // Skipped rows count too, since they must be decoded to be passed over.
        work.count(costOfByte(layout.bits) * layout.rowSize());
        if (y % step == 0) {
            // This is asked before addRow() consumes data. Row 0 is always kept, even of an empty
            // stream, so repeatLastRow() has a row to copy.
            ended = stream.window().empty();
            addRow();
        } else {
            stream.skip(layout.rowSize());
        }
    }
}

void repeatLastRow(Picture& picture, const std::stop_token& stop, const graphics::Workload& work) {
    constexpr std::size_t bytesAtOnce = 1 << 20;
    const std::size_t size = byteCountOf(picture);
    if (picture.bytes.size() == size) return;
    work.count(costOfByte(picture.format == Picture::bilevel ? 1 : 8) * (size - picture.bytes.size()));
    // The block to append doubles until it reaches 1 MiB, so that short rows don't need millions
    // of calls. With rows of 100 bytes and 1,000 missing, it appends 100, 200, 400 and the last
    // 300.
    std::string rows = picture.bytes.substr(picture.bytes.size() - picture.rowSize());
    while (picture.bytes.size() < size) {
        if (stop.stop_requested()) throw Cancelled();
        picture.bytes.append(rows, 0, size - picture.bytes.size());
        if (rows.size() < bytesAtOnce) rows += rows;
    }
}

// Keeps whole pixels with all their components, in the number that pictureOfEveryNth() counts. The
// answer is either the samples themselves or `kept`, which the next row overwrites.
Bytes everyNthPixel(Bytes samples, std::size_t components, std::size_t step, std::vector<std::uint8_t>& kept) {
    if (step == 1) return samples;
    kept.clear();
    for (std::size_t i = 0; i < samples.size(); i += step * components) {
        kept.insert(kept.end(), &samples[i], &samples[i] + components);
    }
    return kept;
}

}  // namespace

Picture readBits(Stream& stream, const ImageLayout& layout, bool inverted, const std::stop_token& stop,
                 const graphics::Workload& work) {
    const std::int32_t step = thinningStep(layout, Picture::bilevel);
    Picture picture = pictureOfEveryNth(step, layout, Picture::bilevel);
    reserveLarge(picture.bytes, byteCountOf(picture));
    std::vector<std::uint8_t> buffer(layout.rowSize());
    forEachKeptRow(stream, layout, step, stop, work, [&] {
        const std::span row(buffer);
        // What the stream no longer fills counts as ones. This precedes the inversion, which turns
        // them into zeros, so in an inverted stencil missing data don't paint.
        std::ranges::fill(row.subspan(stream.read(row)), 0xFF);
        // Thinning can work in place, as bit x is written after bit x * step has been read and
        // never lies beyond it.
        for (std::int32_t x = 0; step > 1 && x < picture.width; ++x) {
            graphics::setBit(row.data(), x, graphics::isBitSet(row.data(), x * step));
        }
        if (inverted) std::ranges::transform(row, row.begin(), std::bit_not());
        picture.bytes += textOf(row.first(picture.rowSize()));
    });
    repeatLastRow(picture, stop, work);
    return picture;
}

Picture readPixels(Stream& stream, const ImageLayout& layout, RowConverter& converter,
                   const std::optional<ColorKey>& key, const std::stop_token& stop, const graphics::Workload& work) {
    const std::size_t components = layout.space->componentCount();
    const std::int32_t step = thinningStep(layout, converter.format());
    Picture picture = pictureOfEveryNth(step, layout, converter.format());
    Picture mask = pictureOfEveryNth(step, layout, Picture::bilevel);
    reserveLarge(picture.bytes, byteCountOf(picture));
    ImageSampleReader reader(stream, layout.width, components, layout.bits);
    std::vector<std::uint8_t> kept;
    forEachKeptRow(stream, layout, step, stop, work, [&] {
        // Pixels are dropped before the conversion, so none is converted in vain.
        const Bytes samples = everyNthPixel(reader.readRow(), components, step, kept);
        picture.bytes += textOf(converter.convert(samples));
        // The key is compared with the raw samples, not with the converted colours.
        if (key) key->appendMaskRow(samples, mask.bytes);
    });
    repeatLastRow(picture, stop, work);
    // This needs the complete picture. It may replace the whole object, so the mask is attached
    // afterwards.
    if (auto narrower = graphics::narrowed(picture)) picture = std::move(*narrower);
    if (key) {
        repeatLastRow(mask, stop, work);
        picture.mask = std::make_shared<const Picture>(std::move(mask));
    }
    return picture;
}

}  // namespace folioport::pdfreader
