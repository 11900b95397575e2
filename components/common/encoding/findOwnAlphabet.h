#pragma once

#include <string_view>

namespace folioport::common {

/// The code page of the user's language, when all letters of the text are letters of that; else empty. Few words could
/// be in several encodings, but most notes are in the language of who keeps them.
std::string_view findOwnAlphabet(std::string_view bytes);

}  // namespace folioport::common
