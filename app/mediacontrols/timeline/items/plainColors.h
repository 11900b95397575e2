#pragma once

#include <QColor>

namespace folioport::mediacontrols {

// Of what no palette has, without a skin.
inline constexpr QColor plainGreen(0, 128, 0);
inline constexpr QColor plainRed(255, 0, 0);
inline constexpr QColor plainBlue(0, 0, 255);
inline constexpr QColor plainYellow(255, 255, 0);

}  // namespace folioport::mediacontrols
