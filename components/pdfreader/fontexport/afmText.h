#pragma once

#include <string>

namespace folioport::pdfreader {

class Gr8BitFont;

/// The metrics file of an embedded Type 1 font: what its descriptor says, and the width of each code that has one in
/// the dictionary, or without those of each that has a glyph.
std::string afmText(const Gr8BitFont& font);

}  // namespace folioport::pdfreader
