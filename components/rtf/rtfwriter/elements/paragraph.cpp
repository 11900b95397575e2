#include <utility>

#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"
#include "document/model/tables/inheritance.h"

namespace folioport::rtf {
namespace {

struct ItemRenderer {
    RtfOutput& output;

    void operator()(const auto& item) const { RenderToRtf(output, item); }
    template <class Element>
    void operator()(const std::unique_ptr<Element>& item) const {
        RenderToRtf(output, *item);
    }
};

// The numbering that a paragraph carries itself.
void appendOldList(RtfOutput& output, const RtfOldList& list) {
    std::string& rtf = output.text;
    rtf += "{\\*\\pn";
    appendWords(rtf, list);
    rtf += characterWords(list.CharProperty);
    rtf += "{\\pntxtb ";
    EscapeRtfText(rtf, list.TextBefore, output.document, &list.CharProperty);
    rtf += "}}";
}

// The number as text, for programs that know no lists.
void appendListText(RtfOutput& output, const RtfParagraph& paragraph) {
    const bool isOldList = paragraph.OldList->IsBullet();
    if (!paragraph.ListText.empty()) {
        output.text += isOldList ? "{\\pntext\\pard\\plain" : "{\\listtext\\pard\\plain";
        RenderToRtf(output, paragraph.ListText);
        output.text += '}';
    }
    if (isOldList) appendOldList(output, *paragraph.OldList);
}

}  // namespace

bool renderBlocks(RtfOutput& output, const TextItemContainer& blocks) {
    bool isParagraphOpen = false;
    for (const TextItem& item : blocks) {
        if (isParagraphOpen) output.text += "\\par\n";
        std::visit([&](const auto& block) { RenderToRtf(output, block); }, item);
        isParagraphOpen = std::holds_alternative<RtfParagraph>(item);
    }
    return isParagraphOpen;
}

void RenderToRtf(RtfOutput& output, const TextItemContainer& story) {
    const RtfOutput::Position outer = std::exchange(output.position, {});
    if (!renderBlocks(output, story)) output.text += "\\pard";  // what follows lies outside of a table
    output.position = outer;
}

void RenderToRtf(RtfOutput& output, const RtfParagraph& paragraph) {
    output.position.paragraph = &paragraph;
    output.position.style = styleOf(output.document, *paragraph.Property);
    output.position.paragraphNumber = ++output.paragraphCount;
    appendParagraphProperties(output, paragraph);
    appendListText(output, paragraph);
    RenderToRtf(output, paragraph.Items);
    appendCharacterWords(output, paragraph.CharProperty);
}

void RenderToRtf(RtfOutput& output, const std::vector<ParagraphItem>& items) {
    for (const ParagraphItem& item : items) std::visit(ItemRenderer{output}, item);
}

void appendParagraphProperties(RtfOutput& output, const RtfParagraph& paragraph) {
    output.text += "\\pard\\plain";
    const RtfParagraphStyle* style = output.position.style;
    if (style) appendWord(output.text, "s", *style->StyleNumber);
    output.text += paragraph.Property.written([&](const RtfParagraphProperty& record) {
        return style ? paragraphWords(record, inheritedByParagraphs(output.document, *style)) : paragraphWords(record);
    });
}

}  // namespace folioport::rtf
