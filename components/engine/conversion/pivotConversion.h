#pragma once

#include <span>

#include "components/engine/conversion/SourceDocument.h"

namespace folioport::engine {

/// Loads the source once and saves every destination from its pivot folder or recorded pages.
void convertFromPivot(SourceDocument& source, std::span<const ConversionDestination> destinations);

}  // namespace folioport::engine
