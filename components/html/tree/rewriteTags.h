#pragma once

#include <string>
#include <string_view>

namespace folioport::html {

/// Where `<x/>` is an empty element; elsewhere it only opens one.
enum class EmptyTags { inSvgAndMath, everywhere };

/// The text with `<x></x>` for those tags.
std::string withEndTags(std::string_view text, EmptyTags where);

/// The text with a prefix in every "svg", "math", "image" and "noscript" tag, which makes them unknown elements with
/// the same local name. The parser's own handling of SVG and MathML ends the process when they break a table, and it
/// ends a "noscript" in the head before its text.
std::string withoutForeignElements(std::string_view text);

/// Takes that prefix out of a text or a value, where it stood in what only looked like a tag.
std::string withoutForeignPrefixes(std::string_view text);

}  // namespace folioport::html
