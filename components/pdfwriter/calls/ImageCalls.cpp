/*
 * Loads images from JPEG and JPX files, raw samples and video frames, and makes the loaded image
 * the current one. Raw samples are measured against their stated size before they are put into the
 * document. Each load ends in choose, which gives an image a single index however often it is
 * loaded.
 */
#include "components/pdfwriter/calls/ImageCalls.h"

#include <algorithm>
#include <bit>

#include "components/pdfwriter/calls/jpxImage.h"
#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/file/readSourceFile.h"
#include "components/pdfwriter/pictures/jpegImage.h"
#include "graphics/drawing/makePicture.h"

namespace folioport::pdfwriter {

namespace {

/// Throws invalidImage when that is more than `available`.
std::size_t sizeOfSamples(std::int32_t width, std::int32_t height, ColorSpace space, std::int32_t bits,
                          std::size_t available) {
    // Components of a pixel, indexed by the value of ColorSpace; a value outside the table is
    // refused with invalidColorSpace.
    constexpr std::uint64_t componentCounts[] = {1, 3, 4};
    const auto components = chosenRow(componentCounts, static_cast<std::int32_t>(space), CPdfError::invalidColorSpace);
    require(width > 0 && height > 0, CPdfError::invalidImage);
    // Rounds a row up to whole bytes: 10 RGB pixels of 1 bit take 30 bits, and (30 + 7) / 8 gives
    // 4 bytes. The 64-bit component count makes the product 64-bit, so a large width does not
    // overflow.
    const std::uint64_t rowSize = (components * width * bits + 7) / 8;
    // Divides because rowSize * height could overflow. With 100 bytes and 30 rows, 100 / 30 allows
    // 3 bytes a row, so a row of 4 is refused.
    require(rowSize <= available / height, CPdfError::invalidImage);
    return rowSize * height;
}

}  // namespace

HRESULT ImageCalls::LoadJpegFromFile(const std::filesystem::path& file) {
    return call([&] {
        std::string bytes = readSourceFile(file);
        const graphics::PictureInfo info = checkedJpegHeader(bytes);
        // Moves the bytes away, so the header has to be read before this.
        const Picture picture{Picture::file, info.width, info.height, std::move(bytes)};
        choose(images().imageOf(picture, [&] {
            // If jpegImage gives nothing, pictureImage makes the image instead. The error code for
            // that attempt depends on whether the header shows a usual JPEG.
            if (auto whole = jpegImage(picture.bytes, info)) return MaskedImage{std::move(*whole)};
            const CPdfError error = info.jpeg.isUsual ? CPdfError::invalidJpegData : CPdfError::unsupportedJpegFormat;
            Inflater inflater;
            return withCode(codeOf(error), [&] { return pictureImage(picture, inflater); });
        }));
    });
}

HRESULT ImageCalls::LoadJpxFromFile(const std::filesystem::path& file, std::int32_t softMaskInData) {
    // Values out of range are not refused: -1 becomes 0, and 5 becomes 2.
    return call([&] { add(jpxImage(readSourceFile(file), std::clamp(softMaskInData, 0, 2))); });
}

HRESULT ImageCalls::LoadImageFromFile(const std::filesystem::path& file, std::int32_t width, std::int32_t height,
                                      std::int32_t colorSpace) {
    constexpr std::int32_t bits = 8;
    return call([&] {
        std::string samples = readSourceFile(file);
        const std::size_t size = sizeOfSamples(width, height, ColorSpace{colorSpace}, bits, samples.size());
        // The file must fit exactly. 10 by 10 RGB pixels need 300 bytes: 299 already fail in
        // sizeOfSamples, and 301 fail here.
        require(size == samples.size(), CPdfError::invalidImage);
        addSamples({width, height, bits, std::move(samples)}, ColorSpace{colorSpace});
    });
}

HRESULT ImageCalls::LoadImageFromArray(std::span<const std::uint8_t> samples, std::int32_t width, std::int32_t height,
                                       std::int32_t colorSpace, std::int32_t bitsPerComponent) {
    return call([&] {
        const ColorSpace space{colorSpace};
        require(space == ColorSpace::gray || space == ColorSpace::rgb, CPdfError::invalidColorSpace);
        // Leaves 1, 2, 4 and 8. The range is needed as well, since 16 also has a single bit.
        require(std::has_single_bit(static_cast<std::uint32_t>(bitsPerComponent)) && within(bitsPerComponent, 1, 8),
                CPdfError::invalidImage);
        const std::size_t size = sizeOfSamples(width, height, space, bitsPerComponent, samples.size());
        // Unlike a file, the array may be longer than needed; only its first `size` bytes are
        // copied.
        addSamples({width, height, bitsPerComponent, std::string(samples.begin(), samples.begin() + size)}, space);
    });
}

HRESULT ImageCalls::LoadImageFromInterface(const Ref<IUnknown>& frame, bool withAlpha) {
    return call([&] {
        // A frame without this interface leads to a null picture, which is refused below.
        const auto pixels = frame.as<IKwUncompressedVideoFrame>();
        const auto picture = pixels ? graphics::pictureOfFrame(*pixels, withAlpha) : nullptr;
        require(picture != nullptr, CPdfError::invalidImage);
        choose(images().imageOf(picture));
    });
}

void ImageCalls::addSamples(ImageData data, ColorSpace space) {
    data.setColorSpace(space);
    data.compression = document().objects().compressionOf(StreamKind::image);
    add(std::move(data));
}

void ImageCalls::choose(Reference image) {
    OpenDocument& current = open();
    // An image already in the map keeps its entry, and the new index is dropped. For a new one,
    // the count taken before the add is its index: objects 12, 15 and 12 loaded into an empty
    // selection get 0, 1 and 0.
    const auto [known, isNew] =
        current.loadedImages.try_emplace(image.number, CPdfImage(document().objects(), image), current.images.count());
    auto& [loaded, index] = known->second;
    if (isNew) current.images.add(loaded);
    current.images.select(index);
}

}  // namespace folioport::pdfwriter
