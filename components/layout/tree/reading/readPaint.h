#pragma once

#include <pugixml.hpp>

#include "components/layout/tree/Drawing.h"

namespace folioport::layout {

/// The fill and the stroke that the attributes of an element give.
Paint readPaint(pugi::xml_node node);
/// An opacity from 0 to 1 as an alpha; opaque when it isn't given.
std::int32_t alphaOf(std::string_view opacity);
/// "M 0 0 L 10 0 C 15 0 20 5 20 10 Z", in points; it ends before a word that it doesn't know.
graphics::Path pathOf(std::string_view words);

}  // namespace folioport::layout
