#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "components/xps/markup/Color.h"
#include "components/xps/markup/Element.h"
#include "components/xps/markup/units.h"
#include "interfaces/drawing/Gradient.h"

namespace folioport::xps {

/// Colours along a line, or from a point out to an ellipse.
class GradientBrush {
public:
    /// Nothing for a brush without a stop.
    static std::optional<GradientBrush> read(const Element& brush);

    /// With as many repetitions as the area needs; null when they are too many to be told apart.
    std::shared_ptr<const Gradient> unrolledOver(const Box& area) const;
    Color mean() const;

private:
    enum class Spread { pad, repeat, reflect };
    struct Stop {
        double offset;
        Color color;
    };
    /// From the start of one repetition to that of another; the brush's own stops lie between 0 and 1.
    struct Range {
        double first = 0;
        double end = 1;
    };

    void readStops(pugi::xml_node list, double opacity);
    Color colorAt(double offset) const;
    void readLine(pugi::xml_node brush);
    void readEllipse(pugi::xml_node brush);
    Range rangeOver(const Box& area) const;
    double offsetAt(Point point) const;

    Gradient shape_;           // of one repetition, without stops
    std::vector<Stop> stops_;  // sorted, the first at 0 and the last at 1
    Spread spread_ = Spread::pad;
};

}  // namespace folioport::xps
