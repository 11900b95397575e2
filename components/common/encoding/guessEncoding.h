#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

// Names of encodings are those of decodeText().
namespace folioport::common {

/// The encoding that a byte-order mark at the beginning names; empty without a mark.
std::string_view markedEncoding(std::string_view bytes);

/// The encoding of a text that names none: by its mark, else UTF-16 or UTF-8 where the bytes are that, else one whose
/// letters are as frequent, or stand, as its languages have them, else what ICU's detector is fairly sure of, else the
/// code page of the user's language where it could be that, else code page 1252.
std::string guessEncoding(std::string_view bytes);

/// The text as valid UTF-8, without its mark. The mark decides, then the first of the `declared` names (as a web page
/// or a message gives them) that is known and that the bytes don't belie, then guessEncoding().
std::string decodeGuessing(std::string_view bytes, std::initializer_list<std::string_view> declared = {});

}  // namespace folioport::common
