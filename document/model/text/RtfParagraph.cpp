/*
 * Appends items so that runs "ab" and "cd" with equal properties end as one run "abcd", while a
 * bookmark between them keeps two.
 */
#include "document/model/text/RtfParagraph.h"

#include "document/model/RtfDocument.h"

namespace folioport::document {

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

}  // namespace folioport::document
