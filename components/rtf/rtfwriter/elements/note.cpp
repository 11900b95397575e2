#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {
namespace {

std::string& placeOfBookmark(RtfOutput& output) {
    const bool isInCode = !output.openFields.empty() && !output.openFields.back().hasResult;
    return isInCode ? output.openFields.back().bookmarks : output.text;
}

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfBookmarkStart& start) {
    std::string& rtf = placeOfBookmark(output);
    rtf += "{\\*\\bkmkstart";
    if (start.FirstColumn.has_value()) appendWord(rtf, "bkmkcolf", *start.FirstColumn);
    if (start.LastColumn.has_value()) appendWord(rtf, "bkmkcoll", *start.LastColumn);
    rtf += ' ';
    EscapeRtfText(rtf, start.Name, output.document);
    rtf += '}';
}

void RenderToRtf(RtfOutput& output, const RtfBookmarkEnd& end) {
    std::string& rtf = placeOfBookmark(output);
    rtf += "{\\*\\bkmkend ";
    EscapeRtfText(rtf, end.Name, output.document);
    rtf += '}';
}

void RenderToRtf(RtfOutput& output, const RtfFootnote& note) {
    output.text += '{';
    appendCharacterWords(output, note.Property);
    // A note that has no raised text of its own right before it gets a number in some word processors, and others show
    // that text twice: an invisible joiner serves all.
    output.text += note.HasOwnMark ? "\\super\\u8205" : "\\chftn";
    output.text += note.Endnote ? "{\\footnote\\ftnalt" : "{\\footnote";
    RenderToRtf(output, note.Content);
    output.text += "}}";
}

}  // namespace folioport::rtf
