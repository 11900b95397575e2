/*
 * Turns the drawing calls of metafile records into calls on a canvas. Shapes arrive in logical
 * coordinates, pass through the state's mapping into pixels and are painted at once, or are
 * gathered in `path_` while a path is open. Each fill, paint and draw reaches the canvas by way of
 * `clippedCanvas`, which first draws a mask that still waits and then sets the clip. Clips are
 * chains of constant nodes that saved states share, so a change builds new nodes and leaves the
 * old ones alone.
 */
#include "graphics/metafiles/device/DeviceContext.h"

#include <utility>

#include "graphics/metafiles/records/Record.h"

namespace folioport::graphics::metafiles {
namespace {

constexpr std::size_t mostSavedStates = 10'000;
constexpr std::size_t mostClips = Clip::maximumDepth / 2;  // the page may have some too

/// The third byte of a raster operation is its truth table over brush, source and target.
enum TruthTable : std::uint8_t { blackness = 0x00, sourceInvert = 0x66, sourceAnd = 0x88, whiteness = 0xFF };

// 0x00660046 gives 0x66. Values without an enumerator are fine too, as the enumeration has a fixed
// underlying type.
TruthTable truthTable(std::uint32_t rasterOperation) { return static_cast<TruthTable>(rasterOperation >> 16 & 0xFF); }
// The brush is the highest bit of the table's index, so the upper half holds the results with the
// brush set. 0xF0 depends on it, as 0xF is not 0; 0x66 does not.
bool usesBrush(TruthTable table) { return table >> 4 != (table & 0xF); }

std::shared_ptr<const Clip> within(std::shared_ptr<const Clip> outer, Path path, FillRule rule = FillRule::nonZero) {
    // Must be read before `outer` is moved into the new node.
    const std::size_t depth = outer ? outer->depth + 1 : 1;
    if (depth > mostClips) throw DamagedRecord();
    return std::make_shared<const Clip>(Clip{std::move(outer), std::move(path), rule, depth});
}

Path transformed(const Path& path, const Matrix& matrix) {
    Path result;
    result.append(path, matrix);
    return result;
}

Path joined(Path one, const Path& other) {
    one.append(other);
    return one;
}

/// Adds the steps that it visits to a path; a move to where that path is doesn't begin a new figure.
struct FigureContinuer {
    Path& path;

