#pragma once

#include <memory>
#include <stop_token>

#include "graphics/drawing/DrawingState.h"
#include "graphics/raster/images/ScaledAxis.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// Gives rows of a scaled picture, with a mask as alpha. Of the picture it reads only what they need, a row at a time.
/// Colours are weighed by their alpha. Of a stencil only the alpha counts.
class PictureScaler {
public:
    /// The picture isn't a `file`, and both placements want at least one pixel. After a stop request the rows are
    /// wrong.
    PictureScaler(const Picture& picture, const Picture* mask, const ScaledAxis::Placement& across,
                  const ScaledAxis::Placement& down, std::stop_token stop);

    static bool isOpaque(const Picture& picture) {
        return !picture.mask && picture.format != Picture::rgba && picture.format != Picture::stencil;
    }

    /// Index 0 is the first wanted row. It holds until the next call.
    std::span<const Rgba> row(std::size_t index);
    /// Of all rows, in nanoseconds.
    double cost() const;

private:
    const std::uint8_t* sourceRow(std::int32_t y);
    const std::uint8_t* withMaskAsAlpha(const std::uint8_t* samples, std::int32_t y);
    const std::uint8_t* maskRow(std::int32_t y);
    void sumRows(const ScaledAxis::Sources& rows);
    template <std::size_t channels>
    void sumColumns();
    void scaleRow(const ScaledAxis::Sources& rows);
    void applyMask(std::span<const Rgba> mask);

    const Picture& picture_;
    const Picture* mask_;
    std::stop_token stop_;
    ScaledAxis across_, down_;
    std::size_t sourceWidth_;  // of the columns that are read
    bool weighedByMask_;
    std::size_t channels_;                       // of a source row
    std::unique_ptr<PictureScaler> maskScaler_;  // for a mask of another size
    std::vector<std::uint8_t> widened_, shares_, masked_;
    std::vector<std::uint32_t> sums_;
    std::vector<Rgba> colors_;
    std::int32_t repeatedRow_ = -1;  // the source row that `colors_` are made of alone
};

}  // namespace folioport::graphics
