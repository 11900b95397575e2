/*
 * Holds the page's layer with the layers opened above it, and counts the bytes they take. A push
 * refuses a layer that would pass the bound, and otherwise lets it inherit matrix and manner from
 * the layer below; a pop gives the bytes back. The page itself isn't counted. The counter is
 * shared with the soft masks, which may outlive the stack.
 */
#include "components/pdfreader/devices/raster/LayerStack.h"

namespace folioport::pdfreader {
namespace {

constexpr std::size_t mostBytesOfPixel = 4;

/// Of its memory, in nanoseconds. Where all layers together are large, the system takes it back each time, and gives a
/// fresh piece.
double costOfLayer(double pixels, double pixelsOfAll) {
    // A million pixels cost 52000 with little else open, but 10002000 once all layers pass two
    // million pixels.
    constexpr double ofAny = 2000, ofPixel = 0.05, ofFreshPixel = 10, mostKeptPixels = 2e6;
    return ofAny + (pixelsOfAll > mostKeptPixels ? ofFreshPixel : ofPixel) * pixels;
}

std::size_t bytesOfLayer(std::size_t width, std::size_t height) { return width * height * mostBytesOfPixel; }

}  // namespace

void LayerStack::beginPage(graphics::SBitmap bitmap, RasterLayer::Manner manner) {
    while (layers_.size() > 1) pop();
    layers_.clear();
    layers_.push_back(std::make_unique<RasterLayer>(std::move(bitmap), Matrix(), std::move(manner)));
}

RasterLayer* LayerStack::push(std::int32_t width, std::int32_t height, const Matrix& toPixels,
                              graphics::SColorMode mode, bool withAlpha) {
    // The signs are tested first, as a negative side would turn into a huge unsigned size.
    if (width <= 0 || height <= 0 || *usedBytes_ + bytesOfLayer(width, height) > capacity) return nullptr;
    const double pixels = 1.0 * width * height;
    top().manner().work.count(costOfLayer(pixels, pixels + 1.0 * *usedBytes_ / mostBytesOfPixel));
    layers_.push_back(std::make_unique<RasterLayer>(graphics::SBitmap(width, height, 1, mode, withAlpha),
                                                    top().toPixels().then(toPixels), top().manner()));
    *usedBytes_ += bytesOfLayer(width, height);
    return &top();
}

RasterLayer* LayerStack::push(const graphics::PixelBox& place, graphics::SColorMode mode, bool withAlpha) {
    // Shifts the box's corner to pixel 0, 0 of the new layer.
    RasterLayer* layer =
        push(place.width(), place.height(), Matrix::translation(-place.left, -place.top), mode, withAlpha);
    if (layer) layer->place = place;
    return layer;
}

std::unique_ptr<RasterLayer> LayerStack::pop() {
    std::unique_ptr<RasterLayer> layer = std::move(layers_.back());
    layers_.pop_back();
    *usedBytes_ -= bytesOfLayer(layer->bitmap().width(), layer->bitmap().height());
    return layer;
}

void LayerStack::count(graphics::SoftMask& mask) {
    // One byte for each pixel, unlike the four that a layer is charged.
    const std::size_t bytes = std::size_t{1} * mask.bitmap->width() * mask.bitmap->height();
    *usedBytes_ += bytes;
    // The new pointer leads to the same bitmap, but its deleter keeps the former owner alive and
    // lowers the counter once the last copy of the mask is gone.
    mask.bitmap = {mask.bitmap.get(), [kept = mask.bitmap, used = usedBytes_, bytes](const void*) { *used -= bytes; }};
}

}  // namespace folioport::pdfreader
