/*
 * Answers questions about a picture from the bytes of its TIFF directory. The object holds no
 * tags, only the file's numbers and a position: value() searches the entries anew for each tag. A
 * missing tag reads as 0, and the other methods are written so that 0 leads to the default. next()
 * follows the link behind the entries.
 */
#include "graphics/pictures/tiff/TiffDirectory.h"

#include <algorithm>

#include <tiff.h>

namespace folioport::graphics {

TiffDirectory::TiffDirectory(std::string_view file)
    : numbers_(file, file.starts_with('I')), position_(numbers_.four(4)) {}

std::optional<TiffDirectory> TiffDirectory::next() const {
    TiffDirectory next = *this;
    // size() ends right where the link to the next directory stands; a link of 0 marks the last.
    next.position_ = numbers_.four(position_ + size());
    return next.position_ != 0 ? std::optional(next) : std::nullopt;
}

// The two bytes of the count and 12 for each entry, without the link: 10 entries take 122 bytes.
std::uint64_t TiffDirectory::size() const { return entry(numbers_.two(position_)) - position_; }

bool TiffDirectory::isPage() const {
    const auto kind = static_cast<std::uint32_t>(value(TIFFTAG_SUBFILETYPE));
    // Old files mark a thumbnail by another tag, with a plain number instead of bits.
    return !(kind & (FILETYPE_REDUCEDIMAGE | FILETYPE_MASK)) && value(TIFFTAG_OSUBFILETYPE) != OFILETYPE_REDUCEDIMAGE;
}

std::uint64_t TiffDirectory::sizeOfPixels() const {
    const double samples = std::max(value(TIFFTAG_SAMPLESPERPIXEL), 1.0);
    const bool isBilevel = samples == 1 && value(TIFFTAG_BITSPERSAMPLE) <= 1;
    const PictureInfo size = info();
    // Reckoned in doubles, as the product of two sides may not fit 32 bits. 800 x 600 pixels take
    // 1,440,000 bytes with three samples and 60,000 with one bit. A single negative side gives 0.
    return static_cast<std::uint64_t>(std::max(1.0 * size.width * size.height, 0.0) * (isBilevel ? 1.0 / 8 : samples));
}

PictureInfo TiffDirectory::info() const {
    const auto side = [&](std::uint32_t tag) {
        // By way of the unsigned type, a side beyond the signed range turns negative: 4294967295
        // becomes -1. A direct conversion from double would be undefined.
        return static_cast<std::int32_t>(static_cast<std::uint32_t>(value(tag)));
    };
    return {PictureFormat::tiff, side(TIFFTAG_IMAGEWIDTH), side(TIFFTAG_IMAGELENGTH), resolution(), orientation()};
}

Resolution TiffDirectory::resolution() const {
    const double unit = value(TIFFTAG_RESOLUTIONUNIT);
    // A missing unit reads as 0, not as RESUNIT_NONE, and leaves the values as they are, just like
    // inches.
    if (unit == RESUNIT_NONE) return {};
    const Resolution perUnit{value(TIFFTAG_XRESOLUTION), value(TIFFTAG_YRESOLUTION)};
    return unit == RESUNIT_CENTIMETER ? Resolution::perCentimetre(perUnit.x, perUnit.y) : perUnit;
}

Orientation TiffDirectory::orientation() const {
    // The flips are meant as turnUpright() applies them, along the sides of the turned picture.
    switch (static_cast<std::uint32_t>(value(TIFFTAG_ORIENTATION))) {
        case ORIENTATION_TOPRIGHT: return {.flipsX = true};
        case ORIENTATION_BOTRIGHT: return {.flipsX = true, .flipsY = true};
        case ORIENTATION_BOTLEFT: return {.flipsY = true};
        case ORIENTATION_LEFTTOP: return {.transposes = true};
        case ORIENTATION_RIGHTTOP: return {.transposes = true, .flipsX = true};
        case ORIENTATION_RIGHTBOT: return {.transposes = true, .flipsX = true, .flipsY = true};
        case ORIENTATION_LEFTBOT: return {.transposes = true, .flipsY = true};
        default: return {};
    }
}

std::uint64_t TiffDirectory::entry(std::uint32_t index) const {
    constexpr std::uint64_t entrySize = 12;
    return position_ + 2 + entrySize * index;
}

double TiffDirectory::value(std::uint32_t tag) const {
    for (std::uint32_t index = 0, count = numbers_.two(position_); index < count; ++index) {
        if (numbers_.two(entry(index)) != tag) continue;
        const std::uint32_t type = numbers_.two(entry(index) + 2);
        // An entry has its tag at byte 0, its type at 2, the number of values at 4 and the value
        // at 8.
        const std::uint64_t content = entry(index) + 8;
        // A short fills only the first two bytes of the field; with the highest byte first,
        // reading four would give a wrong number.
        if (type != TIFF_RATIONAL) return type == TIFF_SHORT ? numbers_.two(content) : numbers_.four(content);
        // A fraction doesn't fit the entry, which holds the position of its two numbers instead.
        const std::uint64_t fraction = numbers_.four(content);
        const double denominator = numbers_.four(fraction + 4);
        return denominator > 0 ? numbers_.four(fraction) / denominator : 0;
    }
    return 0;
}

}  // namespace folioport::graphics
