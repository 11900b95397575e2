#include <array>
#include <utility>

#include "components/rtf/rtfwriter/elements/RenderToRtf.h"
#include "components/rtf/rtfwriter/properties/properties.h"
#include "components/rtf/words/fields.h"

namespace folioport::rtf {
namespace {

struct PageSetupWord {
    Number RtfSectionProperty::*member;
    std::string_view word;
};

// What `\sectd` goes back to. The orientation isn't here: one that the document has would hold for all sections.
constexpr auto pageSetup = std::to_array<PageSetupWord>({
    {&RtfSectionProperty::PageWidth, "paperw"},
    {&RtfSectionProperty::PageHeight, "paperh"},
    {&RtfSectionProperty::MarginLeft, "margl"},
    {&RtfSectionProperty::MarginRight, "margr"},
    {&RtfSectionProperty::MarginTop, "margt"},
    {&RtfSectionProperty::MarginBottom, "margb"},
    {&RtfSectionProperty::Gutter, "gutter"},
});

}  // namespace

void RenderToRtf(RtfOutput& output, const RtfSectionProperty& section, const RtfSectionProperty* before) {
    std::string& rtf = output.text;
    RtfSectionProperty own = section;
    if (!before) {
        for (const PageSetupWord& setup : pageSetup) {
            const Number value = std::exchange(own.*setup.member, {});
            if (value.has_value()) appendWord(rtf, setup.word, *value);
        }
    }
    rtf += "\\sectd";
    appendWords(rtf, own);
    for (std::size_t i = 0; i < own.Columns.size(); ++i) {
        appendWord(rtf, "colno", static_cast<std::int64_t>(i + 1));
        if (own.Columns[i].Space.has_value()) appendWord(rtf, "colsr", *own.Columns[i].Space);
        if (own.Columns[i].Width.has_value()) appendWord(rtf, "colw", *own.Columns[i].Width);
    }
    for (const auto& border : sectionBorders) appendBorder(rtf, border.word, own.*border.member);
    for (const StoryField& story : sectionStories) {
        if (!(own.*story.member) || (before && own.*story.member == before->*story.member)) continue;
        rtf += '{';
        appendWord(rtf, story.word);
        RenderToRtf(output, *(own.*story.member));
        rtf += "\\par}";
    }
    rtf += '\n';
}

}  // namespace folioport::rtf
