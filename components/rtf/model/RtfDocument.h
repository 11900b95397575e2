#pragma once

#include "components/rtf/model/properties/RtfDocumentProperty.h"
#include "components/rtf/model/properties/RtfInformation.h"
#include "components/rtf/model/properties/RtfSectionProperty.h"
#include "components/rtf/model/tables/RtfColorTable.h"
#include "components/rtf/model/tables/RtfFontTable.h"
#include "components/rtf/model/tables/RtfListTable.h"
#include "components/rtf/model/tables/RtfStyleTable.h"
#include "components/rtf/model/text/RtfMath.h"

namespace folioport {

/// All of a document but its body, whose items go from the reader to the writer one by one and are not kept.
struct RtfDocument {
    RtfDocument();

    RtfDocumentProperty Property;
    RtfInformation Information;
    RtfMathProperty MathProperty;
    RtfFontTable Fonts;
    RtfColorTable Colors;
    RtfStyleTable Styles;
    RtfListTable Lists;
    RtfListOverrideTable ListOverrides;

    /// What paragraphs and runs have that name nothing.
    RtfParagraphProperty DefaultParagraphProperty;
    RtfCharProperty DefaultCharProperty;

    /// The lines above notes; empty where the document gives none.
    TextItemContainer FootnoteSeparator;
    TextItemContainer FootnoteContinuationSeparator;
    TextItemContainer EndnoteSeparator;
    TextItemContainer EndnoteContinuationSeparator;
};

/// Takes the body of a document. Both writers are receivers, and both readers call one.
class ItemReceiver {
public:
    virtual void item(TextItem item) = 0;                     // the next finished paragraph or table of the body
    virtual void endSection(RtfSectionProperty section) = 0;  // after the section's last item

protected:
    ~ItemReceiver() = default;
};

}  // namespace folioport
