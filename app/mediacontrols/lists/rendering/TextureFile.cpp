/*
 * Reads and decodes a picture file and keeps it with the path and size it was asked for. A failure
 * is kept too, as a null picture, so the file isn't tried again until either of them changes.
 */
#include "app/mediacontrols/lists/rendering/TextureFile.h"

#include <exception>

#include "graphics/pictures/decodePicture.h"
#include "platform/files/files.h"

namespace folioport::mediacontrols {
namespace {

constexpr std::size_t largestFile = std::size_t{64} << 20;

QImage readPicture(const std::string& path, QSize wanted) try {
    const auto frame = graphics::decodePicture(readFileStart(path, largestFile), {wanted.width(), wanted.height()});
    // This QImage only borrows the frame's pixels; the conversion copies them before the frame is
    // gone.
    return QImage(frame.pixels.data(), frame.width, frame.height, 4 * frame.width, QImage::Format_RGBA8888)
        .convertToFormat(QImage::Format_ARGB32_Premultiplied);
} catch (const std::exception&) {
    return {};
}

}  // namespace

const QImage& TextureFile::read(const std::string& path, QSize wanted) {
    if (path != path_ || wanted != wanted_) {
        picture_ = readPicture(path, wanted);
        path_ = path;
        wanted_ = wanted;
    }
    return picture_;
}

}  // namespace folioport::mediacontrols
