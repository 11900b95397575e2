#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/head/head.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"
#include "document/model/tables/inheritance.h"

namespace folioport::rtf {
namespace {

void appendTail(RtfOutput& output, const RtfStyle& style) {
    appendWords(output.text, style);
    output.text += ' ';
    EscapeRtfText(output.text, style.Name, output.document);
    output.text += ";}\n\n";
}

void appendStyle(RtfOutput& output, const RtfCharStyle& style) {
    output.text += "{\\*";
    appendWord(output.text, "cs", *style.StyleNumber);
    output.text += characterWords(style.CharProperty);
    appendTail(output, style);
}

void appendStyle(RtfOutput& output, const RtfParagraphStyle& style) {
    output.text += '{';
    appendWord(output.text, "s", *style.StyleNumber);
    const RtfDocument& document = output.document;
    const RtfParagraphStyle none;
    const RtfParagraphStyle* base = document.Styles.GetStyleResulting<RtfParagraphStyle>(style.BasedOn);
    if (!base) base = &none;
    output.text += paragraphWords(inheritedByParagraphs(document, style), inheritedByParagraphs(document, *base));
    output.text += characterWords(inheritedByRuns(document, style), inheritedByRuns(document, *base));
    appendTail(output, style);
}

void appendTableStyle(RtfOutput& output, Number number, std::string_view condition, const RtfTableStyle& style) {
    std::string& rtf = output.text;
    rtf += "{\\*";
    appendWord(rtf, "ts", *number);
    appendWord(rtf, "tsrowd");
    if (!condition.empty()) appendWord(rtf, condition);
    RtfRowProperty row = style.RowProperty;
    static_cast<RtfTableProperty&>(row) = style.TableProperty;
    row.Merge(style.RowProperty);
    rtf += rowWords(row);
    rtf += paragraphWords(style.ParagraphProperty);
    rtf += characterWords(style.CharProperty);
}

// The formats for parts of a table are entries of their own with the number of the style.
void appendStyle(RtfOutput& output, const RtfTableStyle& style) {
    appendTableStyle(output, style.StyleNumber, {}, style);
    appendTail(output, style);
    for (std::size_t i = 0; i < style.Conditions.size(); ++i) {
        if (!style.Conditions[i]) continue;
        appendTableStyle(output, style.StyleNumber, conditionFields[i].word, *style.Conditions[i]);
        appendTail(output, style);
    }
}

// An entry repeats the formatting of its base, but not its flags and links.
template <class Kind>
void appendStyles(RtfOutput& output, const RtfStyleTable& styles) {
    for (const auto& entry : styles) {
        const Kind* style = std::get_if<Kind>(entry.get());
        if (!style || styles.GetStyle(style->StyleNumber) != style) continue;
        Kind complete = *styles.GetStyleResulting<Kind>(style->StyleNumber);
        static_cast<RtfStyle&>(complete) = *style;
        appendStyle(output, complete);
    }
}

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfStyleTable& styles) {
    if (styles.empty()) return;
    output.text += "{\\stylesheet";
    // Some programs take each entry behind `\*` for style 0, and keep the last: so the real one comes after them.
    appendStyles<RtfCharStyle>(output, styles);
    appendStyles<RtfTableStyle>(output, styles);
    appendStyles<RtfParagraphStyle>(output, styles);
    output.text += '}';
}

}  // namespace folioport::rtf
