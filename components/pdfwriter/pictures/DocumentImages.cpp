#include "components/pdfwriter/pictures/DocumentImages.h"

#include <bit>

#include "components/pdfwriter/file/appendObject.h"
#include "components/pdfwriter/file/choice.h"
#include "components/pdfwriter/file/digestOfBytes.h"
#include "components/pdfwriter/file/readSourceFile.h"
#include "components/pdfwriter/pictures/codedImage.h"
#include "components/pdfwriter/pictures/jpegImage.h"
#include "components/pdfwriter/pictures/jpxImage.h"
#include "components/pdfwriter/pictures/pictureImage.h"

namespace folioport::pdfwriter {

namespace {

/// Of data, form and mask.
std::string digestOf(const Picture& picture) {
    std::string digest = digestOfBytes(picture.bytes);
    if (picture.coding) appendObject(digest, codedImage(picture, {}).dictionary, {});
    for (const std::int32_t number : {std::int32_t(picture.format), picture.width, picture.height}) {
        digest += std::to_string(number) + ' ';
    }
    return picture.mask ? digest + digestOf(*picture.mask) : digest;
}

/// Throws invalidImage when that is more than `available`.
std::size_t sizeOfSamples(std::int32_t width, std::int32_t height, ColorSpace space, std::int32_t bits,
                          std::size_t available) {
    constexpr std::uint64_t componentCounts[] = {1, 3, 4};
    const auto components = chosenRow(componentCounts, static_cast<std::int32_t>(space), CPdfError::invalidColorSpace);
    require(width > 0 && height > 0, CPdfError::invalidImage);
    const std::uint64_t rowSize = (components * width * bits + 7) / 8;
    require(rowSize <= available / height, CPdfError::invalidImage);
    return rowSize * height;
}

}  // namespace

CPdfImage& DocumentImages::findOrAdd(const Picture& picture, const auto& make) {
    CPdfImage*& known = byDigest_[digestOf(picture)];
    if (known && !known->isChanged()) return *known;
    MaskedImage made = make();
    if (made.softMask) {
        made.image.dictionary.Add("SMask", add(std::move(*made.softMask)).reference());
        objects_.requireVersion(Version::pdf14);
    }
    return *(known = &add(std::move(made.image)));
}

CPdfImage& DocumentImages::imageOf(const std::shared_ptr<const Picture>& picture, const std::stop_token& stop,
                                   const graphics::Workload& work) {
    constexpr double costOfByte = 2, costOfNewByte = 10;  // nanoseconds
    KnownPicture& known = byPointer_[picture.get()];
    if (known.picture.expired() || known.image->isChanged()) {
        work.count(costOfByte * picture->bytes.size());
        known.image = &findOrAdd(*picture, [&] {
            work.count(costOfNewByte * picture->bytes.size());
            return pictureImage(*picture, inflater_, stop);
        });
        known.picture = picture;
    }
    return *known.image;
}

CPdfImage& DocumentImages::LoadJpegFromFile(const std::filesystem::path& file) {
    std::string bytes = readSourceFile(file);
    const graphics::PictureInfo info = checkedJpegHeader(bytes);
    const Picture picture{Picture::file, info.width, info.height, std::move(bytes)};
    return findOrAdd(picture, [&] {
        if (auto whole = jpegImage(picture.bytes, info)) return MaskedImage{std::move(*whole)};
        const CPdfError error = info.jpeg.isUsual ? CPdfError::invalidJpegData : CPdfError::unsupportedJpegFormat;
        return withCode(codeOf(error), [&] { return pictureImage(picture, inflater_); });
    });
}

CPdfImage& DocumentImages::LoadJpxFromFile(const std::filesystem::path& file, std::int32_t softMaskInData) {
    return add(jpxImage(readSourceFile(file), softMaskInData));
}

CPdfImage& DocumentImages::LoadImageFromFile(const std::filesystem::path& file, std::int32_t width, std::int32_t height,
                                             ColorSpace space) {
    constexpr std::int32_t bits = 8;
    std::string samples = readSourceFile(file);
    require(sizeOfSamples(width, height, space, bits, samples.size()) == samples.size(), CPdfError::invalidImage);
    return addSamples({width, height, bits, std::move(samples)}, space);
}

CPdfImage& DocumentImages::LoadImageFromArray(std::string_view samples, std::int32_t width, std::int32_t height,
                                              ColorSpace space, std::int32_t bits) {
    require(space == ColorSpace::gray || space == ColorSpace::rgb, CPdfError::invalidColorSpace);
    require(std::has_single_bit(static_cast<std::uint32_t>(bits)) && within(bits, 1, 8), CPdfError::invalidImage);
    samples = samples.substr(0, sizeOfSamples(width, height, space, bits, samples.size()));
    return addSamples({width, height, bits, std::string(samples)}, space);
}

CPdfImage& DocumentImages::addSamples(ImageData data, ColorSpace space) {
    data.setColorSpace(space);
    data.compression = objects_.compressionOf(StreamKind::image);
    return add(std::move(data));
}

}  // namespace folioport::pdfwriter
