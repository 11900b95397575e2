/*
 * Makes frames and sound blocks for the media components and moves pictures between frames,
 * QImages and byte arrays. Each new frame comes from one helper that checks the size and sets the
 * format, and a second helper fills it from a picture, scaled if need be. Conversions from frame
 * to frame go through a QImage that looks straight into the source's buffer. A failure travels as
 * an empty frame or a null picture, which the next step hands on.
 */
#include "app/util/media.h"

#include <cstring>
#include <limits>
#include <string>

#include "platform/files/littleEndian.h"
#include "platform/object/create.h"

namespace folioport::VS3 {
namespace {

constexpr std::int32_t largestData = std::numeric_limits<std::int32_t>::max();

Frame newFrame(const VideoFormat& format) {
    const auto [width, height, aspectRatioX, aspectRatioY, colorSpace] = format;
    // 4 * width * height has to fit in 32 bits, and dividing tests this without overflow: at a
    // width of 1920 the height may be 279620 at most.
    if (width <= 0 || height <= 0 || height > largestData / 4 / width) return {};
    const Frame frame = create<IKwUncompressedVideoFrame>("CKwUncompressedVideoFrame");
    if (!frame) return {};
    frame->SetWidth(width);
    frame->SetHeight(height);
    frame->SetAspectRatioX(aspectRatioX);
    frame->SetAspectRatioY(aspectRatioY);
    frame->SetColorSpace(colorSpace);
    // The rows follow each other without gaps; frameWith() relies on this when it steps through
    // the buffer.
    frame->SetStride(0, 4 * width);
    return frame->SetDataSize(4 * width * height) == S_OK ? frame : Frame();
}

Frame frameWith(const QImage& picture, const VideoFormat& format) {
    const Frame frame = newFrame(format);
    if (!frame || picture.isNull()) return {};
    const QSize size(format.width, format.height);
    // A picture of the right size is taken in the format it has, so callers must bring four bytes
    // for each pixel.
    const QImage pixels = picture.size() == size ? picture
                                                 : picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                                                       .convertToFormat(QImage::Format_ARGB32);
    // The source is read by scan line, since its rows may be farther apart than those of the new
    // frame.
    std::uint8_t* target = frame->Buffer().data();
    for (int row = 0; row < format.height; ++row, target += 4 * format.width) {
        std::memcpy(target, pixels.constScanLine(row), 4 * format.width);
    }
    return frame;
}

// The colour space isn't taken over but stays at the default, which is how
// VideoDataToBGRAVideoData() gets BGRA. No frame gives a size of 0, which newFrame() refuses.
VideoFormat formatOf(const Frame& frame) {
    if (!frame) return {};
    return {frame->Width(), frame->Height(), frame->AspectRatioX(), frame->AspectRatioY()};
}

}  // namespace

Frame CreateVideoData(int width, int height, int aspectRatioX, int aspectRatioY) {
    return newFrame({width, height, aspectRatioX, aspectRatioY});
}

AudioData CreateAudioData(int samplesPerSecond, int bitsPerSample, int channels, double duration) {
    const std::int64_t blockSize = std::int64_t{bitsPerSample / 8} * channels;
    const double samples = samplesPerSecond * duration * 0.001;
    // Written so that a NaN fails as well. 500 ms at 44100 Hz with 16 bits and 2 channels are
    // 22050 samples of 4 bytes, or 88200 bytes. Under 8 bits a sample the block size is 0 and
    // nothing is made.
    if (blockSize <= 0 || !(samples >= 0 && samples * blockSize < largestData)) return {};
    std::string header;
    appendNumber(header, 1, 2);  // uncompressed
    appendNumber(header, channels, 2);
    appendNumber(header, samplesPerSecond, 4);
    appendNumber(header, samplesPerSecond * blockSize, 4);
    appendNumber(header, blockSize, 2);
    appendNumber(header, bitsPerSample, 2);
    appendNumber(header, 0, 2);  // no more fields
    AudioData data{{0, duration}, {header.begin(), header.end()}};
    // The fraction of a sample is cut off before multiplying, so the data end with a whole block.
    data.bytes.resize(header.size() + static_cast<std::int64_t>(samples) * blockSize);
    return data;
}

void SetTimeData(MediaTime& data, double timeStamp, double duration) {
    data.timeStamp = timeStamp;
    if (duration >= 0) data.duration = duration;
}

Frame TransformVideoData(const VideoFormat& format, const Ref<IKwMediaData>& source) {
    return frameWith(VideoDataToBitmap(source), format);
}

Frame TransformVideoData(int width, int height, const Ref<IKwMediaData>& source) {
    return TransformVideoData({width, height, width, height}, source);
}

Frame VideoDataToBGRAVideoData(const Ref<IKwMediaData>& source) {
    return TransformVideoData(formatOf(source.as<IKwUncompressedVideoFrame>()), source);
}

DorvUTILS::ImageSafeArray VideoDataToByteArray(const Ref<IKwMediaData>& source) {
    return DorvUTILS::BitmapToSafeArray(VideoDataToBitmap(source));
}

Frame ByteArrayToVideoData(std::span<const std::uint8_t> bytes, int width, int height, std::int32_t colorSpace) {
    const VideoFormat format{width, height, width, height, colorSpace};
    // Must come before the count below, which an empty span would fail.
    if (bytes.empty()) return newFrame(format);
    // The count must match exactly, unlike in SafeArrayToBitmap(), which takes surplus bytes.
    if (width <= 0 || height <= 0 || bytes.size() != std::size_t{4} * width * height) return {};
    return frameWith(QImage(bytes.data(), width, height, QImage::Format_ARGB32).mirrored(), format);
}

QImage VideoDataToBitmap(const Ref<IKwMediaData>& source) {
    const Frame frame = source.as<IKwUncompressedVideoFrame>();
    // The top bit isn't compared, so 0x40 and 0x80000040 both pass.
    if (!frame || (frame->ColorSpace() & 0x7FFFFFFF) != 0x40) return {};
    const std::int64_t width = frame->Width(), height = frame->Height(), stride = frame->Stride(0);
    const std::span<std::uint8_t> pixels = frame->Buffer();
    // A QImage of this format needs rows that begin at multiples of four bytes. The 64-bit numbers
    // keep the product from overflowing.
    const bool isWhole = stride >= 4 * width && stride % 4 == 0 && std::int64_t(pixels.size()) >= stride * height;
    if (width <= 0 || height <= 0 || !isWhole) return {};
    // The picture gets a reference of its own to the frame, and the cleanup function drops it when
    // the last QImage that shares these pixels goes. Without it the buffer could vanish under the
    // picture.
    return QImage(
        pixels.data(), width, height, stride, QImage::Format_ARGB32,
        [](void* kept) { delete static_cast<Frame*>(kept); }, new Frame(frame));
}

Frame BitmapToVideoData(const QImage& bitmap, std::int32_t colorSpace, bool keepsAlpha) {
    // RGB32 sets each alpha byte to 0xFF, so the frame is opaque unless `keepsAlpha` is set.
    const QImage pixels = bitmap.convertToFormat(keepsAlpha ? QImage::Format_ARGB32 : QImage::Format_RGB32);
    return frameWith(pixels, {bitmap.width(), bitmap.height(), bitmap.width(), bitmap.height(), colorSpace});
}

// Only the size and aspect ratio of the source count; its pixels and colour space aren't read.
Frame FillMediaDataByColor(std::uint32_t color, const Ref<IKwMediaData>& source) {
    const Frame frame = newFrame(formatOf(source.as<IKwUncompressedVideoFrame>()));
    if (!frame) return {};
    const std::span<std::uint8_t> pixels = frame->Buffer();
    // 0x80102030 becomes the bytes 10 20 30 80: the shift brings a channel down to the low eight
    // bits, and the assignment drops what is above them.
    for (std::size_t index = 0; index < pixels.size(); ++index) {
        constexpr int channels[] = {16, 8, 0, 24};  // where blue, green, red and alpha stand in the colour
        pixels[index] = color >> channels[index % 4];
    }
    return frame;
}

}  // namespace folioport::VS3
