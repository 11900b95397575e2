#include "components/fo/elements/math.h"

namespace folioport::fo {

// PROVISIONAL
void writeEquation(Writing&, const document::RtfMath&, const CharFormat&) {}

}  // namespace folioport::fo
