#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/head/head.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {

void RenderToRtf(RtfOutput& output, const RtfFontTable& fonts) {
    if (fonts.empty()) return;
    std::string& rtf = output.text;
    rtf += "\n{\\fonttbl";
    for (const RtfFont& font : fonts) {
        rtf += '{';
        appendWords(rtf, font);
        // A blank behind a group would belong to the name.
        if (font.hasValidPanose()) {
            rtf.append("{\\*\\panose ").append(font.Panose).append("}");
        } else {
            rtf += ' ';
        }
        EscapeRtfText(rtf, font.Name, output.document);
        if (!font.AlternativeName.empty()) {
            rtf += "{\\*\\falt ";
            EscapeRtfText(rtf, font.AlternativeName, output.document);
            rtf += '}';
        }
        rtf += ";}";
    }
    rtf += '}';
}

}  // namespace folioport::rtf
