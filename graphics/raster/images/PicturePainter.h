#pragma once

#include <stop_token>
#include <vector>

#include "graphics/raster/pixels/SPixelPipe.h"
#include "graphics/raster/shapes/SScanner.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// Paints one picture through a pipe that is prepared for it, and works only on what lies within a box.
///
/// An upright picture is scaled straight into the pipe. Any other is painted in tiles: the part that a tile shows is
/// scaled to about the size of the pixels, and then sampled. So memory never follows the picture's size.
class PicturePainter {
public:
    /// The matrix leads from the unit square to pixels, and has an inverse. A stop request ends the painting.
    PicturePainter(const Picture& picture, const Matrix& matrix, SPixelPipe& pipe, std::stop_token stop,
                   const Workload& work);

    /// The pixels that it may paint.
    PixelBox box() const;
    void paint(const PixelBox& visible, SScanner& scanner);

private:
    void paintUpright(const PixelBox& visible);
    void paintTile(const PixelBox& tile, SScanner& scanner);
    void scaleWindow();
    void sample(const Span& span);
    Rgba interpolated(Point place) const;
    /// Beyond the window its border holds.
    const Rgba* scaledRow(std::int32_t y) const {
        const std::size_t row = std::clamp(y, window_.top, window_.bottom - 1) - window_.top;
        return scaled_.data() + row * window_.width();
    }
    std::size_t scaledColumn(std::int32_t x) const {
        return std::clamp(x, window_.left, window_.right - 1) - window_.left;
    }
    void put(const Span& span, const Rgba* colors);

    const Picture& picture_;
    Matrix matrix_;
    SPixelPipe& pipe_;
    std::stop_token stop_;
    Workload work_;

    PixelBox scaledBox_;  // of the whole scaled picture
    Matrix toScaled_;     // from the target's pixels
    bool interpolates_ = false;
    PixelBox window_;  // the part of the scaled picture that is at hand
    std::vector<Rgba> scaled_;
    std::vector<Rgba> colors_;
    std::vector<std::uint8_t> coverage_;
};

}  // namespace folioport::graphics
