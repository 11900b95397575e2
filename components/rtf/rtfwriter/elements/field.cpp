#include <utility>

#include "components/rtf/modelNames.h"
#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"
#include "document/model/fields/FieldWalk.h"
#include "document/model/text/plainText.h"

namespace folioport::rtf {
namespace {

// Word processors give a result that they compute the formatting of the code. But simple programs find a link only when
// its code is one piece of text without formatting, and its switches only behind a plain backslash.
void appendCode(RtfOutput& output, std::string_view code, const Shared<RtfCharProperty>& format) {
    std::string& rtf = output.text;
    rtf += '{';
    if (!FieldInstruction(code).is("HYPERLINK")) {
        appendCharacterWords(output, format, " ");  // the code has no part in the script of the text round it
        rtf += ' ';
    }
    for (std::size_t end; (end = code.find('\\')) != std::string_view::npos; code.remove_prefix(end + 1)) {
        EscapeRtfText(rtf, code.substr(0, end), output.document);
        rtf += "\\\\";
    }
    EscapeRtfText(rtf, code, output.document);
    rtf += '}';
}

// A result goes on with the paragraph round the field: only its text counts.
void renderResult(RtfOutput& output, const TextItemContainer& result) {
    for (const TextItem& item : result) {
        if (&item != &result.front()) output.text += "\\par\n";
        if (const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&item)) {
            RenderToRtf(output, paragraph->Items);
        } else {
            RenderToRtf(output, std::get<RtfTable>(item));
        }
    }
}

std::string_view wordOf(Number mode) {
    constexpr std::string_view words[] = {"", "\\flddirty", "\\fldedit", "\\fldlock", "\\fldpriv"};
    return mode > 0 && mode < 5 ? words[*mode] : "";
}

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfField& field) {
    if (field.ResultOnly) return renderResult(output, field.Result);
    std::string& rtf = output.text;
    rtf.append("{\\field").append(wordOf(field.Mode)).append("{\\*\\fldinst");
    appendCode(output, plainText(field.Instruction), resultFormat(field, *output.position.paragraph));
    if (field.Alternate) rtf += "\\fldalt";
    if (!field.DataField.empty()) {
        rtf += "{\\*\\datafield ";
        EscapeRtfText(rtf, field.DataField, output.document);
        rtf += '}';
    }
    rtf += "}{\\fldrslt";
    renderResult(output, field.Result);
    rtf += "}}";
}

void RenderToRtf(RtfOutput& output, const OOXFieldBegin& begin) {
    output.openFields.push_back({output.position.paragraphNumber, begin.Property});
    output.text += "{\\field";
    if (begin.Dirty.isOn()) output.text += "\\flddirty";
    if (begin.Lock.isOn()) output.text += "\\fldlock";
    output.text += "{\\*\\fldinst";
}

void RenderToRtf(RtfOutput& output, const OOXFieldInsertText& text) {
    appendCode(output, text.Instruction.Text, output.openFields.back().format);
}

void RenderToRtf(RtfOutput& output, const OOXFieldSeparate&) {
    RtfOutput::OpenField& field = output.openFields.back();
    field.hasResult = true;
    output.text += "}{\\fldrslt";
    output.text += std::exchange(field.bookmarks, {});
}

void RenderToRtf(RtfOutput& output, const OOXFieldEnd&) {
    // A field without a result has an empty one: many programs wait for it.
    if (!output.openFields.back().hasResult) RenderToRtf(output, OOXFieldSeparate());
    const RtfOutput::OpenField field = std::move(output.openFields.back());
    output.openFields.pop_back();
    output.text += "}}";
    // The end of the group brings back the formatting of the paragraph in which the field began.
    if (field.paragraphNumber != output.position.paragraphNumber)
        appendParagraphProperties(output, *output.position.paragraph);
}

}  // namespace folioport::rtf
