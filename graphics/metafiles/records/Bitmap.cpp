/*
 * Holds a record's bitmap as views of its header and pixels, and makes pictures or a mean colour
 * from them. The header is read first, because the row size and the length of the colour table
 * follow from it; setPixels then checks the pixels against it. Most results come from a bitmap
 * file that file() builds in memory for the decoder, while pictureWithAlpha reads 32-bit pixels
 * itself. The views do not own their bytes, so the record must outlive the Bitmap.
 */
#include "graphics/metafiles/records/Bitmap.h"

#include "graphics/drawing/makePicture.h"
#include "graphics/metafiles/device/DeviceState.h"
#include "graphics/metafiles/records/Record.h"
#include "graphics/pictures/decodePicture.h"
#include "platform/object/Failure.h"

namespace folioport::graphics::metafiles {
namespace {

enum BitmapCompression : std::uint32_t { plainPixels = 0, bitFields = 3, jpegFile = 4, pngFile = 5 };
constexpr std::uint32_t oldHeaderSize = 12;
constexpr std::uint32_t usualHeaderSize = 40;

// A Failure of the decoder becomes DamagedRecord, the one exception that playMetafile catches.
Frame decodeBitmap(const std::string& file, WantedSize wanted = {}) {
    try {
        return decodePicture(file, wanted);
    } catch (const Failure&) {
        throw DamagedRecord();
    }
}

/// The pixel of a row or column of `count` that a place lies in, or the nearest.
std::size_t pixelAt(double place, std::int32_t count) {
    return place > 0 ? static_cast<std::size_t>(std::min<double>(place, count - 1)) : 0;
}

}  // namespace

Bitmap::Bitmap(std::string_view info) : info_(info) {
    Record header(info);
    headerSize_ = header.uint32();
    const bool isOld = headerSize_ == oldHeaderSize;
    width_ = isOld ? header.uint16() : header.int32();
    height_ = isOld ? header.uint16() : header.int32();
    isTopDown_ = height_ < 0;
    // The sign has told the row order by now. In 64 bits even the lowest 32-bit height can be
    // negated.
    height_ = std::abs(height_);
    header.skip(2);  // planes
    depth_ = header.uint16();
    if (!isOld) {
        compression_ = header.uint32();
        header.skip(12);  // size of the pixels, resolution
        colorCount_ = header.uint32();
    }
    if (colorCount_ == 0 && depth_ >= 1 && depth_ <= 8) colorCount_ = 1 << depth_;
    if (width_ <= 0 || height_ == 0) throw DamagedRecord();
    part_ = whole();
}

Bitmap::Bitmap(std::string_view info, std::string_view pixels) : Bitmap(info) { setPixels(pixels); }

Bitmap Bitmap::packed(std::string_view infoAndPixels) {
    Bitmap bitmap(infoAndPixels);
    Record record(infoAndPixels);
    bitmap.info_ = record.take(bitmap.infoSize());
    bitmap.setPixels(record.rest());
    return bitmap;
}

void Bitmap::setPixels(std::string_view pixels) {
    // Dividing avoids the overflow that rowSize() * height_ could have. With 100 bytes and 30
    // rows, 3 bytes are left for each, so rows of 4 are refused. Compressed pixels have no fixed
    // row size to check.
    if (!isCompressed() && (depth_ == 0 || rowSize() > pixels.size() / height_)) throw DamagedRecord();
    pixels_ = pixels;
}

std::uint64_t Bitmap::infoSize() const {
    // The three masks follow a header of 40 bytes.
    const int masksSize = compression_ == bitFields && headerSize_ == usualHeaderSize ? 12 : 0;
    // An 8-bit bitmap with the usual header and 256 colours gives 256 * 4 + 40 = 1064. The product
    // needs 64 bits: a false count of 0x40000000 would wrap to 0 in 32, and packed() would not
    // notice it.
    return std::uint64_t{colorCount_} * (headerSize_ == oldHeaderSize ? 3 : 4) + headerSize_ + masksSize;
}

bool Bitmap::isCompressed() const { return compression_ != plainPixels && compression_ != bitFields; }

void Bitmap::chooseStoredPart(const Box& part) {
    part_ = part;
    // In a bitmap 100 high, a part at stored y 10 with height 20 starts at 100 - 30 = 70 from the
    // top.
    if (!isTopDown_) part_.y = whole().height - part.bottom();
}

std::string Bitmap::file() const {
    if (compression_ == jpegFile || compression_ == pngFile) return std::string(pixels_);
    constexpr std::size_t fileHeaderSize = 14;
    std::string bytes = "BM";
    appendNumber(bytes, fileHeaderSize + info_.size() + pixels_.size());
    appendNumber(bytes, 0);
    // Where the pixels start, such as 14 + 40 = 54 when no colours follow the usual header.
    appendNumber(bytes, fileHeaderSize + info_.size());
    bytes.append(info_).append(pixels_);
    return bytes;
}

std::shared_ptr<const Picture> Bitmap::picture() const { return pictureOfFile(file()); }

std::shared_ptr<const Picture> Bitmap::pictureWithAlpha() const {
    if (depth_ != 32 || isCompressed()) return picture();
    Picture result{Picture::rgba, static_cast<std::int32_t>(width_), static_cast<std::int32_t>(height_)};
    result.bytes.reserve(rowSize() * height_);
    for (std::int64_t y = 0; y < height_; ++y) {
        // Rows of the result run from the top, so for a bottom-up bitmap of 10 rows the first
        // comes from stored row 9.
        const std::string_view row = pixels_.substr((isTopDown_ ? y : height_ - 1 - y) * rowSize(), rowSize());
        for (std::size_t at = 0; at < row.size(); at += 4) {
            const int alpha = static_cast<std::uint8_t>(row[at + 3]);
            for (const int channel : {2, 1, 0}) {
                const int value = static_cast<std::uint8_t>(row[at + channel]);
                // Divides the alpha out again, rounded: 64 under alpha 128 gives (16320 + 64) /
                // 128 = 128. Alpha 0 would divide by zero, and a colour above its alpha would
                // exceed 255.
                result.bytes += static_cast<char>(alpha ? std::min((value * 255 + alpha / 2) / alpha, 255) : 0);
            }
            result.bytes += static_cast<char>(alpha);
        }
    }
    return std::make_shared<const Picture>(std::move(result));
}

std::shared_ptr<const Picture> Bitmap::pictureBehind(const Bitmap& mask) const {
    const auto fromPart = Matrix::onto(part_).inverse();
    const auto colors = picture();
    if (isCompressed() || mask.isCompressed() || !fromPart || !colors) return {};

    const Matrix toMask = fromPart->then(Matrix::onto(mask.part_));
    const Frame hidden = decodeBitmap(mask.file());
    Picture shown{Picture::bilevel, colors->width, colors->height};
    shown.bytes.resize(shown.rowSize() * shown.height);
    for (std::int32_t y = 0; y < shown.height; ++y) {
        for (std::int32_t x = 0; x < shown.width; ++x) {
            // Measured from the pixel's centre: if the part is 100 wide and the mask's is 50, both
            // from 0, x = 10 falls on 5.25, hence mask pixel 5.
            const Point place = toMask({x + 0.5, y + 0.5});
            const std::size_t pixel = pixelAt(place.y, hidden.height) * hidden.width + pixelAt(place.x, hidden.width);
            // Dark mask pixels set a bit, the leftmost pixel being the highest: x = 10 sets 0x20
            // in byte 1 of the row.
            if (hidden.pixels[4 * pixel] < 128) shown.bytes[y * shown.rowSize() + x / 8] |= 0x80 >> x % 8;
        }
    }
    Picture result = *colors;
    result.mask = std::make_shared<const Picture>(std::move(shown));
    return std::make_shared<const Picture>(std::move(result));
}

std::int32_t Bitmap::meanColor() const {
    if (isCompressed()) return grayColor;
    const Frame mean = decodeBitmap(file(), {1, 1});
    // Red goes into the lowest byte, the same order as in Record::color.
    return mean.pixels[0] | mean.pixels[1] << 8 | mean.pixels[2] << 16;
}

}  // namespace folioport::graphics::metafiles
