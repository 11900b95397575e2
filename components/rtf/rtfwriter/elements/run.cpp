#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {

void RenderToRtf(RtfOutput& output, const RtfChar& run) {
    if (run.Text.empty()) return;
    std::string& rtf = output.text;
    rtf += '{';
    appendCharacterWords(output, run.Property, run.Text);
    rtf += ' ';
    EscapeRtfText(rtf, run.Text, output.document, &*run.Property);
    rtf += '}';
}

void RenderToRtf(RtfOutput& output, const RtfCharSpecial& special) {
    const std::string_view word = specialCharacters[special.Kind].word;
    if (word.empty()) return;
    std::string& rtf = output.text;
    rtf += '{';
    appendCharacterWords(output, special.Property);
    if (special.Kind == RtfCharSpecial::LineBreak && special.Clear.has_value()) appendWord(rtf, "lbr", *special.Clear);
    appendWord(rtf, word);  // also for a position tab, which programs that lack its words would drop
    rtf += '}';
}

}  // namespace folioport::rtf
