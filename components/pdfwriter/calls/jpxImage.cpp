/*
 * Wraps a JPEG 2000 image without decoding it, reading just enough of its header to describe it in
 * PDF. The boxes of a JP2 file are walked until the code stream, which gives size and depth; a
 * bare stream is read directly. Colours come from a colour box if one names them, else from the
 * number of components.
 */
#include "components/pdfwriter/calls/jpxImage.h"

#include <optional>

#include "components/pdfwriter/file/CPdfError.h"
#include "graphics/pictures/Numbers.h"

namespace folioport::pdfwriter {

namespace {

/// What the boxes of a JP2 file and the start of its code stream tell.
struct JpxHeader {
    void readBoxes(std::string_view boxes);
    void readColors(std::string_view box);
    void readCodeStream(std::string_view stream);

    std::int32_t width = 0, height = 0, bits = 0;
    std::optional<ColorSpace> colors;
    std::int8_t precedence = 0;  // of the box that named the colours
};

std::optional<ColorSpace> enumeratedColors(std::uint32_t number) {
    switch (number) {
        case 0:
        case 17: return ColorSpace::gray;
        case 12: return ColorSpace::cmyk;
        case 16:
        case 20:
        case 21: return ColorSpace::rgb;
        // An unknown number is no failure: another box or the component count may still settle the
        // colours.
        default: return std::nullopt;
    }
}

void JpxHeader::readBoxes(std::string_view boxes) {
    constexpr std::uint32_t toTheEnd = 0, longLength = 1;
    while (boxes.size() >= 8) {
        const graphics::Numbers numbers(boxes, false);
        // A box begins with a four-byte length and a four-byte type. Length 1 means that the real
        // length follows in eight more bytes, which makes the header 16 bytes long.
        const std::size_t headerSize = numbers.four(0) == longLength ? 16 : 8;
        std::uint64_t length = numbers.four(0);
        if (length == longLength) {
            length = std::uint64_t(numbers.four(8)) << 32 | numbers.four(12);
        } else if (length == toTheEnd) {
            length = boxes.size();
        }
        // The lower bound keeps the content size from wrapping around and makes the loop advance.
        require(length >= headerSize && length <= boxes.size(), CPdfError::invalidImage);

        const std::string_view type = boxes.substr(4, 4), content = boxes.substr(headerSize, length - headerSize);
        if (type == "jp2c") return readCodeStream(content);
        if (type == "colr") readColors(content);
        // For a "jp2h" box of 45 bytes just the 8 of its header go, so the next round meets its
        // first inner box.
        boxes.remove_prefix(type == "jp2h" ? headerSize : length);  // that one holds further boxes
    }
}

void JpxHeader::readColors(std::string_view box) {
    constexpr std::uint32_t byNumber = 1;
    const graphics::Numbers numbers(box, false);
    const auto ownPrecedence = static_cast<std::int8_t>(numbers.read(1, 1));
    // The number ends at byte 7. On equal precedence the earlier box stays; after one of
    // precedence 0, a box of 2 replaces it and a later one of 1 doesn't.
    if (box.size() < 7 || numbers.read(0, 1) != byNumber || (colors && ownPrecedence <= precedence)) return;
    if (const auto named = enumeratedColors(numbers.four(3))) {
        colors = named;
        precedence = ownPrecedence;
    }
}

/// A code stream begins with the segment that tells its size.
void JpxHeader::readCodeStream(std::string_view stream) {
    constexpr std::size_t right = 8, bottom = 12, left = 16, top = 20, componentCount = 40, firstDepth = 42;
    require(stream.starts_with("\xFF\x4F\xFF\x51") && stream.size() > firstDepth, CPdfError::invalidImage);
    const graphics::Numbers numbers(stream, false);
    // The size is the far edge less the offset of the image: 1000 less 200 gives a width of 800.
    width = static_cast<std::int32_t>(numbers.four(right) - numbers.four(left));
    height = static_cast<std::int32_t>(numbers.four(bottom) - numbers.four(top));
    // The low seven bits hold the depth less one, so both 0x07 and 0x87 mean 8 bits.
    bits = static_cast<std::int32_t>(numbers.read(firstDepth, 1) & 0x7F) + 1;
    if (colors) return;
    const std::uint32_t components = numbers.two(componentCount);
    // Other counts leave the colours unset, which jpxImage() answers with invalidName.
    if (components == 1) colors = ColorSpace::gray;
    if (components == 3 || components == 4) colors = ColorSpace::rgb;
}

}  // namespace

ImageData jpxImage(std::string file, std::int32_t softMaskInData) {
    JpxHeader header;
    if (file.starts_with('\xFF')) {
        header.readCodeStream(file);
    } else {
        header.readBoxes(file);
    }
    // The header holds no views into the file, so the bytes can be moved away now.
    ImageData image(header.width, header.height, header.bits, std::move(file));
    require(header.colors.has_value(), CPdfError::invalidName);
    image.setColorSpace(*header.colors);
    image.dictionary.Add("Filter", Name{"JPXDecode"});
    image.dictionary.Add("SMaskInData", softMaskInData);
    image.version = Version::pdf15;
    return image;
}

}  // namespace folioport::pdfwriter
