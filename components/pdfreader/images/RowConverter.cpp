/*
 * Converts rows of samples, one byte each, by a way chosen once in the constructor. Spaces that
 * equal a device space go through tables for each component, other spaces of one component through
 * a precomputed palette, and the rest pixel by pixel through the colour map. The format is settled
 * there too, so format() can be asked before the first row, and the buffers are reused from row to
 * row.
 */
#include "components/pdfreader/images/RowConverter.h"

#include <cstring>

#include "components/pdfreader/images/convertInks.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {

RowConverter::RowConverter(const GrImageColorMap& map, Wanted wanted, std::stop_token stop)
    : map_(map), stop_(std::move(stop)), format_(wanted == Wanted::grays ? Picture::gray : Picture::rgb) {
    // A gray space gives a gray picture even when colours are wanted. RGB and CMYK spaces of which
    // grays are wanted match no branch and stay with pixelByPixel, where the map's toGray() does
    // the work.
    const GrColorSpace* const device = map.colorSpace().deviceEquivalent();
    if (device == &GrColorSpace::deviceGray()) {
        format_ = Picture::gray;
        way_ = Way::grayTable;
        prepareTables();
    } else if (map.componentCount() == 1) {
        preparePalette();
    } else if (device && wanted == Wanted::colors) {
        way_ = device == &GrColorSpace::deviceRGB() ? Way::deviceRgb : Way::deviceCmyk;
        prepareTables();
    }
}

void RowConverter::preparePalette() {
    // There are at most 256 samples, since deeper ones arrive as their high byte. Each colour is
    // computed here once, however many pixels use it.
    for (int sample = 0; sample <= map_.largestSample(); ++sample) {
        palette_.push_back(colorOf(std::array{static_cast<std::uint8_t>(sample)}));
    }
    way_ = Way::palette;
    // When grays are wanted, colorOf() gives three equal channels, so this holds as well and the
    // palette becomes one gray table.
    if (std::ranges::all_of(palette_, [](Color color) { return color[0] == color[1] && color[1] == color[2]; })) {
        format_ = Picture::gray;
        way_ = Way::grayTable;
        std::ranges::transform(palette_, tables_.emplace_back().begin(), [](Color color) { return color[0]; });
    }
}

void RowConverter::prepareTables() {
    // Bytes from 0 to 255 with the default Decode already are the components. Of 4 bits they
    // aren't: sample 5 is 5/15 of full and becomes 85.
    if (map_.largestSample() == 255 && map_.hasDefaultDecode()) return;
    tables_.resize(map_.componentCount());
    for (std::size_t component = 0; component < tables_.size(); ++component) {
        for (int sample = 0; sample <= map_.largestSample(); ++sample) {
            tables_[component][sample] = colorComponentToByte(map_.decodeSample(component, sample));
        }
    }
}

RowConverter::Color RowConverter::colorOf(Bytes pixel) const {
    // Every slow conversion passes here, so a stop takes effect even in the middle of a palette or
    // a row.
    if (stop_.stop_requested()) throw Cancelled();
    if (format_ == Picture::gray) {
        const std::uint8_t gray = colorComponentToByte(map_.toGray(pixel));
        return {gray, gray, gray};
    }
    const GrRgbValue rgb = map_.toRGB(pixel);
    return {colorComponentToByte(rgb.r), colorComponentToByte(rgb.g), colorComponentToByte(rgb.b)};
}

Bytes RowConverter::convert(Bytes samples) {
    if (way_ == Way::grayTable || way_ == Way::deviceRgb) return throughTables(samples);
    // One output unit for each pixel: a CMYK row of 400 bytes has 100 pixels and needs 300 bytes
    // of rgb.
    row_.resize(samples.size() / map_.componentCount() * (format_ == Picture::gray ? 1 : sizeof(Color)));
    switch (way_) {
        case Way::palette: lookUpColors(samples); break;
        // The decoded inks lie in decoded_ or in the samples themselves, so writing to row_
        // doesn't disturb them.
        case Way::deviceCmyk: convertInks(throughTables(samples), row_.data()); break;
        default: convertEachPixel(samples);
    }
    return row_;
}

Bytes RowConverter::throughTables(Bytes samples) {
    // The caller's own samples are returned here, so they must outlive the use of the answer.
    if (tables_.empty()) return samples;
    decoded_.resize(samples.size());
    std::uint8_t* const decoded = decoded_.data();
    const std::size_t count = tables_.size();
    for (std::size_t component = 0; component < count; ++component) {
        const Table& table = tables_[component];
        for (std::size_t i = component; i < samples.size(); i += count) decoded[i] = table[samples[i]];
    }
    return decoded_;
}

void RowConverter::lookUpColors(Bytes samples) {
    const Color* const palette = palette_.data();
    std::uint8_t* target = row_.data();
    for (const std::uint8_t sample : samples) {
        // There is no check of the range: palette_ ends at the map's largest sample, and no sample
        // may exceed it.
        std::memcpy(target, &palette[sample], sizeof(Color));
        target += sizeof(Color);
    }
}

void RowConverter::convertEachPixel(Bytes samples) {
    const std::size_t count = map_.componentCount(), channels = format_ == Picture::gray ? 1 : sizeof(Color);
    Bytes last;
    Color color{};
    for (auto target = row_.begin(); !samples.empty(); samples = samples.subspan(count)) {
        const Bytes pixel = samples.first(count);
        // Runs of equal pixels are converted once. The first pixel differs from the empty `last`,
        // so the colour is computed before it is used.
        if (!std::ranges::equal(pixel, last)) color = colorOf(pixel);
        last = pixel;
        target = std::copy_n(color.begin(), channels, target);
    }
}

}  // namespace folioport::pdfreader
