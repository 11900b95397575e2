#include "components/layout/tree/reading/readEquation.h"

namespace folioport::layout {

// PROVISIONAL
std::shared_ptr<const Equation> readEquation(FoReading&, pugi::xml_node, const Format&) { return nullptr; }

}  // namespace folioport::layout
