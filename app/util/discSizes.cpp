/*
 * Estimates disc sizes from bit rates and bit rates from sizes, by adding or taking off what the
 * disc format needs around the streams. The functions of a pair undo each other except for the
 * fraction lost in the whole-number bit rate, so a change to a term in one belongs in the other
 * too. A bit rate comes out negative when the sound alone overfills the size.
 */
#include "app/util/discSizes.h"

namespace folioport::VS3 {
namespace {

constexpr double sectorSize = 2048;
constexpr double dvdPayload = 2012;  // of a sector

// A Blu-ray disc has packets of 192 bytes with 184 of payload; each frame has 20 bytes of its own before it.
constexpr double packetSize = 192, packetPayload = 184, frameHeader = 20;
constexpr double bluRayTables = 1.002;  // what the disc needs beside the streams

double bluRayBytesPerSecond(double frameSize, double framesPerSecond) {
    // The quotient isn't rounded, and one whole packet is added to it: a frame of 1820 bytes gives
    // 1840 / 184 + 1 = 11 packets, or 2112 bytes.
    return ((frameSize + frameHeader) / packetPayload + 1) * packetSize * framesPerSecond;
}

double bluRayBytesPerSecond(const BluRayAudio& audio) {
    constexpr int framesPerSecond = 200, samplesPerFrame = 240;
    const std::int64_t bits = audio.bitsPerSample == 20 ? 24 : audio.bitsPerSample;
    // 16 bits, 2 channels and 48000 samples per second give 960 bytes a frame. `bits` is 64 bits
    // wide because the product can exceed an int.
    const std::int64_t frameSize = bits * audio.channels * audio.samplesPerSecond * samplesPerFrame / 8 / 48000;
    return bluRayBytesPerSecond(frameSize, framesPerSecond);
}

}  // namespace

double EstimateDVDSize(double videoBitrate, double audioBitrate, int sectors, double duration) {
    // At 8048000 bits per second in all and 15 sectors, one second takes 1024000 + 2048 bytes.
    return duration * 0.001 * ((videoBitrate + audioBitrate) * sectorSize / dvdPayload / 8 + sectors * sectorSize / 15);
}

std::int64_t EstimateDVDVideoBitrate(double size, int sectors, double duration, double audioBitrate) {
    if (duration <= 0) return 0;
    return (size * 1000 / duration - sectors * sectorSize / 15) * 8 * dvdPayload / sectorSize - audioBitrate;
}

double EstimateBluRaySize(double videoBitrate, double frameRate, const BluRayAudio& audio, double duration) {
    const double video = bluRayBytesPerSecond(videoBitrate / frameRate / 8, frameRate);
    return (video + bluRayBytesPerSecond(audio)) * bluRayTables * duration * 0.001;
}

std::int64_t EstimateBluRayVideoBitrate(double size, double duration, double frameRate, const BluRayAudio& audio) {
    if (duration <= 0 || frameRate <= 0) return 0;
    // Undoes EstimateBluRaySize() from the outside in: first the tables, then the sound, then
    // packets and frame headers.
    const double video = size * 1000 / duration / bluRayTables - bluRayBytesPerSecond(audio);
    return ((video / packetSize / frameRate - 1) * packetPayload - frameHeader) * frameRate * 8;
}

}  // namespace folioport::VS3
