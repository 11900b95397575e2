#include "components/pdfreader/colors/deviceColorSpaces.h"

namespace folioport::pdfreader {
namespace {

/// Red, green and blue of each mixture of full inks. In an index cyan counts 8, magenta 4, yellow 2 and black 1.
constexpr std::array<std::array<double, 3>, 16> inkCorners = {{
    {1, 1, 1},
    {0.1373, 0.1216, 0.1255},
    {1, 0.949, 0},
    {0.1098, 0.102, 0},
    {0.9255, 0, 0.549},
    {0.1412, 0, 0},
    {0.9294, 0.1098, 0.1412},
    {0.1333, 0, 0},
    {0, 0.6784, 0.9373},
    {0, 0.0588, 0.1412},
    {0, 0.651, 0.3137},
    {0, 0.0745, 0},
    {0.1804, 0.1922, 0.5725},
    {0, 0, 0.0078},
    {0.2118, 0.2119, 0.2235},
    {0, 0, 0},
}};

double weighedAsGray(const GrColor& color) { return 0.3 * color[0] + 0.59 * color[1] + 0.11 * color[2]; }

GrColorComponent roundedComponent(double value) { return clampComponent(static_cast<std::int64_t>(value + 0.5)); }

}  // namespace

GrColorComponent GrDeviceRGBColorSpace::toGray(const GrColor& color) const {
    return roundedComponent(weighedAsGray(color));
}

GrColorComponent GrDeviceCMYKColorSpace::toGray(const GrColor& color) const {
    return roundedComponent(fullComponent - weighedAsGray(color) - color[3]);
}

GrRgbValue GrDeviceCMYKColorSpace::toRGB(const GrColor& color) const {
    // Each ink mixes the corners that lack it with those that have it, which halves their number.
    auto corners = inkCorners;
    for (std::size_t ink = 0, half = corners.size() / 2; half > 0; ++ink, half /= 2) {
        const double share = fromFixed(clampComponent(color[ink]));
        for (std::size_t corner = 0; corner < half; ++corner) {
            for (std::size_t channel = 0; channel < 3; ++channel) {
                corners[corner][channel] =
                    Interval{corners[corner][channel], corners[corner + half][channel]}.at(share);
            }
        }
    }
    const auto [red, green, blue] = corners[0];
    return {toFixed(red), toFixed(green), toFixed(blue)};
}

GrCmykValue GrDeviceCMYKColorSpace::toCMYK(const GrColor& color) const {
    return {clampComponent(color[0]), clampComponent(color[1]), clampComponent(color[2]), clampComponent(color[3])};
}

}  // namespace folioport::pdfreader
