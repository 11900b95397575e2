#include "components/layout/math/MathLayout.h"

namespace folioport::layout {

// PROVISIONAL
SetEquation layOutEquation(const Equation&, const TextStyle&) { return {}; }

}  // namespace folioport::layout
