#pragma once

#include <cstdint>

// How much room a film takes on a disc: sizes in bytes, bit rates in bits per second, durations in milliseconds. Each
// bit rate is the inverse of its size; 0 where there is no duration.

namespace folioport::VS3 {

/// `sectors` more, of 2048 bytes each, come with every 15 seconds.
double EstimateDVDSize(double videoBitrate, double audioBitrate, int sectors, double duration);
std::int64_t EstimateDVDVideoBitrate(double size, int sectors, double duration, double audioBitrate);

/// The sound is uncompressed.
struct BluRayAudio {
    int bitsPerSample = 16, channels = 2, samplesPerSecond = 48000;
};

double EstimateBluRaySize(double videoBitrate, double frameRate, const BluRayAudio& audio, double duration);
std::int64_t EstimateBluRayVideoBitrate(double size, double duration, double frameRate, const BluRayAudio& audio);

}  // namespace folioport::VS3
