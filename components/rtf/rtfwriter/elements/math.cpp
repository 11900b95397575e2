#include "components/rtf/rtfwriter/EscapeRtfText.h"
#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {
namespace {

// Programs that don't know equations show their text: they pass over the properties alone.
void renderElement(RtfOutput& output, const RtfMath& element) {
    std::string& rtf = output.text;
    rtf += element.Name.ends_with("Pr") ? "{\\*\\m" : "{\\m";
    rtf += element.Name;
    appendWords(rtf, element.Properties);
    if (!element.Value.empty()) {
        rtf += ' ';
        EscapeRtfText(rtf, element.Value, output.document);
    }
    for (const MathItem& item : element.Elements) {
        if (const auto* child = std::get_if<std::unique_ptr<RtfMath>>(&item)) {
            renderElement(output, **child);
        } else {
            RenderToRtf(output, std::get<RtfChar>(item));
        }
    }
    rtf += '}';
}

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfMath& equation) {
    output.text += "{\\mmath";
    renderElement(output, equation);
    output.text += '}';
}

}  // namespace folioport::rtf
