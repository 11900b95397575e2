#pragma once

#include <QColor>

namespace folioport::controls {

/// The few colours that a whole skin is made of.
struct SkinColors {
    QColor ground, surface, text, accent, error;

    static const SkinColors& light();
    static const SkinColors& dark();
};

}  // namespace folioport::controls
