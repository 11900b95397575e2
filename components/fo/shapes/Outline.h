#pragma once

#include "document/model/drawings/RtfShape.h"

namespace folioport::fo {

/// The figures of a shape and the room for its text, in points from its top left corner.
struct Outline {
    std::vector<document::ShapeFigure> figures;
    graphics::Box textArea;
};

/// From the shape's own geometry, else from its preset or its type. An unknown one is a rectangle.
Outline outlineOf(const document::RtfShape& shape, double width, double height);

}  // namespace folioport::fo
