#pragma once

#include "components/html/css/ComputedStyle.h"
#include "document/model/properties/RtfSectionProperty.h"

namespace folioport::html {

/// The paper that "@page" asks for. What it leaves open is as in a book, which may be turned.
document::RtfSectionProperty paperOf(const ComputedStyle& page, bool isTurned);

}  // namespace folioport::html
