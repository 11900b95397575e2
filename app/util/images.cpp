/*
 * Turns pictures into plain bytes or whole image files and back. The byte arrays begin with the
 * bottom row while a QImage begins with the top one, so both directions turn the order of the rows
 * round. Both file formats share one writer and are read by QImage itself.
 */
#include "app/util/images.h"

#include <QBuffer>
#include <utility>

namespace folioport::DorvUTILS {
namespace {

// The result of save() isn't looked at, so a null picture gives an empty array.
QByteArray fileOf(const QImage& bitmap, const char* format, int quality = -1) {
    QByteArray bytes;
    QBuffer buffer(&bytes);
    bitmap.save(&buffer, format, quality);
    return bytes;
}

std::size_t rowSize(int width) { return std::size_t{4} * width; }

}  // namespace

bool GetImageSize(const ImageSafeArray* array, int& width, int& height) {
    if (!array) return false;
    width = array->width;
    height = array->height;
    return true;
}

ImageSafeArray CreateImageSafeArray(int width, int height) {
    return {width, height, std::vector<std::uint8_t>(rowSize(width) * height)};
}

std::vector<std::uint8_t> BitmapToByteArray(const QImage& bitmap) { return BitmapToSafeArray(bitmap).bytes; }

ImageSafeArray BitmapToSafeArray(const QImage& bitmap) {
    ImageSafeArray array{bitmap.width(), bitmap.height(), {}};
    // In this format a pixel fills four bytes, so a row has no padding and can be copied whole.
    const QImage pixels = bitmap.convertToFormat(QImage::Format_ARGB32);
    array.bytes.reserve(rowSize(array.width) * array.height);
    for (int row = array.height - 1; row >= 0; --row) {
        const uchar* const line = pixels.constScanLine(row);
        array.bytes.insert(array.bytes.end(), line, line + rowSize(array.width));
    }
    return array;
}

QImage SafeArrayToBitmap(const ImageSafeArray& array) {
    const auto [width, height, bytes] = std::tie(array.width, array.height, array.bytes);
    // Dividing can't overflow as a product of the sizes could: 23 bytes for 2 x 3 pixels give 23 /
    // 8 = 2 rows, too few. The width is tested first, or the division could be by zero.
    if (width <= 0 || height <= 0 || bytes.size() / rowSize(width) < std::size_t(height)) return {};
    return QImage(bytes.data(), width, height, QImage::Format_ARGB32).mirrored();
}

QByteArray BitmapToJpeg(const QImage& bitmap) { return fileOf(bitmap, "JPG", 85); }
QImage JpegToBitmap(const QByteArray& bytes) { return QImage::fromData(bytes, "JPG"); }
QByteArray BitmapToPNG(const QImage& bitmap) { return fileOf(bitmap, "PNG"); }
QImage PNGToBitmap(const QByteArray& bytes) { return QImage::fromData(bytes, "PNG"); }

}  // namespace folioport::DorvUTILS
