#pragma once

#include <memory>
#include <optional>

#include "graphics/drawing/commands.h"
#include "graphics/metafiles/device/DeviceState.h"
#include "graphics/metafiles/device/TextLine.h"

namespace folioport::graphics::metafiles {

/// A picture, and where it goes.
struct PlacedPicture {
    std::shared_ptr<const Picture> picture;
    Matrix place;  // from the square between (0, 0) and (1, 1) to pixels
    std::int32_t alpha = 255;
};

/// Turns drawing in the pixels of a metafile's device into drawing commands. The renderer is clipped to the box for as
/// long as the canvas lives, and gets its state back afterwards.
class Canvas {
public:
    /// `frame` is the part of the device that fills the box.
    Canvas(IKwRenderer& renderer, const Box& frame, const Box& box);

    const Box& frame() const { return frame_; }

    /// For all that follows.
    void setClip(const std::shared_ptr<const Clip>& clip);

    void fill(const Path& path, std::int32_t color);
    /// With the state's brush or pen or both, as far as they are visible.
    void paint(const Path& path, const DeviceState& state, bool withBrush, bool withPen);
    void draw(const TextLine& line, const DeviceState& state);
    void draw(const PlacedPicture& placed);

    /// Counts the points of clips that are copied or sent. A few records could ask for any number of them, so this
    /// throws DamagedRecord beyond what drawings need.
    void countClipPoints(std::size_t count);

private:
    void useCoordinates(const Matrix& toDevice = {});
    void useColor(std::int32_t color);
    void usePen(const DeviceState& state);

    IKwRenderer& renderer_;
    Box frame_;
    Matrix toPage_;
    std::int32_t opacity_;
    CommandGroup outsideBox_;
    std::optional<CommandGroup> insideBox_;  // a reset of the clip goes back to the box
    std::shared_ptr<const Clip> clip_;
    std::size_t clipPoints_ = 0;
};

}  // namespace folioport::graphics::metafiles
