#pragma once

#include <span>
#include <string>

#include "document/model/Field.h"
#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// An attribute with the name of a code; none for a code without one.
void appendName(std::string& xml, std::string_view attribute, std::span<const Code> codes, Number value);

/// The fill and the line of a "v:shape": what its attributes can say, and "v:fill" and "v:stroke" for the rest.
void appendLookAttributes(std::string& xml, const RtfShape& shape);
void appendLookElements(std::string& xml, const RtfShape& shape);

}  // namespace folioport::document
