#include <algorithm>
#include <bit>
#include <memory>

#include <gif_lib.h>

#include "components/rarepictures/CKwRarePictures.h"
#include "graphics/pictures/encodePicture.h"
#include "graphics/pictures/encoders/requireEncodable.h"
#include "graphics/pictures/pixels/IndexedPicture.h"

namespace folioport {

using namespace graphics;

namespace {

int appendGifBytes(GifFileType* gif, const GifByteType* bytes, int size) {
    static_cast<std::string*>(gif->UserData)->append(reinterpret_cast<const char*>(bytes), size);
    return size;
}

struct GifFinisher {
    void operator()(GifFileType* gif) const { EGifCloseFile(gif, nullptr); }
};

void writeGif(IndexedPicture indexed, int width, int height, std::string& file, const std::stop_token& stop) {
    std::vector<GifColorType> colors;
    for (const IndexedPicture::Color& color : indexed.palette) colors.push_back({color[0], color[1], color[2]});
    colors.resize(std::bit_ceil(std::max<std::size_t>(colors.size(), 2)));
    const ColorMapObject palette{static_cast<int>(colors.size()), std::countr_zero(colors.size()), false,
                                 colors.data()};

    constexpr int bitsPerChannel = 8;
    const std::unique_ptr<GifFileType, GifFinisher> gif(EGifOpen(&file, appendGifBytes, nullptr));
    bool isWritten = gif && EGifPutScreenDesc(gif.get(), width, height, bitsPerChannel, 0, &palette) &&
                     EGifPutImageDesc(gif.get(), 0, 0, width, height, false, nullptr);
    auto* row = reinterpret_cast<GifPixelType*>(indexed.pixels.data());
    for (int y = 0; isWritten && y < height; ++y, row += width) {
        if (stop.stop_requested()) throw Cancelled();
        isWritten = EGifPutLine(gif.get(), row, width);
    }
    if (!isWritten) throw Failure(errorUnexpected, "a picture can't be written as GIF");
}

}  // namespace

std::string CKwRarePictures::EncodeGif(const Picture& picture, const std::stop_token& stop) const {
    requireEncodable(picture, {Picture::gray, Picture::rgb}, longestGifSide, "GIF");
    std::optional<IndexedPicture> exact = indexExactly(picture);
    std::string file;
    writeGif(exact ? std::move(*exact) : reduceColors(picture, stop), picture.width, picture.height, file, stop);
    return file;
}

}  // namespace folioport
