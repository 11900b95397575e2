#pragma once

#include <cstdint>

#include "components/pdfwriter/file/CPdfObject.h"

namespace folioport::pdfwriter {

/// How a page appears in a presentation: the dictionary "Trans" for a kind from 0 to 16.
CPdfDict transitionOf(std::int32_t kind, double seconds);

}  // namespace folioport::pdfwriter
