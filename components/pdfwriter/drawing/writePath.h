#pragma once

#include "components/pdfwriter/page/ContentStream.h"
#include "graphics/drawing/Path.h"

namespace folioport::pdfwriter {

/// Places are written to a hundredth of a point; this is what a viewer reads.
inline double asWritten(double points) { return std::round(points * 100) / 100; }

/// The operators that build a path, with its points as `matrix` places them.
void writePath(ContentStream& content, const graphics::Path& path, const graphics::Matrix& matrix);

/// As writePath(), but "re" for an upright rectangle. That closes it, and may begin at another corner.
void writeArea(ContentStream& content, const graphics::Path& path, const graphics::Matrix& matrix);

}  // namespace folioport::pdfwriter
