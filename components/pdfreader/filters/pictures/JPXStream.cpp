/*
 * Decodes a whole JPEG 2000 picture on the first request and gives it out as one block, with
 * opacity kept in a separate buffer. `decode` reads the file into memory, takes the layout from
 * its headers and refuses pictures that would cost too much time or memory before it reserves any
 * pixels. The rest goes through the library in strips: each row is sampled to full size, mapped to
 * 8 bits, converted if need be and interleaved. A reset gives out the same pixels again, while
 * after `finish` they have to be decoded anew.
 */
#include "components/pdfreader/filters/pictures/JPXStream.h"

#include <cmath>
#include <utility>

#include "components/pdfreader/filters/pictures/PixelRow.h"
#include "components/pdfreader/filters/pictures/jpx/CodeStream.h"
#include "components/pdfreader/filters/pictures/jpx/Layout.h"
#include "components/pdfreader/filters/pictures/jpx/codeBlockMemory.h"
#include "components/pdfreader/filters/pictures/pictureLimit.h"
#include "components/pdfreader/streams/MemoryStream.h"
#include "platform/memory/largeBuffers.h"

namespace folioport::pdfreader {
namespace jpx {
namespace {

// The library can't be stopped, so it gets a picture in strips. Each costs extra.
std::int32_t stripHeightOf(const Layout& layout, std::size_t codedSize) {
    // For 6000 x 4000 pixels with 3 components and 4 MB of data, 18 + 10 = 28 strips of 143 rows
    // result. With tiles 128 high that is cut to 128, so that strips hold whole tiles. Tiles that
    // are higher than a strip don't change it.
    constexpr double samplesOfStrip = 4e6, codedBytesOfStrip = 4e5;  // about a tenth of a second each
    constexpr double leastHeight = 64;
    const double samples = 1.0 * layout.width * layout.height * layout.components;
    const double strips = std::ceil(samples / samplesOfStrip + codedSize / codedBytesOfStrip);
    const std::int32_t height = std::max(std::ceil(layout.height / strips), leastHeight);
    return std::min<std::int32_t>(height > layout.tileHeight ? height - height % layout.tileHeight : height,
                                  layout.height);
}

// In nanoseconds. A large picture may fill a page alone, so it costs less than it takes when it has data to show.
double costOf(const Layout& layout, std::size_t codedSize) {
    // A picture with few data for its size takes the higher rate: 3 million samples from 1,000
    // bytes cost 120 ms, but from 100,000 bytes 45 ms.
    constexpr double ofEmptySample = 40, ofSample = 15, mostSamplesOfByte = 2000;
    const double samples = 1.0 * layout.width * layout.height * layout.components;
    return samples * (samples > mostSamplesOfByte * codedSize ? ofEmptySample : ofSample);
}

bool fitsInMemory(std::string_view codeStream, const Layout& layout, std::int32_t stripHeight) {
    // What the library takes, roughly.
    constexpr double ofSample = 1, ofStripSample = 12, ofTile = 10'000, ofTileComponent = 1'100;
    // Bytes for one column of pixels: each component is held at full height, and the strip being
    // decoded takes more. With 3 components, 4000 rows and strips of 143 that makes 3 * (4000 +
    // 1716) = 17,148.
    const double ofColumn = layout.components * (ofSample * layout.height + ofStripSample * stripHeight);
    const double ofPixels = 1.0 * layout.width * layout.height * (layout.colors.size() + layout.opacity.has_value());
    const double ofTiles = layout.tiles * (ofTile + ofTileComponent * layout.components);
    return ofPixels + ofColumn * layout.width + ofTiles + codeBlockMemory(codeStream, layout) <= mostPictureMemory;
}

bool hasSamples(const opj_image_comp_t& component) { return component.data && component.w > 0 && component.h > 0; }

// The nearest of a component's samples to a place on the grid.
std::size_t nearestSample(std::int64_t place, std::uint32_t step, std::uint32_t first, std::uint32_t count) {
    // `first` counts in samples, not in places. With a step of 2 and a first sample of 50, place
    // 107 gives 53 - 50 = 3. Places beyond the edge take the last sample; `count` must not be 0,
    // or the upper bound would wrap round.
    return std::clamp<std::int64_t>((step > 1 ? place / step : place) - first, 0, count - 1);
}

// `y` is a row on the picture's grid, not within the strip. Components with fewer samples are
// stretched by repeating the nearest one.
void fillChannel(const opj_image_t& image, const Channel& channel, bool holdsIndexes, std::int32_t y,
                 std::span<std::uint8_t> row) {
    const opj_image_comp_t component = image.comps[channel.component];
    const OPJ_INT32* samples = component.data + nearestSample(y, component.dy, component.y0, component.h) * component.w;
    // Signed samples are moved up by half their range, so that -128 to 127 become 0 to 255 with 8
    // bits.
    const std::uint32_t offset = component.sgnd ? 1u << (component.prec - 1) : 0;
    const auto fill = [&, left = image.x0](auto byteOf) {
        for (std::size_t x = 0; x < row.size(); ++x) {
            row[x] = byteOf(samples[nearestSample(left + x, component.dx, component.x0, component.w)] + offset);
        }
    };
    if (holdsIndexes) {
        fill([](std::uint32_t index) { return std::min(index, 255u); });
    } else if (!channel.palette.empty()) {
        // An index beyond the palette takes its last colour.
        fill([&](std::size_t index) { return channel.palette[std::min(index, channel.palette.size() - 1)]; });
    } else {
        fill([&](std::uint32_t sample) { return eightBitsOf(sample, component.prec); });
    }
}

// This has to hold before `fillChannel` runs, which reads the samples of a component without
// checking that there are any.
bool isComplete(const opj_image_t* image, const Layout& layout) {
    return image && image->numcomps == layout.components &&
           std::all_of(image->comps, image->comps + image->numcomps, hasSamples);
}

void fillRow(const opj_image_t& image, const Layout& layout, bool holdsIndexes, std::int32_t y, PixelRow& row) {
    for (std::size_t index = 0; index < layout.colors.size(); ++index) {
        fillChannel(image, layout.colors[index], holdsIndexes, y, row.component(index));
    }
    // The conversion mixes the components, so it must wait until all of them are filled.
    if (layout.isYcc) row.convertYccToRgb();
}

}  // namespace
}  // namespace jpx

void JPXStream::finish() {
    dropWindow();
    pixels_ = opacity_ = std::vector<std::uint8_t>();
    isDelivered_ = true;
    FilterStream::finish();
}

std::optional<ImageParameters> JPXStream::imageParameters() {
    // The headers are read from the source itself, which is then rewound for `decode`. After
    // delivery that would disturb it, so what is known by then is returned.
    if (parameters_ || isDelivered_) return parameters_;
    if (const auto layout = jpx::readLayout(source(), holdsIndexes_)) parameters_ = layout->parameters();
    source().rewind();
    return parameters_;
}

Bytes JPXStream::nextBlock() {
    if (std::exchange(isDelivered_, true)) return {};
    // The pixels outlive a reset, so a second pass doesn't decode again. A refused or damaged
    // picture leaves them empty, which marks the stream as failed.
    if (pixels_.empty()) pixels_ = decode();
    if (pixels_.empty()) markFailed();
    return pixels_;
}

std::vector<std::uint8_t> JPXStream::decode() {
    constexpr std::string_view endMark = "\xFF\xD9";
    std::string file = source().readAll(mostPictureMemory / 4);
    if (!file.ends_with(endMark)) file += endMark;  // without it the library refuses the last tile
    MemoryStream header(file);
    const std::optional<jpx::Layout> layout = jpx::readLayout(header, holdsIndexes_);
    if (!layout) return {};
    parameters_ = layout->parameters();
    const std::int32_t stripHeight = jpx::stripHeightOf(*layout, file.size());
    const std::string_view coded = std::string_view(file).substr(layout->codeStreamStart);
    constexpr double mostCost = 10e9;
    cost_ = jpx::costOf(*layout, coded.size());
    // The limit is ten seconds, or about 667 million samples at the lower rate. The cost is stored
    // even if the picture is refused.
    if (cost_ > mostCost || !jpx::fitsInMemory(coded, *layout, stripHeight)) return {};

    std::optional<jpx::CodeStream> codeStream;
    PixelRow row(layout->width, layout->colors.size());
    std::vector<std::uint8_t> pixels;
    reserveLarge(pixels, row.size() * layout->height);
    // Rows are appended below, so opacity from an earlier decode has to go first.
    opacity_.clear();
    // Rows are counted on the picture's grid, which needn't begin at 0. The last strip may be
    // lower: 400 rows in strips of 143 make 143, 143 and 114.
    for (std::int32_t y = layout->top, bottom = y + layout->height; y < bottom;) {
        const std::int32_t stripBottom = y + std::min(stripHeight, bottom - y);
        if (!codeStream || layout->tiles > 1) codeStream.emplace(bytesOf(coded));
        const opj_image_t* strip = codeStream->decodeRows(y, stripBottom);
        // One incomplete strip gives up the whole picture, including the rows that are done.
        if (!jpx::isComplete(strip, *layout)) return {};
        for (; y < stripBottom; ++y) {
            if (stopRequested()) return {};
            jpx::fillRow(*strip, *layout, holdsIndexes_, y, row);
            pixels.resize(pixels.size() + row.size());
            row.interleave(&pixels[pixels.size() - row.size()]);
            if (!layout->opacity) continue;
            opacity_.resize(opacity_.size() + layout->width);
            // Opacity is scaled to 8 bits even if the colours are indexes.
            jpx::fillChannel(*strip, *layout->opacity, false, y, std::span(opacity_).last(layout->width));
        }
    }
    return pixels;
}

}  // namespace folioport::pdfreader
