#pragma once

#include "document/model/properties/RtfDocumentProperty.h"
#include "document/model/properties/RtfInformation.h"
#include "document/model/properties/RtfSectionProperty.h"
#include "document/model/tables/RtfColorTable.h"
#include "document/model/tables/RtfFontTable.h"
#include "document/model/tables/RtfListTable.h"
#include "document/model/tables/RtfStyleTable.h"
#include "document/model/text/RtfMath.h"

namespace folioport::document {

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

    /// The lines above notes, and what stands below a footnote that goes on; empty where the document gives none.
    TextItemContainer FootnoteSeparator;
    TextItemContainer FootnoteContinuationSeparator;
    TextItemContainer FootnoteContinuationNotice;
    TextItemContainer EndnoteSeparator;
    TextItemContainer EndnoteContinuationSeparator;
};

/// Takes the body of a document. Both writers are receivers, and both readers call one.
class ItemReceiver {
public:
    /// Before a section's first item, but only from OOXReader: RTF may change a section up to its end.
    virtual void beginSection(const RtfSectionProperty&) {}
    virtual void item(TextItem item) = 0;                     // the next finished paragraph or table of the body
    virtual void endSection(RtfSectionProperty section) = 0;  // after the section's last item

protected:
    ~ItemReceiver() = default;
};

}  // namespace folioport::document
