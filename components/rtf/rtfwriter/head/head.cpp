#include "components/rtf/rtfwriter/head/head.h"

#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/words/fields.h"
#include "components/rtf/words/languages.h"

namespace folioport::rtf {
namespace {

void appendSeparator(RtfOutput& output, std::string_view word, const TextItemContainer& story) {
    if (story.empty()) return;
    output.text += "{\\*";
    appendWord(output.text, word);
    RenderToRtf(output, story);
    output.text += '}';
}

void appendBackground(std::string& rtf, Number color) {
    if (!color.has_value()) return;
    rtf += R"({\*\background{\shp{\*\shpinst{\sp{\sn shapeType}{\sv 1}}{\sp{\sn fillColor}{\sv )";
    rtf += std::to_string(*color);
    rtf += R"(}}{\sp{\sn fFilled}{\sv 1}}{\sp{\sn fLine}{\sv 0}}{\sp{\sn fBackground}{\sv 1}}}}})";
}

}  // namespace

void WriteHead(RtfOutput& output) {
    const RtfDocument& document = output.document;
    output.text += "{\\rtf1\\uc1";
    RenderToRtf(output, document.Property);
    if (const Number font = document.Property.DefaultFont; font.has_value()) {
        appendWord(output.text, "stshfdbch", *font);  // without a font for East Asian text, a row of blanks gets wider
        appendWord(output.text, "deff", *font);
    }
    if (const auto language = languageNumber(document.Information.Language))
        appendWord(output.text, "deflang", *language);
    if (const auto language = languageNumber(document.Information.EastAsianLanguage))
        appendWord(output.text, "deflangfe", *language);
    RenderToRtf(output, document.Fonts);
    RenderToRtf(output, document.Colors);
    RenderToRtf(output, document.Styles);
    RenderToRtf(output, document.Lists);
    RenderToRtf(output, document.ListOverrides);
    RenderToRtf(output, document.Information);
    appendBackground(output.text, document.Property.PageColor);
    output.text += "\\fet2";
    appendSeparator(output, "ftnsep", document.FootnoteSeparator);
    appendSeparator(output, "ftnsepc", document.FootnoteContinuationSeparator);
    appendSeparator(output, "aftnsep", document.EndnoteSeparator);
    appendSeparator(output, "aftnsepc", document.EndnoteContinuationSeparator);
    output.text += "\n\n";
}

void RenderToRtf(RtfOutput& output, const RtfDocumentProperty& property) {
    // What RTF means when it says nothing differs from what documents mean.
    RtfDocumentProperty form = property;
    if (!form.FootnotePosition.has_value()) form.FootnotePosition = RtfDocumentProperty::PageBottom;
    if (!form.EndnotePosition.has_value()) form.EndnotePosition = RtfDocumentProperty::DocumentEnd;
    if (!form.EndnoteFormat.has_value()) form.EndnoteFormat = NumberFormat::LowerRoman;
    if (!form.HtmlAutoSpacing.has_value()) form.HtmlAutoSpacing = 1;
    appendWords(output.text, form);
}

void RenderToRtf(RtfOutput& output, const RtfColorTable& colors) {
    if (colors.empty()) return;
    std::string& rtf = output.text;
    rtf += "\n{\\colortbl";
    for (const std::optional<RtfColor>& color : colors) {
        if (color) {
            appendWord(rtf, "red", color->Red);
            appendWord(rtf, "green", color->Green);
            appendWord(rtf, "blue", color->Blue);
        }
        rtf += ';';
    }
    rtf += '}';
}

}  // namespace folioport::rtf
