#pragma once

#include <cstddef>
#include <cstdint>
#include <set>
#include <string>

#include "document/docxwriter/package/OOXRelsWriter.h"

namespace folioport::document {

struct Package;
struct RtfParagraphStyle;

/// The paragraph that is open in a part. A field can end it and open the next one.
struct OpenParagraph {
    std::size_t start = 0;                     // of its start tag
    std::size_t content = 0;                   // behind its properties
    std::string link;                          // the start tag of the open link, which each paragraph repeats
    const RtfParagraphStyle* style = nullptr;  // what its runs are written against
};

/// An XML part while it is written. Elements add themselves to the end of its text.
struct Part {
    explicit Part(Package& package);

    Package& package;
    std::string xml;
    OOXRelsWriter relationships;
    OpenParagraph paragraph;
    std::set<std::int64_t> shapeTypes;  // that have their v:shapetype
    int textBoxes = 0;                  // open ones
};

}  // namespace folioport::document
