#pragma once

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// An `x:math`, inside which `format` holds; null when there is nothing to set.
std::shared_ptr<const Equation> readEquation(FoReading& reading, pugi::xml_node node, const Format& format);

}  // namespace folioport::layout
