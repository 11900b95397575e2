#pragma once

#include <string>
#include <string_view>

// How the texts of a document get into markup. HTML forbids more characters than XML; those are left out.
namespace folioport::html::writer {

/// Neither a non-character nor a control character other than tab and line feed.
bool isAllowedInMarkup(char32_t character);
/// Valid UTF-8 of the allowed characters, not escaped.
std::string allowedText(std::string_view text);

/// As the content of an element.
void appendText(std::string& markup, std::string_view text);

}  // namespace folioport::html::writer
