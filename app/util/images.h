#pragma once

#include <QByteArray>
#include <QImage>
#include <cstdint>
#include <optional>
#include <vector>

// Pictures as plain bytes: blue, green, red and alpha for each pixel, the bottom row first.

namespace folioport::DorvUTILS {

/// A picture that travels with its size.
struct ImageSafeArray {
    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes;
};

/// False for null, which leaves both as they are.
bool GetImageSize(const ImageSafeArray* array, int& width, int& height);
/// A transparent picture.
ImageSafeArray CreateImageSafeArray(int width, int height);

std::vector<std::uint8_t> BitmapToByteArray(const QImage& bitmap);
ImageSafeArray BitmapToSafeArray(const QImage& bitmap);
/// Null when the bytes are too few for the size.
QImage SafeArrayToBitmap(const ImageSafeArray& array);

/// Whole files; the quality of JPEG is 85. Null for bytes that are no such file.
QByteArray BitmapToJpeg(const QImage& bitmap);
QImage JpegToBitmap(const QByteArray& bytes);
QByteArray BitmapToPNG(const QImage& bitmap);
QImage PNGToBitmap(const QByteArray& bytes);

}  // namespace folioport::DorvUTILS
