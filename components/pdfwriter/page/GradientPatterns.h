#pragma once

#include <string>
#include <unordered_map>

#include "components/pdfwriter/file/CPdfXref.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/drawing/Gradient.h"

namespace folioport::pdfwriter {

/// The shading patterns of a document. Equal ones are one object, and so are their shadings.
class GradientPatterns {
public:
    explicit GradientPatterns(CPdfXref& objects) : objects_(objects) {}

    /// A shading has no transparency.
    static bool canShow(const Gradient& gradient);

    /// `toSheet` leads from a path's coordinates to the units of the page's dictionary.
    Reference patternOf(const Gradient& gradient, const graphics::Matrix& toSheet);

private:
    Reference findOrAdd(CPdfObject object);

    CPdfXref& objects_;
    std::unordered_map<std::string, Reference> bySpelling_;
};

}  // namespace folioport::pdfwriter
