#pragma once

#include <QImage>
#include <cstdint>
#include <span>
#include <vector>

#include "app/util/images.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

// Pictures and sound as the components take them. Where a call can't make what it should, the answer is empty.

namespace folioport::VS3 {

using Frame = Ref<IKwUncompressedVideoFrame>;

struct VideoFormat {
    int width = 0, height = 0;
    int aspectRatioX = 0, aspectRatioY = 0;
    std::int32_t colorSpace = IKwUncompressedVideoFrame::bgra;
};

/// When data are played and how long, in milliseconds.
struct MediaTime {
    double timeStamp = 0, duration = 0;
};

/// Uncompressed sound: 18 bytes that tell its format, then the samples.
struct AudioData : MediaTime {
    std::vector<std::uint8_t> bytes;
};

/// A transparent frame.
Frame CreateVideoData(int width, int height, int aspectRatioX, int aspectRatioY);
/// Silence.
AudioData CreateAudioData(int samplesPerSecond, int bitsPerSample, int channels, double duration);
/// A negative duration changes only the time.
void SetTimeData(MediaTime& data, double timeStamp, double duration);

/// A new frame with the picture of another, scaled where the sizes differ.
Frame TransformVideoData(const VideoFormat& format, const Ref<IKwMediaData>& source);
Frame TransformVideoData(int width, int height, const Ref<IKwMediaData>& source);
Frame VideoDataToBGRAVideoData(const Ref<IKwMediaData>& source);

DorvUTILS::ImageSafeArray VideoDataToByteArray(const Ref<IKwMediaData>& source);
/// Without bytes the frame is transparent; else there must be as many as it holds.
Frame ByteArrayToVideoData(std::span<const std::uint8_t> bytes, int width, int height,
                           std::int32_t colorSpace = IKwUncompressedVideoFrame::bgra);

/// The frame's own pixels, without a copy; it lives as long as they are used.
QImage VideoDataToBitmap(const Ref<IKwMediaData>& source);
Frame BitmapToVideoData(const QImage& bitmap, std::int32_t colorSpace = IKwUncompressedVideoFrame::bgra,
                        bool keepsAlpha = false);

/// A frame like the source in one colour, 0xAABBGGRR.
Frame FillMediaDataByColor(std::uint32_t color, const Ref<IKwMediaData>& source);

}  // namespace folioport::VS3
