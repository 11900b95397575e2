#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace folioport::tools {

/// The document with its body repeated until it has `size` bytes. `document` is an RTF file of a word processor.
std::string repeatedBody(std::string_view document, std::size_t size);

/// Paragraphs without any formatting.
std::string plainParagraphs(std::size_t size);

/// One PNG picture as hexadecimal digits.
std::string largePicture(std::size_t size);

/// English text in that font, with a heading and 50 justified paragraphs in each chapter, and numbered pages.
std::string englishBook(std::string_view font, int chapters);

}  // namespace folioport::tools
