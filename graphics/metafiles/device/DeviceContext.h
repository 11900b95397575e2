#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "graphics/metafiles/device/Canvas.h"
#include "graphics/metafiles/records/Bitmap.h"

namespace folioport::graphics::metafiles {

/// How a shape changes the clip.
enum class ClipOperation : std::uint32_t { intersect = 1, unite, exclusiveOr, exclude, replace };

/// What the records of both formats draw on. Coordinates are logical ones, where nothing else is said.
class DeviceContext {
public:
    DeviceContext(Canvas& canvas, Point pixelsPerMillimetre) : canvas_(canvas), state_{Mapping(pixelsPerMillimetre)} {}

    /// Runs what hands records to this context, up to the first damaged one.
    void playUntilDamage(const std::function<void()>& player);

    DeviceState& state() { return state_; }
    void save();
    /// A negative level counts back from the last state that was saved, a positive one from the first.
    void restore(std::int32_t level);
    void select(const GraphicsObject& object);

    void clip(const Path& path, ClipOperation operation);
    void clipPixels(const Path& path, FillRule rule, ClipOperation operation);

    void moveTo(Point point);
    /// Strokes a path that begins at the current position, and moves that to its end.
    void strokeOn(const Path& path);
    void stroke(const Path& path) { paint(path, false); }
    void fillAndStroke(const Path& path) { paint(path, true); }
    void drawText(const Text& text);

    /// Between these two, shapes and texts make up a path instead of being drawn.
    void beginPath();
    void endPath() { isInPath_ = false; }
    void closeFigure() { path_.close(); }
    /// These three use the path up.
    void dropPath();
    void paintPath(bool withBrush, bool withPen);
    void clipToPath(ClipOperation operation);

    /// Raster operations that need no bitmap fill with the brush, with black or with white.
    void fillRectangle(const Box& target, std::uint32_t rasterOperation);
    /// SRCAND and then SRCINVERT on the same place is one picture with a mask; all other operations copy.
    void drawBitmap(const Bitmap& bitmap, const Box& target, std::uint32_t rasterOperation);
    void blendBitmap(const Bitmap& bitmap, const Box& target, std::int32_t alpha, bool hasOwnAlpha);

private:
    /// A bitmap whose part fills the image of the unit square.
    struct PlacedBitmap {
        Bitmap bitmap;
        Matrix place;
        std::shared_ptr<const Clip> clip;
    };

    Path inPixels(const Path& path) const;
    Canvas& clippedCanvas(const std::shared_ptr<const Clip>& clip);
    void paint(const Path& path, bool withBrush);
    void uniteClip(const Path& path);
    PlacedBitmap place(const Bitmap& bitmap, const Box& target) const;
    void drawPicture(const PlacedBitmap& placed, std::shared_ptr<const Picture> picture, std::int32_t alpha = 255);
    void drawUnusedMask();

    Canvas& canvas_;
    DeviceState state_;
    std::vector<DeviceState> savedStates_;
    Path path_;  // in pixels
    bool isInPath_ = false;
    std::optional<PlacedBitmap> mask_;  // waits for its picture
};

}  // namespace folioport::graphics::metafiles
