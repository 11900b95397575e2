/*
 * Reads picture and visual brushes and works out where their tiles lie. A tile's place is a chain
 * of matrices from the viewbox over the unit square and the tile to what is filled, and takeMask
 * compares such places to see whether a mask fits a picture.
 */
#include "components/xps/brushes/TileBrush.h"

#include "components/xps/markup/values.h"
#include "graphics/pictures/PictureInfo.h"
#include "platform/text/utf8.h"

namespace folioport::xps {
namespace {

/// Of "{ColorConvertedBitmap picture profile}" the picture.
std::string_view addressOfPicture(std::string_view source) {
    source = trim(source);
    if (!source.starts_with('{')) return source;
    // In "{ColorConvertedBitmap a.png b.icc}" `blank` is the space before a.png, and the cut at
    // the next space or brace leaves "a.png".
    const std::size_t word = source.find_first_not_of("{ "), blank = source.find(' ', word);
    if (blank == source.npos) return {};
    source = trim(source.substr(blank));
    return source.substr(0, source.find_first_of(" }"));
}

Box naturalBoxOf(const Picture& picture) {
    graphics::Resolution resolution = graphics::pictureInfo(picture.bytes)->resolution;
    // Without a resolution a pixel counts as one unit; 300 pixels at 150 per inch make 2 inches.
    if (!resolution.isKnown()) resolution = {unitsPerInch, unitsPerInch};
    return {0, 0, picture.width * unitsPerInch / resolution.x, picture.height * unitsPerInch / resolution.y};
}

void readPicture(TileBrush& tiles, const Element& brush, Package& package) {
    const auto part = package.find(brush.scope.part, addressOfPicture(valueOf(brush.node, "ImageSource")));
    // A picture that isn't found stays null, and read() then answers nothing for an ImageBrush.
    if (!part) return;
    tiles.picturePart = *part;
    tiles.picture = package.picture(*part, *brush.scope.load);
    if (tiles.picture) tiles.pictureBox = naturalBoxOf(*tiles.picture);
}

/// From the unit square into the coordinates of what is filled.
Matrix placeOfPicture(const TileBrush& tiles) { return Matrix::onto(tiles.pictureBox).then(tiles.placeOfTile(0, 0)); }

bool lieAlike(const Matrix& one, const Matrix& other) {
    constexpr double tolerance = 0.005;  // of the picture's size, since resolutions are rounded
    const auto toOther = other.inverse();
    if (!toOther) return false;
    const auto agreeIn = [&](Point corner) {
        const Point gap = (*toOther)(one(corner)) - corner;
        return std::hypot(gap.x, gap.y) < tolerance;
    };
    // Three corners settle an affine matrix, so the fourth needs no test.
    return agreeIn({0, 0}) && agreeIn({1, 0}) && agreeIn({0, 1});
}

}  // namespace

std::optional<TileBrush> TileBrush::read(const Element& brush, Package& package) {
    const std::string_view mode = valueOf(brush.node, "TileMode");
    TileBrush tiles{.node = brush.node,
                    .viewbox = boxOf(brush.node, "Viewbox"),
                    .viewport = boxOf(brush.node, "Viewport"),
                    .transform = readTransform(brush.property("Transform")),
                    .opacity = opacityOf(brush.node),
                    .repeats = mode == "Tile" || mode.starts_with("Flip"),
                    .flipsAcross = mode == "FlipX" || mode == "FlipXY",
                    .flipsDown = mode == "FlipY" || mode == "FlipXY",
                    .visual = brush.property("Visual").element};
    if (brush.is("ImageBrush")) readPicture(tiles, brush, package);
    // placeOfTile divides by the viewbox's size, so an empty one must not pass.
    if (tiles.viewbox.isEmpty() || tiles.viewport.isEmpty() || !(tiles.picture || tiles.visual.node))
        return std::nullopt;
    return tiles;
}

Matrix TileBrush::placeOfTile(double column, double row) const {
    Box tile{viewport.x + column * viewport.width, viewport.y + row * viewport.height, viewport.width, viewport.height};
    // A negative width from the right edge mirrors the tile in its own place: with a viewport from
    // 0 to 10, column 1 runs from 20 to 10. Comparing with != 0 also catches odd negative columns,
    // whose remainder is -1.
    if (flipsAcross && std::fmod(column, 2) != 0) tile = {tile.right(), tile.y, -tile.width, tile.height};
    if (flipsDown && std::fmod(row, 2) != 0) tile = {tile.x, tile.bottom(), tile.width, -tile.height};
    return Matrix::translation(-viewbox.x, -viewbox.y)
        .then(Matrix::scaling(1 / viewbox.width, 1 / viewbox.height))
        .then(Matrix::onto(tile))
        .then(transform);
}

bool TileBrush::takeMask(const TileBrush& mask, const Matrix& fromMask, Package& package, Workload& load) {
    if (!picture || !mask.picture || !lieAlike(placeOfPicture(*this), placeOfPicture(mask).then(fromMask)))
        return false;
    auto masked = package.maskedPicture(picturePart, mask.picturePart, load);
    if (!masked) return false;
    // Nothing is changed before the masked picture exists, so after false the caller can still
    // apply the mask another way. picturePart goes on naming the unmasked picture, so a brush
    // should take one mask at most.
    picture = std::move(masked);
    opacity *= mask.opacity;
    return true;
}

}  // namespace folioport::xps
