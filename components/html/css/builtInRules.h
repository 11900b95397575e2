#pragma once

#include "components/html/css/RuleIndex.h"

namespace folioport::html {

/// How elements look before a page says anything.
const RuleIndex& builtInRules(Part part = Part::element);

}  // namespace folioport::html
