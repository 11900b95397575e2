/*
 * Collects the rows that a decoder delivers from top to bottom, as they are or averaged into a
 * smaller frame. begin() must come first, since it fixes both sizes and the map of columns. Each
 * addRow() then adds to the sums, and endReducedRow() turns them into a row of the frame once its
 * last source row is in. finish() moves the frame out, so it is good for one call.
 */
#include "graphics/pictures/decoders/FrameBuilder.h"

#include <algorithm>
#include <cmath>

#include "platform/memory/largeBuffers.h"

namespace folioport::graphics {

namespace {

constexpr int pixelSize = 4;

std::int32_t reduced(std::int64_t length, std::int32_t wanted) {
    return static_cast<std::int32_t>(wanted > 0 ? std::min<std::int64_t>(length, wanted) : length);
}

}  // namespace

// Dividing avoids a product that could overflow; for whole numbers above zero, width > most /
// height holds exactly when width * height > most.
void checkPictureSize(std::int64_t width, std::int64_t height, std::int64_t mostPixels) {
    if (width <= 0 || height <= 0) throw pictureFailure("it has no pixels");
    if (width > mostPixels / height) throw pictureFailure("it is too large");
}

void FrameBuilder::begin(std::int64_t width, std::int64_t height) {
    checkPictureSize(width, height);
    width_ = width;
    height_ = height;
    frame_.width = reduced(width, wanted_.width);
    frame_.height = reduced(height, wanted_.height);
    // 20000 x 12500 pixels give a scale of 0.632 and a frame of 12649 x 7905.
    if (const double scale = std::sqrt(1.0 * mostKeptPixels / frame_.width / frame_.height); scale < 1) {
        frame_.width = std::max(static_cast<std::int32_t>(frame_.width * scale), 1);
        frame_.height = std::max(static_cast<std::int32_t>(frame_.height * scale), 1);
    }
    const std::size_t size = std::size_t{pixelSize} * frame_.width * frame_.height;
    reserveLarge(frame_.pixels, size);
    if (frame_.width == width && frame_.height == height) return;
    columns_.resize(width);
    for (std::int64_t x = 0; x < width; ++x) columns_[x] = static_cast<std::int32_t>(x * frame_.width / width);
    sums_.resize(frame_.width);
}

void FrameBuilder::addRow(const std::uint8_t* pixels) {
    if (stop_.stop_requested()) throw Cancelled();
    if (row_ == height_) return;
    ++row_;
    if (columns_.empty()) {
        frame_.pixels.insert(frame_.pixels.end(), pixels, pixels + pixelSize * width_);
        return;
    }
    // Transparent pixels have no colour to give.
    for (const std::int32_t column : columns_) {
        Sum& sum = sums_[column];
        const std::uint32_t alpha = pixels[3];
        sum.red += alpha * pixels[0];
        sum.green += alpha * pixels[1];
        sum.blue += alpha * pixels[2];
        sum.alpha += alpha;
        ++sum.count;
        pixels += pixelSize;
    }
    // True when the next source row belongs to another row of the frame. From 10 rows to 4 that
    // happens after rows 3, 5, 8 and 10; the last source row always ends one.
    if (row_ * frame_.height / height_ != (row_ - 1) * frame_.height / height_) endReducedRow();
}

void FrameBuilder::endReducedRow() {
    for (Sum& sum : sums_) {
        // One division in place of four.
        const double share = 1.0 / static_cast<double>(std::max<std::uint64_t>(sum.alpha, 1));
        for (const std::uint64_t color : {sum.red, sum.green, sum.blue})
            frame_.pixels.push_back(static_cast<std::uint8_t>(static_cast<double>(color) * share + 0.5));
        // The count is never 0: the frame is at most as wide as the source, so each of its columns
        // gets a pixel.
        frame_.pixels.push_back(static_cast<std::uint8_t>(sum.alpha / sum.count));
        sum = {};
    }
}

Frame FrameBuilder::finish() {
    if (row_ != height_ || height_ == 0) throw pictureFailure("it breaks off");
    return std::move(frame_);
}

}  // namespace folioport::graphics
