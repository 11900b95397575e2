#pragma once

namespace folioport::pdfreader {

/// The space of a generated appearance, from the origin and before it is turned.
struct WidgetBox {
    double width = 0;
    double height = 0;
    double border = 0;

    double innerWidth() const { return width - 2 * border; }
    double innerHeight() const { return height - 2 * border; }
};

}  // namespace folioport::pdfreader
