/*
 * Paints a picture under a matrix into a pixel pipe, row by row. An upright picture is scaled
 * straight to the target's rows. Any other is painted in tiles: paintTile() finds the window of
 * the scaled picture that a tile needs, scaleWindow() fills scaled_ with it, and sample() picks
 * colours from there for the scanner's spans. So toScaled_, scaledBox_ and interpolates_ must be
 * set before the first tile, and window_ before scaleWindow(). Both ways end in put(), and a stop
 * request ends them early without an error.
 */
#include "graphics/raster/images/PicturePainter.h"

#include "graphics/raster/images/PictureScaler.h"
#include "graphics/raster/pixels/bytes.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::graphics {
namespace {

constexpr std::int32_t tileSize = 256;
constexpr Box unitSquare{0, 0, 1, 1};

/// Moves both edges to the nearest pixel boundary, with at least one pixel between them.
void roundEdges(double& origin, double& extent) {
    // Halves round up below zero too, unlike with std::round: edges at -0.5 and 0.5 go to 0 and 1,
    // still one pixel apart.
    const auto nearest = [](double edge) { return std::floor(edge + 0.5); };
    const double start = nearest(origin), end = nearest(origin + extent);
    if (start == end) {
        // From 3.6 with extent 0.3 both edges round to 4; the middle, 3.75, picks pixel 3, so the
        // result is 3 and 1. From 3.9 with extent -0.3 it is 4 and -1, the same pixel run
        // backwards.
        origin = std::floor(origin + extent / 2) + (extent < 0);
        extent = std::copysign(1.0, extent);
    } else {
        origin = start;
        extent = end - start;
    }
}

Matrix withRoundedEdges(Matrix matrix) {
    if (!keepsUpright(matrix)) return matrix;
    // After a quarter turn the sides lie in b and c. The weaker pair becomes exactly 0, since
    // paint() compares b and c with 0.
    const bool turned = std::abs(matrix.b) + std::abs(matrix.c) > std::abs(matrix.a) + std::abs(matrix.d);
    roundEdges(matrix.e, turned ? matrix.c : matrix.a);
    roundEdges(matrix.f, turned ? matrix.b : matrix.d);
    (turned ? matrix.a : matrix.b) = 0;
    (turned ? matrix.d : matrix.c) = 0;
    return matrix;
}

/// The length to scale a side to, of which one pixel of the target spans the share `gradient`. Beyond twofold it stays,
/// since its pixels are only repeated; but those of a mask with another length have other borders.
std::int32_t scaledLength(std::int32_t length, std::int32_t lengthOfMask, Point gradient) {
    // A gradient of 0.004 means that 250 pixels of the target span the side.
    const double extent = std::round(1 / lengthOf(gradient));
    const bool isScaled = length != lengthOfMask || ScaledAxis::isInterpolated(length, extent);
    return isScaled ? std::max(pixelAt(extent), 1) : length;
}

}  // namespace

PicturePainter::PicturePainter(const Picture& picture, const Matrix& matrix, SPixelPipe& pipe, std::stop_token stop,
                               const Workload& work)
    : picture_(picture), matrix_(withRoundedEdges(matrix)), pipe_(pipe), stop_(std::move(stop)), work_(work) {}

PixelBox PicturePainter::box() const {
    const Box bounds = boundsInPixels(Path::rectangle(unitSquare), matrix_).value_or(Box());
    return PixelBox::coveredBy(bounds);
}

void PicturePainter::paint(const PixelBox& visible, SScanner& scanner) {
    if (matrix_.b == 0 && matrix_.c == 0) return paintUpright(visible);

    const Matrix toUnit = matrix_.inverse().value_or(Matrix());
    const Point acrossGradient{toUnit.a, toUnit.c}, downGradient{toUnit.b, toUnit.d};
    const Picture& mask = picture_.mask ? *picture_.mask : picture_;
    scaledBox_ = {0, 0, scaledLength(picture_.width, mask.width, acrossGradient),
                  scaledLength(picture_.height, mask.height, downGradient)};
    toScaled_ = toUnit.then(Matrix::onto(scaledBox_.area()));
    // Interpolation needs a slanted matrix and the consent of both axes; after a quarter turn the
    // nearest pixel is taken.
    interpolates_ = !keepsUpright(matrix_) &&
                    ScaledAxis::isInterpolated(scaledBox_.width(), 1 / lengthOf(acrossGradient)) &&
                    ScaledAxis::isInterpolated(scaledBox_.height(), 1 / lengthOf(downGradient));
    for (std::int32_t top = visible.top; top < visible.bottom; top += tileSize) {
        for (std::int32_t left = visible.left; left < visible.right; left += tileSize) {
            paintTile(visible.intersection({left, top, left + tileSize, top + tileSize}), scanner);
        }
    }
}