    void moveTo(Point point) {
        // The comparison is exact. It holds when a stroke begins at the pixel where the last one
        // ended, and then closing the figure leads back to its true start.
        if (path.currentPoint() != point) path.moveTo(point);
    }
    void lineTo(Point point) { path.lineTo(point); }
    void curveTo(Point control1, Point control2, Point end) { path.curveTo(control1, control2, end); }
    void close() { path.close(); }
};

}  // namespace

void DeviceContext::playUntilDamage(const std::function<void()>& player) {
    try {
        player();
        // No later drawing would bring out a mask that came last.
        drawUnusedMask();
    } catch (const DamagedRecord&) {
        // What was drawn stays. A mask that still waits has lost its picture.
    }
}

void DeviceContext::save() {
    if (savedStates_.size() == mostSavedStates) throw DamagedRecord();
    savedStates_.push_back(state_);
}

void DeviceContext::restore(std::int32_t level) {
    // With three saved states, -1 gives index 2 and 1 gives index 0. Level 0 gives -1, which is
    // ignored like every level out of range.
    const std::int64_t index = level < 0 ? std::ssize(savedStates_) + level : level - 1;
    if (index < 0 || index >= std::ssize(savedStates_)) return;
    state_ = std::move(savedStates_[index]);
    // The restored state goes as well, together with those saved after it.
    savedStates_.erase(savedStates_.begin() + index, savedStates_.end());
}

void DeviceContext::select(const GraphicsObject& object) {
    if (const auto* pen = std::get_if<LogicalPen>(&object)) state_.pen = *pen;
    if (const auto* brush = std::get_if<LogicalBrush>(&object)) state_.brush = *brush;
    if (const auto* font = std::get_if<LogicalFont>(&object)) state_.font = *font;
    if (const auto* region = std::get_if<Region>(&object)) clip(*region, ClipOperation::replace);
}

void DeviceContext::clip(const Path& path, ClipOperation operation) {
    clipPixels(inPixels(path), FillRule::nonZero, operation);
}

void DeviceContext::clipPixels(const Path& path, FillRule rule, ClipOperation operation) {
    canvas_.countClipPoints(path.points().size());
    // Keeps the old chain alive while `state_.clip` is replaced.
    const std::shared_ptr<const Clip> old = state_.clip;
    if (operation == ClipOperation::intersect) {
        state_.clip = within(old, path, rule);
    } else if (operation == ClipOperation::replace) {
        state_.clip = within({}, path, rule);
    } else if (operation == ClipOperation::unite) {
        uniteClip(path);
    } else if (operation == ClipOperation::exclusiveOr && old) {
        canvas_.countClipPoints(old->path.points().size());
        // Takes the place of the innermost clip only; those further out still apply. What lies in
        // one of the two shapes stays, what lies in both goes.
        state_.clip = within(old->parent, joined(old->path, path), FillRule::evenOdd);
    } else {
        // The frame with the path cut out. An exclusive or without an old clip ends here too,
        // since everything but the path is then what remains.
        state_.clip = within(old, joined(Path::rectangle(canvas_.frame()), path), FillRule::evenOdd);
    }
}

// Clips can only intersect, so each of them takes the path in.
void DeviceContext::uniteClip(const Path& path) {
    // (A and B) or P is the same as (A or P) and (B or P). Without a clip nothing is limited, so
    // the loop adds nothing and the clip stays empty.
    const std::shared_ptr<const Clip> old = std::exchange(state_.clip, nullptr);
    for (const Clip* node = old.get(); node; node = node->parent.get()) {
        canvas_.countClipPoints(node->path.points().size() + path.points().size() + 1);
        state_.clip = within(state_.clip, joined(node->path, path));
    }
}

void DeviceContext::moveTo(Point point) {
    state_.position = point;
    // The path is kept in pixels, so a later change of the mapping does not move what is already
    // in it.
    if (isInPath_) path_.moveTo(state_.mapping.toDevice()(point));
}

void DeviceContext::strokeOn(const Path& path) {
    if (isInPath_) {
        inPixels(path).visit(FigureContinuer{path_});
    } else {
        stroke(path);
    }
    // An empty path has no last point and leaves the position as it was.
    state_.position = path.currentPoint().value_or(state_.position);
}

void DeviceContext::paint(const Path& path, bool withBrush) {
    if (isInPath_) return path_.append(path, state_.mapping.toDevice());
    clippedCanvas(state_.clip).paint(inPixels(path), state_, withBrush, true);
}

void DeviceContext::drawText(const Text& text) {
    const Path rectangle = text.rectangle ? inPixels(Path::rectangle(*text.rectangle)) : Path();
    // Comes before the return below, so that a text without characters can still fill its
    // background.
    if (text.rectangle && text.options & Text::opaque && !isInPath_) {
        clippedCanvas(state_.clip).fill(rectangle, state_.backgroundColor);
    }
    // Glyph numbers mean something only in the very font file that the metafile was made with.
    if (text.characters.empty() || text.options & Text::glyphNumbers) return;

    const TextLine line(text, state_);
    if (isInPath_) {
        path_.append(line.outline(), line.toDevice());
    } else {
        // The rectangle limits this one text; the clip of the state stays as it is.
        const bool isClipped = text.rectangle && text.options & Text::clipped;
        clippedCanvas(isClipped ? within(state_.clip, rectangle) : state_.clip).draw(line, state_);
    }
    state_.position = line.nextPosition();
}

void DeviceContext::beginPath() {
    path_.clear();
    isInPath_ = true;
}

void DeviceContext::dropPath() {
    path_.clear();
    isInPath_ = false;
}

void DeviceContext::paintPath(bool withBrush, bool withPen) {
    if (withBrush) path_.close();
    // `path_` is in pixels already and must not go through the mapping again, as it would in
    // `paint`.
    clippedCanvas(state_.clip).paint(path_, state_, withBrush, withPen);
    dropPath();
}

void DeviceContext::clipToPath(ClipOperation operation) {
    // An empty path leaves the clip alone, whatever the operation.
    if (!path_.isEmpty()) clipPixels(path_, state_.fillRule, operation);
    dropPath();
}

void DeviceContext::fillRectangle(const Box& target, std::uint32_t rasterOperation) {
    const TruthTable table = truthTable(rasterOperation);
    std::optional<std::int32_t> color;
    // A hollow brush has no colour, so nothing is filled. The same goes for operations on the
    // target alone, such as 0x55.
    if (usesBrush(table)) color = state_.brush.color;
    if (table == blackness) color = blackColor;
    if (table == whiteness) color = whiteColor;
    if (color) clippedCanvas(state_.clip).fill(inPixels(Path::rectangle(target)), *color);
}

void DeviceContext::drawBitmap(const Bitmap& bitmap, const Box& target, std::uint32_t rasterOperation) {
    const TruthTable table = truthTable(rasterOperation);
    const PlacedBitmap placed = place(bitmap, target);
    if (table == sourceAnd) {
        // Of two masks in a row, the first one can no longer get its picture and is drawn by
        // itself.
        drawUnusedMask();
        mask_ = placed;
        return;
    }
    std::shared_ptr<const Picture> masked;
    if (table == sourceInvert && mask_ && mask_->place == placed.place) masked = bitmap.pictureBehind(mask_->bitmap);
    // Otherwise `clippedCanvas` would also draw the mask by itself, under the picture that already
    // includes it.
    if (masked) mask_.reset();
    drawPicture(placed, masked ? masked : bitmap.picture());
}

void DeviceContext::blendBitmap(const Bitmap& bitmap, const Box& target, std::int32_t alpha, bool hasOwnAlpha) {
    drawPicture(place(bitmap, target), hasOwnAlpha ? bitmap.pictureWithAlpha() : bitmap.picture(), alpha);
}

void DeviceContext::drawUnusedMask() {
    // The mask must be taken out before it is drawn: `drawPicture` comes back here through
    // `clippedCanvas`, and would do so without end.
    if (const auto unused = std::exchange(mask_, std::nullopt)) drawPicture(*unused, unused->bitmap.picture());
}

DeviceContext::PlacedBitmap DeviceContext::place(const Bitmap& bitmap, const Box& target) const {
    // Keeps the clip of this moment, since a mask may be drawn after the clip has changed.
    return {bitmap, Matrix::onto(target).then(state_.mapping.toDevice()), state_.clip};
}

void DeviceContext::drawPicture(const PlacedBitmap& placed, std::shared_ptr<const Picture> picture,
                                std::int32_t alpha) {
    const Box whole = placed.bitmap.whole(), part = placed.bitmap.part();
    // The whole bitmap is laid out so that its part fills the unit square. With a whole 100 wide
    // and a part from 50 to 100, column 75 comes to 0.5. A part without area has no inverse, and
    // nothing is drawn.
    const auto fromPart = Matrix::onto(part).inverse();
    if (!picture || !fromPart) return;
    // What surrounds a smaller part would show outside the target, so the target becomes one more
    // clip.
    const auto clip =
        part == whole ? placed.clip : within(placed.clip, transformed(Path::rectangle({0, 0, 1, 1}), placed.place));
    clippedCanvas(clip).draw({std::move(picture), Matrix::onto(whole).then(*fromPart).then(placed.place), alpha});
}

Path DeviceContext::inPixels(const Path& path) const { return transformed(path, state_.mapping.toDevice()); }

Canvas& DeviceContext::clippedCanvas(const std::shared_ptr<const Clip>& clip) {
    // Has to come first, as drawing the mask sets a clip of its own.
    drawUnusedMask();
    canvas_.setClip(clip);
    return canvas_;
}

}  // namespace folioport::graphics::metafiles
