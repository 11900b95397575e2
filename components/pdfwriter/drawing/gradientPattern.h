#pragma once

#include "components/pdfwriter/file/CPdfXref.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/drawing/Gradient.h"

namespace folioport::pdfwriter {

/// A shading has no transparency.
bool canBePattern(const Gradient& gradient);

/// A shading pattern. `toSheet` leads from a path's coordinates to the units of the page's dictionary.
Reference gradientPattern(CPdfXref& objects, const Gradient& gradient, const graphics::Matrix& toSheet);

}  // namespace folioport::pdfwriter