void PicturePainter::paintUpright(const PixelBox& visible) {
    PictureScaler scaler(picture_, picture_.mask.get(), {matrix_.e, matrix_.a, visible.left, visible.right},
                         {matrix_.f, matrix_.d, visible.top, visible.bottom}, stop_);
    work_.count(scaler.cost());
    for (std::int32_t y = visible.top; y < visible.bottom; ++y) {
        const std::span<const Rgba> colors = scaler.row(y - visible.top);
        // Tested after the row is made, so that it isn't painted once a stop is seen.
        if (stop_.stop_requested()) return;
        put({visible.left, y, visible.width()}, colors.data());
    }
}

void PicturePainter::paintTile(const PixelBox& tile, SScanner& scanner) {
    // One pixel wider on each side, since interpolation reaches for neighbours beyond the tile's
    // own area.
    window_ = PixelBox::touchedBy(grown(toScaled_.around(tile.area()), 1)).intersection(scaledBox_);
    if (window_.isEmpty() || stop_.stop_requested()) return;
    scaleWindow();
    scanner.start(Path::rectangle(unitSquare), matrix_, 1, FillRule::nonZero, tile, keepsUpright(matrix_));
    while (scanner.nextRow()) {
        for (const Span& span : scanner.spans()) sample(span);
    }
}

void PicturePainter::scaleWindow() {
    // The scaler gets the whole extent and the window as a range of it, so that a pixel has the
    // same place whichever tile asks.
    const Box whole = scaledBox_.area();
    PictureScaler scaler(picture_, picture_.mask.get(), {0, whole.width, window_.left, window_.right},
                         {0, whole.height, window_.top, window_.bottom}, stop_);
    work_.count(scaler.cost());
    scaled_.clear();
    for (std::int32_t row = 0; row < window_.height(); ++row) {
        const std::span<const Rgba> colors = scaler.row(row);
        scaled_.insert(scaled_.end(), colors.begin(), colors.end());
    }
}

void PicturePainter::sample(const Span& span) {
    constexpr double costOfSample = 4, costOfInterpolation = 25;
    work_.count((interpolates_ ? costOfInterpolation : costOfSample) * span.length);
    colors_.resize(span.length);
    Point place = toScaled_({span.x + 0.5, span.y + 0.5});
    for (Rgba& color : colors_) {
        color = interpolates_ ? interpolated(place) : scaledRow(pixelAt(place.y))[scaledColumn(pixelAt(place.x))];
        // One pixel to the right adds the matrix's a and b, which saves transforming each centre
        // afresh.
        place = place + Point{toScaled_.a, toScaled_.b};
    }
    put(span, colors_.data());
}

/// Between the four pixels around the place, each weighed by its alpha.
Rgba PicturePainter::interpolated(Point place) const {
    // Pixel centres lie at halves. Place 3.2 is between the centres of pixels 2 and 3; less 0.5 it
    // is 2.7, so x is 2 and its right neighbour weighs 0.7.
    const std::int32_t x = pixelAt(place.x - 0.5), y = pixelAt(place.y - 0.5);
    const std::uint32_t right = byteOfShare(place.x - 0.5 - x), lower = byteOfShare(place.y - 0.5 - y);
    std::uint32_t red = 0, green = 0, blue = 0, alpha = 0;
    const auto add = [&](Rgba color, std::uint32_t share) {
        // With fullByte as 255, the weights add up to at most 255 * 255 * 255 = 16,581,375. Times
        // a colour of 255 that is 4,228,250,625, which still fits 32 unsigned bits.
        const std::uint32_t weight = share * color.alpha;
        red += weight * color.red;
        green += weight * color.green;
        blue += weight * color.blue;
        alpha += weight;
    };
    const Rgba *const upperRow = scaledRow(y), *const lowerRow = scaledRow(y + 1);
    const std::size_t column = scaledColumn(x), nextColumn = scaledColumn(x + 1);
    add(upperRow[column], (fullByte - right) * (fullByte - lower));
    add(upperRow[nextColumn], right * (fullByte - lower));
    add(lowerRow[column], (fullByte - right) * lower);
    add(lowerRow[nextColumn], right * lower);
    const auto divided = [](std::uint32_t sum, float factor) { return static_cast<std::uint8_t>(sum * factor + 0.5f); };
    // Where the four pixels are fully transparent the sums are 0, and the 1 avoids a division by
    // zero.
    const float byAlpha = 1.0f / std::max(alpha, 1u);
    return {divided(red, byAlpha), divided(green, byAlpha), divided(blue, byAlpha),
            divided(alpha, 1.0f / (fullByte * fullByte))};
}

void PicturePainter::put(const Span& span, const Rgba* colors) {
    // A stencil gives the pipe no colours: its alpha is multiplied with the span's coverage, and
    // the product goes on as the new coverage.
    if (picture_.format != Picture::stencil) return pipe_.paint(span, colors, PictureScaler::isOpaque(picture_));
    coverage_.resize(span.length);
    std::ranges::transform(colors, colors + span.length, coverage_.begin(), &Rgba::alpha);
    pipe_.paint(
        {span.x, span.y, span.length, multiplyShares(coverage_.data(), span.coverage, span.length, coverage_.data())});
}

}  // namespace folioport::graphics
