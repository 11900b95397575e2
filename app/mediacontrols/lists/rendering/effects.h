#pragma once

#include <QPainter>
#include <span>

namespace folioport::mediacontrols {

/// A way from one picture to another. The painter's target shows the first already; `draw` adds the second as far as
/// the strength, from 0 to 1, says.
struct Effect {
    int id;
    const char* name;
    void (*draw)(QPainter& painter, const QImage& second, double strength);
};

struct EffectCategory {
    const char* name;
    std::span<const Effect> effects;
};

std::span<const EffectCategory> effectCategories();

}  // namespace folioport::mediacontrols
