#include "components/rtf/model/text/RtfParagraph.h"

#include "components/rtf/model/RtfDocument.h"

namespace folioport {

void RtfParagraph::AddItem(ParagraphItem item) {
    if (const RtfChar* run = std::get_if<RtfChar>(&item); run && !Items.empty()) {
        RtfChar* last = std::get_if<RtfChar>(&Items.back());
        if (last && last->Property == run->Property) {
            last->Text += run->Text;
            return;
        }
    }
    Items.push_back(std::move(item));
}

}  // namespace folioport
