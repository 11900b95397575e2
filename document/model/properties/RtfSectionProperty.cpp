#include "document/model/properties/RtfSectionProperty.h"

#include "document/model/RtfDocument.h"

namespace folioport::document {

void RtfSectionProperty::SetDefaultOOX() {
    RtfSectionProperty section;
    section.PageWidth = 11906;
    section.PageHeight = 16838;
    section.MarginLeft = section.MarginRight = section.MarginTop = section.MarginBottom = 1440;
    section.Gutter = 0;
    section.HeaderDistance = section.FooterDistance = 709;
    section.ColumnSpace = 708;
    section.EvenHeader = std::move(EvenHeader);
    section.FirstHeader = std::move(FirstHeader);
    section.DefaultHeader = std::move(DefaultHeader);
    section.EvenFooter = std::move(EvenFooter);
    section.FirstFooter = std::move(FirstFooter);
    section.DefaultFooter = std::move(DefaultFooter);
    *this = std::move(section);
}

std::int64_t pageTextWidth(const RtfSectionProperty& section) {
    return section.PageWidth.value_or(0) - section.MarginLeft.value_or(0) - section.MarginRight.value_or(0) -
           section.Gutter.value_or(0);
}

}  // namespace folioport::document
