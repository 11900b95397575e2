#include "components/pdfwriter/calls/ImageCalls.h"

#include "graphics/drawing/makePicture.h"

namespace folioport::pdfwriter {

HRESULT ImageCalls::LoadImageFromArray(std::span<const std::uint8_t> samples, std::int32_t width, std::int32_t height,
                                       std::int32_t colorSpace, std::int32_t bitsPerComponent) {
    const std::string_view bytes(reinterpret_cast<const char*>(samples.data()), samples.size());
    return call(
        [&] { choose(images().LoadImageFromArray(bytes, width, height, ColorSpace{colorSpace}, bitsPerComponent)); });
}

HRESULT ImageCalls::LoadImageFromInterface(const Ref<IUnknown>& frame, bool withAlpha) {
    return call([&] {
        const auto pixels = frame.as<IKwUncompressedVideoFrame>();
        const auto picture = pixels ? graphics::pictureOfFrame(*pixels, withAlpha) : nullptr;
        require(picture != nullptr, CPdfError::invalidImage);
        choose(images().imageOf(picture));
    });
}

void ImageCalls::choose(CPdfImage& image) {
    OpenDocument& current = open();
    const auto [known, isNew] = current.imageIndexes.try_emplace(&image, current.imageIndexes.size());
    if (isNew) current.images.add(image);
    current.images.select(known->second);
}

}  // namespace folioport::pdfwriter
