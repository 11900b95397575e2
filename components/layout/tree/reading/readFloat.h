#pragma once

#include "components/layout/tree/reading/FoReading.h"

namespace folioport::layout {

/// An `x:float` with its frame or its drawing; null when it has neither.
std::shared_ptr<const Float> readFloat(FoReading& reading, pugi::xml_node node);

/// An `fo:block-container` that has a place of its own on the page; null for one in the flow.
std::shared_ptr<const Float> readPlacedContainer(FoReading& reading, pugi::xml_node node, const Format& format);

}  // namespace folioport::layout
