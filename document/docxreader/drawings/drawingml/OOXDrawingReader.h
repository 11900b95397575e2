#pragma once

#include <optional>
#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// Reads "w:drawing": pictures, shapes with their text, groups, SmartArt. Charts and other content that the model
/// doesn't have are empty frames.
struct OOXDrawingReader {
    static std::optional<ShapeItem> Parse(const OOXReaderParameter& parameter, pugi::xml_node node);
};

/// Where a drawing stands: in the line ("wp:inline") or floating ("wp:anchor").
struct OOXInlineDrawingReader {
    static void Parse(pugi::xml_node node, RtfShape& shape);
};
struct OOXAnchorDrawingReader {
    static void Parse(pugi::xml_node node, RtfShape& shape);
};

/// What is drawn, from "a:graphic". The size is in twips.
struct OOXGraphicReader {
    static std::optional<ShapeItem> Parse(const OOXReaderParameter& parameter, pugi::xml_node node, std::int64_t width,
                                          std::int64_t height);
};

}  // namespace folioport::document
