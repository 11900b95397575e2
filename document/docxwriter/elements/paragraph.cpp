/*
 * Writes stories, paragraphs and their items to the end of part.xml. A paragraph is opened, filled
 * with its properties, list text and items, and then closed. Meanwhile part.paragraph holds its
 * style and offsets for the code that runs in between.
 */
#include <utility>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/tables/inheritance.h"

namespace folioport::document {
namespace {

// For an item held by pointer the second overload is the closer match and passes on the object, so
// the pointer must not be null.
struct ItemRenderer {
    Part& part;

    void operator()(const auto& item) const { RenderToOOX(part, item); }
    template <class Element>
    void operator()(const std::unique_ptr<Element>& item) const {
        RenderToOOX(part, *item);
    }
};

}  // namespace

void RenderToOOX(Part& part, const TextItemContainer& story) {
    for (const TextItem& item : story) std::visit([&](const auto& block) { RenderToOOX(part, block); }, item);
    // A table cell has to end in a paragraph, so a story that is empty or ends in a table gets a
    // blank one.
    if (story.empty() || !std::holds_alternative<RtfParagraph>(story.back())) part.xml += "<w:p/>";
}

void RenderToOOX(Part& part, const RtfParagraph& paragraph, std::string_view section) {
    // A paragraph can be rendered while another is open, so the outer state is moved aside and put
    // back behind the end tag.
    OpenParagraph outer = std::move(part.paragraph);
    openParagraph(part, paragraph, section);
    part.xml += "</w:p>";
    part.paragraph = std::move(outer);
}

void openParagraph(Part& part, const RtfParagraph& paragraph, std::string_view section) {
    // Replacing the whole record also clears the link. The style must be set before the
    // properties, which are written against it.
    part.paragraph = {part.xml.size()};
    part.paragraph.style = styleOf(part.package.document, *paragraph.Property);
    part.xml += "<w:p>";
    appendParagraphProperties(part, paragraph, section);
    part.paragraph.content = part.xml.size();
    appendListText(part, paragraph);
    RenderToOOX(part, paragraph.Items);
}

void RenderToOOX(Part& part, const std::vector<ParagraphItem>& items) {
    for (auto item = items.begin(); item != items.end(); ++item) {
        // The mark of a note comes behind the reference here.
        const auto next = item + 1;
        const auto* note = next == items.end() ? nullptr : std::get_if<std::unique_ptr<RtfFootnote>>(&*next);
        // Mark, note, text become note, mark, text; the iterator then steps over the note already
        // written.
        const bool isMark = note && (*note)->HasOwnMark;
        if (isMark) std::visit(ItemRenderer{part}, *next);
        std::visit(ItemRenderer{part}, *item);
        if (isMark) item = next;
    }
}

void appendParagraphProperties(Part& part, const RtfParagraph& paragraph, std::string_view section) {
    constexpr std::string_view startTag = "<w:pPr>";
    Package& package = part.package;
    std::string& xml = part.xml;
    const std::size_t start = xml.size();
    xml += startTag;
    const RtfParagraphStyle* style = part.paragraph.style;
    const auto make = [&](const RtfParagraphProperty& record, Number bullet = {}) {
        if (!style) return paragraphProperties(package, record, {}, bullet);
        return package.styles.reference("w:pStyle", *style) +
               paragraphProperties(package, record, inheritedByParagraphs(package.document, *style), bullet);
    };
    const RtfParagraphProperty& property = *paragraph.Property;
    // An override that leads to a list goes before the old bullet. The bullet calls make directly,
    // since its number has to be passed along.
    if (paragraph.OldList->IsBullet() && !package.numbering.numberOf(property.ListOverride).has_value()) {
        xml += make(property, package.numbering.numberOf(paragraph.OldList));
    } else {
        xml += paragraph.Property.written(make, style);
    }
    appendRunProperties(part, paragraph.CharProperty);
    xml += section;
    // Nothing followed the start tag, so it is taken back.
    if (xml.size() == start + startTag.size()) {
        xml.resize(start);
    } else {
        xml += "</w:pPr>";
    }
}

// The stored text is needed only where no list number was written: a bullet always has one, and so
// does an override that leads to a list.
void appendListText(Part& part, const RtfParagraph& paragraph) {
    if (paragraph.ListText.empty() || paragraph.OldList->IsBullet()) return;
    if (!part.package.numbering.numberOf(paragraph.Property->ListOverride).has_value())
        RenderToOOX(part, paragraph.ListText);
}

}  // namespace folioport::document
