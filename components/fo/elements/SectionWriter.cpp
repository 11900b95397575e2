#include "components/fo/elements/SectionWriter.h"

#include "components/fo/elements/StoryWriter.h"
#include "components/fo/elements/writeNote.h"

namespace folioport::fo {
namespace {

using Section = document::RtfSectionProperty;

std::string_view startOf(const Section& section) {
    switch (section.Break.value_or(Section::NextPage)) {
        case Section::Continuous: return "continuous";
        case Section::NextColumn: return "column";
        case Section::EvenPage: return "even-page";
        case Section::OddPage: return "odd-page";
        default: return "";
    }
}

std::string_view displayAlignOf(const Section& section) {
    switch (section.VerticalAlign.value_or(Section::Top)) {
        case Section::Centre: return "center";
        case Section::Bottom: return "after";
        case Section::Justified: return "justify";
        default: return "";
    }
}

std::string unequalColumnsOf(const Section& section) {
    std::string text;
    for (const Section::Column& column : section.Columns) {
        if (!text.empty()) text += ' ';
        text += twipsText(column.Width.value_or(0)) + ' ' + twipsText(column.Space.value_or(0));
    }
    return text;
}

// The margins of the master reach to header and footer; the body's own are the rest.
void writeBodyRegion(std::string& xml, const Section& section) {
    startTag(xml, "fo:region-body")
        .twips("margin-top", section.MarginTop.value_or(0) - section.HeaderDistance.value_or(0))
        .twips("margin-bottom", section.MarginBottom.value_or(0) - section.FooterDistance.value_or(0))
        .number("column-count", section.ColumnCount)
        .twips("column-gap", section.ColumnSpace)
        .text("x:columns", unequalColumnsOf(section))
        .flag("x:column-rule", section.LineBetweenColumns.isOn())
        .text("display-align", displayAlignOf(section))
        .endElement();
}

void writePageBorders(std::string& xml, const Section& section, const document::RtfColorTable& colors) {
    std::string lines;
    Attributes(lines).borders(colors, section);
    if (lines.empty()) return;
    const auto has = [&](Section::PageBorderOption option) {
        return (section.BorderOptions.value_or(0) & option) != 0;
    };
    startTag(xml, "x:page-borders")
        .markup(lines)
        .flag("from-page-edge", has(Section::FromPageEdge))
        .flag("behind-text", has(Section::BehindText))
        .text("pages", has(Section::FirstPageOnly)  ? "first"
                       : has(Section::NotFirstPage) ? "other"
                                                    : "")
        .endElement();
}

// WordprocessingML names the number before the first.
void writeLineNumbers(std::string& xml, const Section& section) {
    if (!(section.LineNumberStep > 0)) return;
    const document::Number restart = section.LineNumberRestart;
    startTag(xml, "x:line-numbers")
        .number("step", section.LineNumberStep)
        .number("first", section.LineNumberStart.value_or(0) + 1)
        .twips("distance", section.LineNumberDistance > 0 ? section.LineNumberDistance : std::nullopt)
        .text("restart", restart == Section::LinesContinuous    ? "never"
                         : restart == Section::LinesEachSection ? "section"
                                                                : "page")
        .endElement();
}

bool hasNotesBeneathText(const Section& section, const document::RtfDocumentProperty& settings) {
    return section.FootnotePosition.has_value()
               ? section.FootnotePosition == Section::BeneathText
               : settings.FootnotePosition == document::RtfDocumentProperty::BeneathText;
}

}  // namespace

void SectionWriter::begin(const Section& section) {
    ++count_;
    writing_.gridPitch = section.Grid.isOn() && section.GridPitch > 0 ? section.GridPitch : std::nullopt;
    writeMaster(section);
    writing_.tag("fo:page-sequence")
        .text("master-reference", "section" + std::to_string(count_))
        .number("initial-page-number", section.PageNumberRestart.isOn() ? section.PageNumberStart : std::nullopt)
        .number("x:number-format", section.PageNumberFormat)
        .text("x:start", startOf(section))
        .flag("x:title-page", section.TitlePage.isOn())
        .flag("x:notes-beneath-text", hasNotesBeneathText(section, writing_.document.Property))
        .beginContent();
    writeHeaderOrFooter("xsl-region-before", section.DefaultHeader);
    writeHeaderOrFooter("first-header", section.FirstHeader);
    writeHeaderOrFooter("even-header", section.EvenHeader);
    writeHeaderOrFooter("xsl-region-after", section.DefaultFooter);
    writeHeaderOrFooter("first-footer", section.FirstFooter);
    writeHeaderOrFooter("even-footer", section.EvenFooter);
    if (count_ == 1) writeFootnoteSeparators(writing_);
    writing_.tag("fo:flow").text("flow-name", "xsl-region-body").beginContent();
}

void SectionWriter::end() { writing_.xml += "</fo:flow></fo:page-sequence>"; }

void SectionWriter::writeMaster(const Section& section) {
    startTag(masters_, "fo:simple-page-master")
        .text("master-name", "section" + std::to_string(count_))
        .twips("page-width", section.PageWidth)
        .twips("page-height", section.PageHeight)
        .text("margin", sidesText(section.HeaderDistance.value_or(0), section.MarginRight.value_or(0),
                                  section.FooterDistance.value_or(0), section.MarginLeft.value_or(0)))
        .text("writing-mode", section.RightToLeft.isOn() ? "rl-tb" : "")
        .twips("x:grid-pitch", writing_.gridPitch)
        .twips("x:gutter", section.Gutter)
        .flag("x:gutter-at-right", section.RightGutter.isOn())
        .beginContent();
    writeBodyRegion(masters_, section);
    masters_ += "<fo:region-before/><fo:region-after/>";
    writePageBorders(masters_, section, writing_.document.Colors);
    writeLineNumbers(masters_, section);
    masters_ += "</fo:simple-page-master>";
}

// A story that came before is only named.
void SectionWriter::writeHeaderOrFooter(std::string_view flowName, const Story& story) {
    if (!story) return;
    const auto [entry, isNew] = storyNumbers_.try_emplace(story, storyNumbers_.size() + 1);
    writing_.tag("fo:static-content").text("flow-name", flowName).number("x:story", entry->second).beginContent();
    if (isNew) writeStory(writing_, *story, Frames::floating);
    writing_.xml += "</fo:static-content>";
}

}  // namespace folioport::fo
