#pragma once

#include <string>

#include "components/epub/writing/UniqueIdentifier.h"
#include "components/epub/writing/fonts/FontEncryption.h"

namespace folioport::epub {

/// Ties the bytes of a font file to a book: a reading program undoes it with the book's identifier.
std::string obfuscateFont(std::string font, FontEncryption encryption, const UniqueIdentifier& identifier);

}  // namespace folioport::epub
