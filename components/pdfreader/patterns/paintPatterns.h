#pragma once

#include "graphics/drawing/Path.h"

// Paths are in user space, and the patterns are those of the interpreter's state, which is left as it was.

namespace folioport::pdfreader {

class GrImage;
class GrInterpreter;
class GrShading;

void fillWithPattern(GrInterpreter& interpreter, const graphics::Path& path, graphics::FillRule rule);
void strokeWithPattern(GrInterpreter& interpreter, const graphics::Path& path);
void fillStencilWithPattern(GrInterpreter& interpreter, const GrImage& stencil);
/// Over the whole clip, without the shading's background.
void paintShading(GrInterpreter& interpreter, const GrShading& shading);

}  // namespace folioport::pdfreader
