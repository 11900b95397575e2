#include "components/rtf/model/RtfDocument.h"

namespace folioport {

RtfDocument::RtfDocument() {
    DefaultParagraphProperty.SetDefaultRtf();
    DefaultCharProperty.SetDefaultRtf();
}

}  // namespace folioport
