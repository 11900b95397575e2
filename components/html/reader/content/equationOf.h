#pragma once

#include <memory>
#include <pugixml.hpp>

#include "document/model/RtfDocument.h"

namespace folioport::html {

/// Whether a `math` element stands on lines of its own.
bool isFormulaBlock(pugi::xml_node math);

/// The scripts that draw formulas keep the `math` element, hidden, beside what they draw. Answers that of an element
/// which holds just these two; empty for any other.
pugi::xml_node formulaBesideDrawing(pugi::xml_node element);

/// The equation that a `math` element is, with `letters` as the formatting of its signs; null for an empty one.
std::unique_ptr<document::RtfMath> equationOf(pugi::xml_node math,
                                              const document::Shared<document::RtfCharProperty>& letters);

}  // namespace folioport::html
