#pragma once

#include <string>
#include <string_view>

#include "graphics/fonts/files/EncodingNames.h"

namespace folioport::graphics {

/// Takes off the next token, after white space and comments: a name with or without its "/", a number, a whole string
/// in parentheses or another delimiter. Empty at the end.
std::string_view takePostScriptToken(std::string_view& text);

/// Whether the text stays one name when it is written behind a "/".
bool isPostScriptName(std::string_view name);

/// Defines "/Encoding" as these names; a code has ".notdef" where its name can't be written.
std::string encodingDefinition(const EncodingNames& names);

}  // namespace folioport::graphics
