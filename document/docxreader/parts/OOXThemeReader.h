#pragma once

#include <pugixml.hpp>

namespace folioport::document {

struct DocxReading;

/// Reads "a:theme": colours go into the table of the document, fonts wait for the runs that name them.
struct OOXThemeReader {
    /// `languages` is the "w:themeFontLang" of the settings.
    static void Parse(DocxReading& reading, pugi::xml_node root, pugi::xml_node languages);
};

}  // namespace folioport::document
