#pragma once

#include <pugixml.hpp>

#include "document/model/properties/RtfCharProperty.h"

namespace folioport::document {

struct DocxReading;

inline constexpr int symbolCharacterSet = 2;  // of fonts that hold other signs in place of letters

/// Reads "w:rPr" over what the record holds.
struct OOXRunPropertyReader {
    /// Styles and lists say only what they name themselves; elsewhere the default character style holds where none is
    /// named. In a table of contents the style "Hyperlink" doesn't show.
    enum Place { InDefinition, InText, InContents };

    static void Parse(DocxReading& reading, pugi::xml_node node, RtfCharProperty& property, Place place);
};

/// Reads "w:rFonts": a font for each kind of script.
struct OOXRunFontsReader {
    static void Parse(DocxReading& reading, pugi::xml_node node, RtfCharProperty& property);
};

}  // namespace folioport::document
