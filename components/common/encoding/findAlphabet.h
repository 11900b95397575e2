#pragma once

#include <string_view>

namespace folioport::common {

/// The code page of one byte a letter whose languages have their letters as the text has them; empty when it is none of
/// those that the detector doesn't know, or not well enough.
std::string_view findAlphabet(std::string_view bytes);

/// Whether a fifth of the pieces of letters beyond ASCII are as long as this. Those of Western languages have one
/// letter, seldom two.
bool hasPiecesOf(std::size_t leastLength, std::string_view bytes, unsigned char firstLetter = 0xC0);

}  // namespace folioport::common
