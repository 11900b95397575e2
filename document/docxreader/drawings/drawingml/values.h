#pragma once

#include "document/docxreader/elements.h"
#include "document/model/drawings/RtfShape.h"
#include "document/model/drawings/shapeFields.h"
#include "platform/text/numbers.h"
#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

// The units and names of DrawingML.

namespace folioport::document {

inline constexpr double angleUnitsPerDegree = 60'000;

/// A size on the page, in twips.
struct DrawingSize {
    std::int64_t width = 0;
    std::int64_t height = 0;
};

/// "spPr" and the like have the prefix of the shape that they are in: Word's, a picture's, a diagram's.
inline pugi::xml_node partOf(pugi::xml_node shape, std::string_view name) {
    return shape.find_child([&](pugi::xml_node child) { return localName(child.name()) == name; });
}

/// Unset when the length is missing.
inline Number twipsOfEmu(std::string_view emu) {
    const auto length = parseNumber<std::int64_t>(trim(emu));
    return length ? Number(*length / emuPerTwip) : Number();
}
inline Number twipsOfEmu(pugi::xml_node node, const char* attribute) { return twipsOfEmu(valueOf(node, attribute)); }

/// "50%" and "50000" are a half.
inline double shareOf(pugi::xml_node node, const char* attribute, double usual = 0) {
    const std::string_view text = valueOf(node, attribute);
    return text.empty() ? usual : leadingNumber(text) / (text.ends_with('%') ? 100.0 : 100'000.0);
}

inline double degreesOf(pugi::xml_node node, const char* attribute) {
    return leadingNumber(valueOf(node, attribute)) / angleUnitsPerDegree;
}

}  // namespace folioport::document
