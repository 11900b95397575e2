#include "document/model/RtfDocument.h"

namespace folioport::document {

RtfDocument::RtfDocument() {
    DefaultParagraphProperty.SetDefaultRtf();
    DefaultCharProperty.SetDefaultRtf();
}

}  // namespace folioport::document
