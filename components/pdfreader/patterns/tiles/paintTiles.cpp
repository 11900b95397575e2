/*
 * Fills the clip with copies of a pattern's cell in one of two ways. When many copies reach into
 * the view and the device can handle it, the cell is painted once into a texture, which is cached
 * and then repeated as a paint. Otherwise, or when the device has no room for the cell, its
 * content is run again for each copy. Both ways start from the state that enterPattern sets up,
 * and both run the content through runCell.
 */
#include "components/pdfreader/patterns/tiles/paintTiles.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/patterns/tiles/TilePaint.h"

namespace folioport::pdfreader {
namespace {

constexpr double fewTiles = 9;
constexpr double fewLargeTiles = 64;
constexpr double mostTilesAcross = 100;  // that are run one by one
constexpr std::int64_t texelsOfWorkUnit = 4;

/// The copies of a cell, along one axis, that reach into a view.
struct TileRun {
    double first;  // its offset, in the pattern's space
    double step;
    double count;

    // For a cell from 0 to 10 with a step of 10 and a view from 0 to 100, the first copy is number
    // 0 and the last number 9, so the count is 10. Without the slack the copies at -10 and 100,
    // which only touch the view, would be added.
    static TileRun of(double cellStart, double cellEnd, double step, double viewStart, double viewEnd) {
        constexpr double slack = 1e-6;  // a copy that only touches the view doesn't count
        const double first = std::ceil((viewStart - cellEnd) / step + slack);
        const double count = std::floor((viewEnd - cellStart) / step - slack) - first + 1;
        return {first * step, step, count > 0 ? count : 0};
    }
    /// Of too many, only every n-th.
    TileRun thinned() const {
        // A count of 250 gives a stride of 3 and 84 copies. A count of 0 makes the new count NaN;
        // the loops' comparison with it fails at once, so nothing is run.
        const double stride = std::ceil(count / mostTilesAcross);
        return {first, step * stride, std::ceil(count / stride)};
    }
};

/// Gives the state what every cell begins with.
void enterPattern(GrState& state, const GrTilingPattern& pattern) {
    // The opacity of the fill is left alone here, because runTiles still has to read it.
    state.fill.setColor(pattern.uncolored ? state.fill.color : 0);
    if (!pattern.uncolored) state.fill.space = &GrColorSpace::deviceGray();
    state.stroke = state.fill;
    state.colorsFixed = pattern.uncolored;
    state.line = {};
    state.text = {};
}

void runCell(GrInterpreter& interpreter, const GrTilingPattern& pattern, Point offset) {
    interpreter.checkStop();
    GrState& state = interpreter.state();
    const Restored saved(state);
    // The offset is in the pattern's space, so it applies before the old matrix. The clip comes
    // after, as its box has to move with the copy.
    state.ctm = Matrix::translation(offset.x, offset.y).then(state.ctm);
    state.clipTo(GrPath::rectangle(pattern.bbox));
    interpreter.runForm(pattern.content);
}

/// Opacity, mask and blend mode count for all tiles together, where the device can do that.
void runTiles(GrInterpreter& interpreter, const GrTilingPattern& pattern, const TileRun& columns, const TileRun& rows) {
    GrState& state = interpreter.state();
    const bool apart =
        (state.blends() || state.fill.opacity < 1) && interpreter.device().openTransparencyGroup(state, true);
    {
        // This scope ends before the group is composited, so the state then has its own opacity
        // and blend mode again.
        const Restored outside(state);
        if (apart) state.isolate();
        for (int row = 0; row < rows.count; ++row) {
            for (int column = 0; column < columns.count; ++column) {
                runCell(interpreter, pattern, {columns.first + column * columns.step, rows.first + row * rows.step});
            }
        }
    }
    if (apart) interpreter.device().compositeTransparencyGroup(state);
}

/// Null when the device has no room for the cell.
const TileTexture* textureOf(GrInterpreter& interpreter, const GrTilingPattern& pattern) {
    GrState& state = interpreter.state();
    const TileGrid grid = TileGrid::of(pattern, state.ctm.then(*interpreter.device().toPixels()));
    // Taken before the state is changed for the cell, while the fill still has the colour that
    // enterPattern left.
    const TextureCache::Key key{&pattern, state.fill.color, grid};
    TextureCache& textures = interpreter.context().patterns().textures();
    if (const TileTexture* known = textures.find(key)) return known;

    // Widened before multiplying; a cell of 400 by 300 texels counts 30,000 units.
    interpreter.countWork(std::int64_t{grid.x.cell} * grid.y.cell / texelsOfWorkUnit);
    const Restored saved(state);
    state.isolate();
    state.ctm = grid.toCellBitmap();
    state.clip.bounds = {0, 0, 1.0 * grid.x.cell, 1.0 * grid.y.cell};
    if (!interpreter.device().openPatternCell(state, grid.texelsAcrossPixel)) return nullptr;
    runCell(interpreter, pattern, {});
    return &textures.keep(key, TileTexture(grid, *interpreter.device().closePatternCell(), interpreter.stop()));
}

bool isWorthATexture(const GrState& state, const GrTilingPattern& pattern, double tiles) {
    const double cellArea = pattern.bbox.width * pattern.bbox.height * std::abs(state.ctm.determinant());
    return tiles > (cellArea > state.pageSize.x * state.pageSize.y ? fewLargeTiles : fewTiles);
}

}  // namespace

void paintTiles(GrInterpreter& interpreter, const GrTilingPattern& pattern) {
    GrState& state = interpreter.state();
    OutputDev& device = interpreter.device();
    const Box& cell = pattern.bbox;
    if (cell.isEmpty() || !cell.isFinite() || !interpreter.canRun(pattern.content)) return;
    enterPattern(state, pattern);
    if (device.wantsOnlyPictures()) return runCell(interpreter, pattern, {});

    const Matrix toPattern = *state.ctm.inverse();
    // The box around the clip, so under a rotation it also takes in copies that the clip itself
    // doesn't reach.
    const Box view = toPattern.around(state.clip.bounds);
    const TileRun columns = TileRun::of(cell.x, cell.right(), pattern.xStep, view.x, view.right());
    const TileRun rows = TileRun::of(cell.y, cell.bottom(), pattern.yStep, view.y, view.bottom());
    // The full counts decide here; thinning is only for copies that are run one by one, at most
    // 100 along each axis.
    if (device.handlesTilingPatterns() && isWorthATexture(state, pattern, columns.count * rows.count)) {
        if (const TileTexture* texture = textureOf(interpreter, pattern)) {
            const Matrix toPixels = *device.toPixels();
            return device.fillPixels(state, graphics::PixelBox::coveredBy(toPixels.around(state.clip.bounds)),
                                     TilePaint(*texture, toPixels.inverse().value_or(Matrix()).then(toPattern)));
        }
    }
    runTiles(interpreter, pattern, columns.thinned(), rows.thinned());
}

}  // namespace folioport::pdfreader
