#pragma once

#include "document/model/RtfDocument.h"

namespace folioport::document {

/// The section for a text whose format knows no pages: A4 with the margins that FB2 books get.
inline RtfSectionProperty bookSection() {
    RtfSectionProperty section;
    section.SetDefaultOOX();
    section.MarginLeft = 1701;
    section.MarginRight = 850;
    section.MarginTop = section.MarginBottom = 1134;
    section.HeaderDistance = section.FooterDistance = 708;
    return section;
}

}  // namespace folioport::document
