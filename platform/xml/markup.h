#pragma once

#include <pugixml.hpp>

namespace folioport {

/// Where a piece of markup ends, or the place that keeps it from being one: the zero behind the text when it may go on.
struct PassedMarkup {
    const char* end;
    pugi::xml_parse_status status = pugi::status_ok;
    bool isEmptyElement = false;
};

// Each of these begins at a "<" in a text that ends with a zero, and accepts exactly what pugixml does.

PassedMarkup passStartTag(const char* at);
/// `name` is that of the element, with anything behind it.
PassedMarkup passEndTag(const char* at, const char* name);
/// What begins with "<!" or "<?".
PassedMarkup passOther(const char* at, bool isInsideElement);

}  // namespace folioport
