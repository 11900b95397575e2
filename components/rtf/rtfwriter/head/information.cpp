#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/head/head.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {

void RenderToRtf(RtfOutput& output, const RtfInformation& information) {
    std::string& rtf = output.text;
    constexpr std::string_view start = "\n{\\info";
    const std::size_t before = rtf.size();
    rtf += start;
    for (const InformationText& text : informationTexts) {
        if ((information.*text.member).empty()) continue;
        rtf.append("{\\").append(text.word).append(" ");
        EscapeRtfText(rtf, information.*text.member, output.document);
        rtf += '}';
    }
    for (const InformationTime& time : informationTimes) {
        if (!(information.*time.member).isSet()) continue;
        rtf.append("{\\").append(time.word);
        appendWords(rtf, information.*time.member);
        rtf += '}';
    }
    for (const Field<RtfInformation>& field : informationFields) {
        const Number value = information.*field.member;
        if (!value.has_value()) continue;
        rtf += '{';
        appendWord(rtf, field.word, *value);
        rtf += '}';
    }
    if (rtf.size() == before + start.size()) {
        rtf.resize(before);
    } else {
        rtf += '}';
    }
}

}  // namespace folioport::rtf
