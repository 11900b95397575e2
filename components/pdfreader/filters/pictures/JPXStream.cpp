#include "components/pdfreader/filters/pictures/JPXStream.h"

#include <utility>

#include "components/pdfreader/filters/pictures/PixelRow.h"
#include "components/pdfreader/filters/pictures/jpx/CodeStream.h"
#include "components/pdfreader/filters/pictures/jpx/Layout.h"
#include "components/pdfreader/filters/pictures/pictureLimit.h"
#include "components/pdfreader/streams/MemoryStream.h"

namespace folioport::pdfreader {
namespace jpx {
namespace {

bool fitsInMemory(const Layout& layout) {
    constexpr double bytesOfSample = 5, bytesOfTile = 10'000, bytesOfTileComponent = 1'100;  // in the library
    const double bytesOfPixel = bytesOfSample * layout.components + layout.colors.size();
    const double tileBytes = layout.tiles * (bytesOfTile + bytesOfTileComponent * layout.components);
    return bytesOfPixel * layout.width * layout.height + tileBytes <= mostPictureMemory;
}

// The library can be stopped only between tiles, so a single tile is decoded in strips.
std::int32_t stripHeight(const Layout& layout) {
    constexpr std::int64_t stripSamples = 1 << 20, leastHeight = 64;
    if (layout.tiles > 1) return layout.height;
    return std::max(stripSamples / layout.width / layout.components, leastHeight);
}

bool hasSamples(const opj_image_comp_t& component) { return component.data && component.w > 0 && component.h > 0; }

// The nearest of a component's samples to a place on the grid.
std::size_t nearestSample(std::int64_t place, std::uint32_t step, std::uint32_t first, std::uint32_t count) {
    return std::clamp<std::int64_t>((step > 1 ? place / step : place) - first, 0, count - 1);
}

void fillChannel(const opj_image_t& image, const Channel& channel, bool holdsIndexes, std::int32_t y,
                 std::span<std::uint8_t> row) {
    const opj_image_comp_t component = image.comps[channel.component];
    const OPJ_INT32* samples = component.data + nearestSample(y, component.dy, component.y0, component.h) * component.w;
    const std::uint32_t offset = component.sgnd ? 1u << (component.prec - 1) : 0;
    const auto fill = [&, left = image.x0](auto byteOf) {
        for (std::size_t x = 0; x < row.size(); ++x) {
            row[x] = byteOf(samples[nearestSample(left + x, component.dx, component.x0, component.w)] + offset);
        }
    };
    if (holdsIndexes) {
        fill([](std::uint32_t index) { return std::min(index, 255u); });
    } else if (!channel.palette.empty()) {
        fill([&](std::size_t index) { return channel.palette[std::min(index, channel.palette.size() - 1)]; });
    } else {
        fill([&](std::uint32_t sample) { return eightBitsOf(sample, component.prec); });
    }
}

bool copyStrip(const opj_image_t& image, const Layout& layout, bool holdsIndexes, std::vector<std::uint8_t>& pixels) {
    if (image.numcomps != layout.components || !std::all_of(image.comps, image.comps + image.numcomps, hasSamples))
        return false;
    PixelRow row(layout.width, layout.colors.size());
    for (std::uint32_t y = image.y0; y < image.y1; ++y) {
        for (std::size_t index = 0; index < layout.colors.size(); ++index) {
            fillChannel(image, layout.colors[index], holdsIndexes, y, row.component(index));
        }
        if (layout.isYcc) row.convertYccToRgb();
        pixels.resize(pixels.size() + row.size());
        row.interleave(&pixels[pixels.size() - row.size()]);
    }
    return true;
}

}  // namespace
}  // namespace jpx

void JPXStream::finish() {
    dropWindow();
    pixels_ = std::vector<std::uint8_t>();
    isDelivered_ = true;
    FilterStream::finish();
}

std::optional<ImageParameters> JPXStream::imageParameters() {
    if (parameters_ || isDelivered_) return parameters_;
    if (const auto layout = jpx::readLayout(source(), holdsIndexes_)) parameters_ = layout->parameters();
    source().rewind();
    return parameters_;
}

Bytes JPXStream::nextBlock() {
    if (std::exchange(isDelivered_, true)) return {};
    if (pixels_.empty()) pixels_ = decode();
    if (pixels_.empty()) markFailed();
    return pixels_;
}

std::vector<std::uint8_t> JPXStream::decode() {
    const std::string file = source().readAll(mostPictureMemory / 4);
    MemoryStream header(file);
    const std::optional<jpx::Layout> layout = jpx::readLayout(header, holdsIndexes_);
    if (!layout) return {};
    parameters_ = layout->parameters();
    if (!jpx::fitsInMemory(*layout)) return {};

    jpx::CodeStream codeStream(bytesOf(file).subspan(layout->codeStreamStart), [this] { return stopRequested(); });
    std::vector<std::uint8_t> pixels;
    pixels.reserve(layout->colors.size() * layout->width * layout->height);
    for (std::int32_t top = layout->top, rest = layout->height; rest > 0;) {
        const std::int32_t height = std::min(jpx::stripHeight(*layout), rest);
        const opj_image_t* strip = codeStream.decodeRows(top, top + height);
        if (!strip || !jpx::copyStrip(*strip, *layout, holdsIndexes_, pixels)) return {};
        top += height;
        rest -= height;
    }
    return pixels;
}

}  // namespace folioport::pdfreader
