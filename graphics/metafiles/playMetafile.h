#pragma once

#include <optional>
#include <string_view>

#include "graphics/drawing/geometry.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::graphics {

/// Draws a WMF or EMF file into the box, under the renderer's transform and clipped to the box, up to its first damaged
/// record. The renderer's state is afterwards what it was. BrushAlpha1 is the opacity of each of its elements.
/// False for a file that is no metafile, or whose header is damaged.
bool playMetafile(std::string_view bytes, IKwRenderer& renderer, const Box& box);

/// The natural width and height in millimetres.
std::optional<Point> metafileSize(std::string_view bytes);

}  // namespace folioport::graphics
