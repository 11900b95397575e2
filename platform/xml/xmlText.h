#pragma once

#include <string>
#include <string_view>

#include "platform/xml/XmlDocument.h"

namespace folioport {

inline constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

/// The encoding that an XML text says it has, by its first bytes, else by its declaration; empty for UTF-8.
std::string_view foreignEncodingOf(std::string_view text);

/// The text in UTF-8 without a byte order mark, everything that is none replaced. Throws Failure for an unknown
/// encoding.
void toUtf8(std::string& text);

/// References to zero, which would cut a text short, and to halves of a surrogate pair become real characters.
void mendReferences(std::string& text);

/// How pugixml reads with these options.
unsigned parserFlags(const XmlOptions& options);

}  // namespace folioport
