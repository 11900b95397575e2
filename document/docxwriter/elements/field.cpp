#include <algorithm>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/fields/FieldInstruction.h"
#include "document/model/tables/inheritance.h"
#include "document/model/text/plainText.h"
#include "platform/text/percentEncoding.h"
#include "platform/text/utf8.h"

namespace folioport::document {
namespace {

// Whether a result is more than a piece of one paragraph.
bool spansParagraphs(const TextItemContainer& result) {
    const auto isSpanningField = [](const ParagraphItem& item) {
        const auto* field = std::get_if<std::unique_ptr<RtfField>>(&item);
        return field && spansParagraphs((*field)->Result);
    };
    if (result.size() > 1) return true;
    return std::ranges::any_of(result, [&](const TextItem& item) {
        const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&item);
        return !paragraph || std::ranges::any_of(paragraph->Items, isSpanningField);
    });
}

void openLink(Part& part, std::string startTag) {
    part.xml += startTag;
    part.paragraph.link = std::move(startTag);
}

void closeLink(Part& part) {
    if (part.xml.ends_with(part.paragraph.link)) {
        part.xml.resize(part.xml.size() - part.paragraph.link.size());
    } else {
        part.xml += "</w:hyperlink>";
    }
}

// Ends the open paragraph and gives the start of the one that goes on after it. Properties stand before the text of a
// paragraph, but come with the mark that ends it.
std::string endParagraph(Part& part, const RtfParagraph& mark) {
    std::string& xml = part.xml;
    const OpenParagraph& open = part.paragraph;
    if (!open.link.empty()) closeLink(part);
    std::string next = xml.substr(open.start, open.content - open.start);
    const std::string text = xml.substr(open.content);
    xml.resize(open.start);
    xml += "<w:p>";
    appendParagraphProperties(part, mark);
    xml.append(text).append("</w:p>");
    return next;
}

void continueParagraph(Part& part, const std::string& start) {
    part.paragraph.start = part.xml.size();
    part.xml += start;
    part.paragraph.content = part.xml.size();
    part.xml += part.paragraph.link;
}

// A table divides the paragraph round it; no empty half stays before it.
void renderInside(Part& part, const RtfTable& table) {
    const OpenParagraph& open = part.paragraph;
    const bool isEmpty = part.xml.size() == open.content + open.link.size();
    const std::string next = endParagraph(part, {});
    if (isEmpty) part.xml.resize(open.start);
    RenderToOOX(part, table);
    continueParagraph(part, next);
}

// The first paragraph of a result goes on with the open one; what follows the field goes on with the last. So these two
// keep the style of the paragraph round the field.
void renderResult(Part& part, const TextItemContainer& result) {
    const RtfParagraphStyle* const outerStyle = part.paragraph.style;
    for (const TextItem& item : result) {
        if (const RtfTable* table = std::get_if<RtfTable>(&item)) {
            renderInside(part, *table);
            continue;
        }
        const RtfParagraph& paragraph = std::get<RtfParagraph>(item);
        if (&item != &result.front() && &item != &result.back())
            part.paragraph.style = styleOf(part.package.document, *paragraph.Property);
        if (&item != &result.front()) appendListText(part, paragraph);
        RenderToOOX(part, paragraph.Items);
        if (&item != &result.back()) continueParagraph(part, endParagraph(part, paragraph));
        part.paragraph.style = outerStyle;
    }
}

void renderLink(Part& part, const HyperlinkInstruction& link, const TextItemContainer& result) {
    std::string startTag = "<w:hyperlink";
    if (!link.address.empty()) {
        const std::string address = percentEncoded(link.address, " ");
        appendAttribute(startTag, "r:id",
                        part.relationships.AddRelationship("hyperlink", address, OOXRelsWriter::External));
    }
    if (!link.anchor.empty()) appendAttribute(startTag, "w:anchor", link.anchor);
    if (!link.tip.empty()) appendAttribute(startTag, "w:tooltip", link.tip);
    if (!link.frame.empty()) appendAttribute(startTag, "w:tgtFrame", link.frame);
    openLink(part, startTag + ">");
    renderResult(part, result);
    closeLink(part);
    part.paragraph.link.clear();
}

// A locked field keeps its result, such as the date of a letter, when others are updated.
void appendLock(std::string& xml, bool isLocked) {
    if (isLocked) appendAttribute(xml, "w:fldLock", "true");
}

void renderMark(Part& part, std::string_view kind, bool isLocked = false) {
    part.xml += "<w:r><w:fldChar";
    appendAttribute(part.xml, "w:fldCharType", kind);
    appendLock(part.xml, isLocked);
    part.xml += "/></w:r>";
}

// What a word processor puts into an empty result looks like the instruction.
void renderEmptyResult(Part& part, const TextItemContainer& instruction) {
    const RtfParagraph* paragraph = std::get_if<RtfParagraph>(&instruction.front());
    const RtfChar* run =
        paragraph && !paragraph->Items.empty() ? std::get_if<RtfChar>(&paragraph->Items.front()) : nullptr;
    if (!run) return;
    part.xml += "<w:r>";
    appendRunProperties(part, run->Property);
    part.xml += "<w:t/></w:r>";
}

void renderInstruction(Part& part, std::string_view instruction) {
    part.xml += "<w:r><w:instrText xml:space=\"preserve\">";
    appendXml(part.xml, instruction);
    part.xml += "</w:instrText></w:r>";
}

}  // namespace

void RenderToOOX(Part& part, const RtfField& field) {
    const std::string text = field.ResultOnly ? std::string() : plainText(field.Instruction);
    const std::string_view instruction = trim(text);
    if (instruction.empty()) return renderResult(part, field.Result);
    if (const FieldInstruction parsed(instruction); parsed.is("HYPERLINK")) {
        const HyperlinkInstruction link = *parsed.link();
        // A link can't hold another.
        if (link.leadsNowhere() || !part.paragraph.link.empty()) return renderResult(part, field.Result);
        return renderLink(part, link, field.Result);
    }
    const bool isLocked = field.Mode == RtfField::Locked;
    if (spansParagraphs(field.Result)) {
        renderMark(part, "begin", isLocked);
        renderInstruction(part, instruction);
        renderMark(part, "separate");
        renderResult(part, field.Result);
        renderMark(part, "end");
        return;
    }
    part.xml += "<w:fldSimple";
    appendAttribute(part.xml, "w:instr", instruction);
    appendLock(part.xml, isLocked);
    part.xml += ">";
    renderResult(part, field.Result);
    if (!hasContent(field.Result)) renderEmptyResult(part, field.Instruction);
    part.xml += "</w:fldSimple>";
}

void RenderToOOX(Part& part, const OOXFieldBegin& begin) { renderMark(part, "begin", begin.Lock.isOn()); }
void RenderToOOX(Part& part, const OOXFieldInsertText& text) { renderInstruction(part, text.Instruction.Text); }
void RenderToOOX(Part& part, const OOXFieldSeparate&) { renderMark(part, "separate"); }
void RenderToOOX(Part& part, const OOXFieldEnd&) { renderMark(part, "end"); }

}  // namespace folioport::document
