#pragma once

#include <string>

#include "graphics/drawing/DrawingState.h"

// A descriptor is one XML element of any name that replaces a whole record. Each value is an attribute or a child
// element; one that is absent counts as 0. A text that is no XML leaves the record as it was.

namespace folioport::graphics {

void readDescriptor(const std::string& xml, CPen& pen);
void readDescriptor(const std::string& xml, CBrush& brush);
void readDescriptor(const std::string& xml, CFont& font);
void readDescriptor(const std::string& xml, CShadow& shadow);
void readDescriptor(const std::string& xml, CEdgeText& edge);

}  // namespace folioport::graphics
