/*
 * Takes the compressed rows of a PNG file over into a PDF image without packing them again.
 * PngContent collects the header, palette and joined data, then checks that PDF has the same form
 * and that the data unpack to the right rows. Only then does pngImage turn it into an image.
 * packedImage goes the same way with a PNG file it has just encoded, but without these checks.
 */
#include "components/pdfwriter/pictures/pngImage.h"

#include <bit>

#include "graphics/pictures/Numbers.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/forEachPngChunk.h"
#include "platform/files/PieceInflater.h"
#include "platform/memory/largeBuffers.h"
#include "platform/object/Failure.h"

namespace folioport::pdfwriter {

namespace {

struct PngContent {
    enum Colors { gray = 0, rgb = 2, indexed = 3 };

    PngContent(std::string_view file, const std::stop_token& stop);

    std::int32_t components() const { return colors == rgb ? 3 : 1; }
    bool hasFormOfPdf() const;
    bool givesItsRows(Inflater& inflater, const std::stop_token& stop) const;
    ImageData image() &&;

    std::int32_t width = 0, height = 0;
    std::uint32_t bits = 0, colors = 0;
    bool isPlain = false;  // neither interlaced nor transparent
    // A view into the file, which must live until image() has copied it.
    std::string_view palette;
    std::string data;
};

PngContent::PngContent(std::string_view file, const std::stop_token& stop) {
    // The data chunks together can't be longer than the file, so `data` needn't grow while they
    // are joined.
    reserveLarge(data, file.size());
    graphics::forEachPngChunk(file, [&](std::string_view type, std::string_view chunk) {
        if (const graphics::Numbers numbers(chunk, false); type == "IHDR" && width == 0) {
            width = static_cast<std::int32_t>(numbers.four(0));
            height = static_cast<std::int32_t>(numbers.four(4));
            bits = numbers.read(8, 1);
            colors = numbers.read(9, 1);
            // The three bytes are compression, filter method and interlacing; zero for all means
            // the plain form.
            isPlain = numbers.read(10, 3) == 0;
        }
        if (type == "tRNS") isPlain = false;
        if (type == "PLTE") palette = chunk;
        if (type == "IDAT") data += chunk;
        if (stop.stop_requested()) throw Cancelled();
    });
}

bool PngContent::hasFormOfPdf() const {
    // Leaves 1, 2, 4, 8 and 16 bits. Sizes too large for a signed number have turned negative and
    // are refused here.
    if (!isPlain || width <= 0 || height <= 0 || !std::has_single_bit(bits) || bits > 16) return false;
    if (colors == indexed) return bits <= 8 && !palette.empty() && palette.size() % 3 == 0 && palette.size() <= 3 * 256;
    return colors == gray || (colors == rgb && bits >= 8);
}

bool PngContent::givesItsRows(Inflater& inflater, const std::stop_token& stop) const {
    constexpr std::uint64_t bestRatio = 1032, mostBytes = 1 << 30;
    constexpr std::uint64_t mostAtOnce = 128 << 20;  // which can't be stopped, but is several times as fast
    constexpr std::uint8_t lastFilter = 4;
    // One byte for the filter, then the pixels rounded up to whole bytes: 10 pixels of 1 bit give
    // 1 + 2 = 3, 10 of RGB with 8 bits give 31.
    const std::uint64_t rowSize = 1 + (std::uint64_t(width) * components() * bits + 7) / 8;
    // Deflate can't expand data more than about 1032 times, so a header that promises more is
    // refused before unpacking. Dividing by the height avoids a product that could overflow.
    if (rowSize > std::min(data.size() * bestRatio, mostBytes) / height) return false;

    std::uint64_t size = 0;
    const auto takes = [&](std::string_view bytes) {
        // Starts at the first row that begins in this piece: with rows of 31 bytes and 40 already
        // seen, that is at 22, since 40 + 22 = 62.
        for (std::uint64_t at = (rowSize - size % rowSize) % rowSize; at < bytes.size(); at += rowSize)
            if (static_cast<std::uint8_t>(bytes[at]) > lastFilter) return false;
        size += bytes.size();
        return size <= rowSize * height;
    };
    // The test of the size refuses an empty result, which `takes` lets through.
    if (rowSize * height <= mostAtOnce) return takes(inflater.inflate(data, rowSize * height)) && size > 0;
    PieceInflater pieces(PieceDeflater::zlibFrame);
    for (std::string_view packed = data; pieces.state() == PieceInflater::unfinished;) {
        if (stop.stop_requested()) throw Cancelled();
        if (!takes(pieces.unpack(packed))) return false;
    }
    // Data unpacked in pieces must both come to their end and fill the rows exactly.
    return pieces.state() == PieceInflater::finished && size == rowSize * height;
}

ImageData PngContent::image() && {
    // Tells the reader that a filter byte stands before each row, as PNG writes them.
    constexpr int filterOfEachRow = 15;
    ImageData image(width, height, bits, std::move(data));
    if (colors == indexed) {
        image.setPalette(std::string(palette));
    } else {
        image.setColorSpace(colorSpaceWith(components()));
    }
    image.dictionary.Add("Filter", Name{"FlateDecode"});
    // These must agree with the data, because the reader works out the length of a row from them.
    image.dictionary.Add(
        "DecodeParms",
        CPdfDict{
            {"Predictor", filterOfEachRow}, {"Colors", components()}, {"BitsPerComponent", bits}, {"Columns", width}});
    return image;
}

}  // namespace

std::optional<ImageData> pngImage(std::string_view file, Inflater& inflater, const std::stop_token& stop) {
    PngContent png(file, stop);
    // The form has to be checked first: givesItsRows divides by the height, which is then known to
    // be positive.
    if (!png.hasFormOfPdf() || !png.givesItsRows(inflater, stop)) return std::nullopt;
    return std::move(png).image();
}

ImageData packedImage(const Picture& picture, const std::stop_token& stop) {
    // The encoded file is a temporary that lasts to the end of this statement, long enough for
    // image() to copy the palette out of it.
    return PngContent(graphics::encodePng(picture, {}, stop), stop).image();
}

}  // namespace folioport::pdfwriter
