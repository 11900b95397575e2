#pragma once

#include <optional>
#include <pugixml.hpp>

#include "document/model/tables/RtfColorTable.h"

namespace folioport::document {

/// A colour of DrawingML, with the changes that its element asks for: lighter, darker, transparent.
struct DrawingColor {
    RtfColor color;
    double opacity = 1;

    /// The colour inside an element. In the styles of a theme "phClr" stands for `placeholder`.
    static std::optional<DrawingColor> read(const RtfColorTable& colors, pugi::xml_node node,
                                            const std::optional<DrawingColor>& placeholder = {});
};

}  // namespace folioport::document
