#include "components/pdfwriter/pictures/DocumentImages.h"

#include "components/pdfwriter/file/appendObject.h"
#include "components/pdfwriter/file/digestOfBytes.h"
#include "components/pdfwriter/pictures/codedImage.h"
#include "graphics/drawing/makePicture.h"
#include "graphics/pictures/PictureInfo.h"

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

/// In nanoseconds. GIF and TIFF files are decoded and packed anew.
double costOfStoring(const Picture& picture) {
    using enum graphics::PictureFormat;
    constexpr double ofByte = 10, ofPixelInFile = 15;
    const auto format = picture.format == Picture::file ? graphics::pictureFormat(picture.bytes) : std::nullopt;
    return format == gif || format == tiff ? ofPixelInFile * graphics::pixelCountOf(picture)
                                           : ofByte * picture.bytes.size();
}

}  // namespace

Reference DocumentImages::findOrAdd(const std::string& digest, const auto& make) {
    return objects_.findOrAdd(digest, [&] {
        auto [image, softMask] = make();
        if (softMask) {
            image.dictionary.Add("SMask", std::move(*softMask).addTo(objects_));
            objects_.requireVersion(Version::pdf14);
        }
        return std::move(image).addTo(objects_);
    });
}

Reference DocumentImages::imageOf(const std::shared_ptr<const Picture>& picture, const std::stop_token& stop,
                                  const graphics::Workload& work) {
    constexpr double costOfByte = 2;  // nanoseconds
    KnownPicture& known = known_[picture.get()];
    if (known.picture.expired()) {
        work.count(costOfByte * picture->bytes.size());
        known = {picture, digestOf(*picture)};
    }
    return findOrAdd(known.digest, [&] {
        work.count(costOfStoring(*picture));
        return pictureImage(*picture, inflater_, stop);
    });
}

Reference DocumentImages::imageOf(const Picture& picture, const std::function<MaskedImage()>& make) {
    return findOrAdd(digestOf(picture), make);
}

}  // namespace folioport::pdfwriter
