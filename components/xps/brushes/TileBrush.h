#pragma once

#include <memory>
#include <optional>
#include <string>

#include "components/xps/markup/Element.h"
#include "components/xps/markup/units.h"
#include "components/xps/package/Package.h"

namespace folioport::xps {

/// An ImageBrush or a VisualBrush: the viewbox of its content is shown in the viewport, once or again and again.
struct TileBrush {
    pugi::xml_node node;
    Box viewbox;
    Box viewport;
    Matrix transform;  // from the viewport's coordinates into those of what is filled
    double opacity = 1;
    bool repeats = false;
    bool flipsAcross = false;
    bool flipsDown = false;

    Element visual;  // the content is this, or the picture
    std::shared_ptr<const Picture> picture;
    std::string picturePart;
    Box pictureBox;  // in the viewbox's coordinates

    /// Nothing for a brush that shows nothing.
    static std::optional<TileBrush> read(const Element& brush, Package& package);

    /// From the content's coordinates into those of what is filled; the viewport is the tile (0, 0).
    Matrix placeOfTile(double column, double row) const;
    /// When both have a picture at the same place, the other's alphas become the mask of this one; else false.
    /// `fromMask` leads from the coordinates of what the mask lies over into those of what this one fills.
    bool takeMask(const TileBrush& mask, const Matrix& fromMask, Package& package, Workload& load);
};

}  // namespace folioport::xps
