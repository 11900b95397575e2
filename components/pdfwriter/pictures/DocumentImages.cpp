/*
 * Stores pictures as image objects of a document and finds those stored before by a digest of
 * their content. A shared picture has its digest remembered under its address, so that its bytes
 * are hashed once while it lives. The image itself is made when the digest is new to the document.
 */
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
    // Equal bytes can mean different images under another filter or palette, so the dictionary of
    // the coding counts too.
    if (picture.coding) appendObject(digest, codedImage(picture, {}).dictionary, {});
    // The space keeps numbers apart: 1 and 12 would otherwise read like 11 and 2.
    for (const std::int32_t number : {std::int32_t(picture.format), picture.width, picture.height}) {
        digest += std::to_string(number) + ' ';
    }
    return picture.mask ? digest + digestOf(*picture.mask) : digest;
}

/// In nanoseconds, without the decoding that few pictures need. The data of a PNG file are unpacked to see whether they
/// are sound.
double costOfStoring(const Picture& picture) {
    // A PNG file of 1,000 bytes and 10,000 pixels comes to 10 * 1,000 + 5 * 10,000 = 60,000.
    constexpr double ofByte = 10, ofPixelInPng = 5;
    const bool isPng =
        picture.format == Picture::file && graphics::pictureFormat(picture.bytes) == graphics::PictureFormat::png;
    return ofByte * picture.bytes.size() + (isPng ? ofPixelInPng * graphics::pixelCountOf(picture) : 0);
}

}  // namespace

Reference DocumentImages::findOrAdd(const std::string& digest, const auto& make) {
    return objects_.findOrAdd(digest, [&] {
        auto [image, softMask] = make();
        if (softMask) {
            // The mask goes in first, because the image's dictionary needs its reference.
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
    // True for a new entry, and for one whose picture has died: another picture may now have the
    // same address, so the old digest can't be used.
    if (known.picture.expired()) {
        work.count(costOfByte * picture->bytes.size());
        known = {picture, digestOf(*picture)};
    }
    return findOrAdd(known.digest, [&] {
        work.count(costOfStoring(*picture));
        return pictureImage(*picture, inflater_, stop, work);
    });
}

// Shares its digests with the other overload, so a picture stored by either is found again without
// calling `make`.
Reference DocumentImages::imageOf(const Picture& picture, const std::function<MaskedImage()>& make) {
    return findOrAdd(digestOf(picture), make);
}

}  // namespace folioport::pdfwriter
