#include "document/docxreader/text/OOXContentReader.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/text/FieldMarks.h"
#include "document/docxreader/text/OOXParagraphReader.h"
#include "document/docxreader/text/OOXTableReader.h"

namespace folioport::document {
namespace {

bool isBlock(pugi::xml_node node) {
    const XmlName name = xmlName(node);
    return name == "w:p"_xml || name == "w:tbl"_xml || name == "m:oMathPara"_xml || name == "m:oMath"_xml;
}

// What is left of a paragraph whose mark was deleted joins the next paragraph.
class DeletedMarks {
public:
    // Nothing for a paragraph that ends in a later one. `next` is the block behind its element.
    std::optional<RtfParagraph> join(RtfParagraph paragraph, pugi::xml_node element, pugi::xml_node next) {
        const bool isOpen = OOXParagraphReader::hasDeletedMark(element) && !element.child("w:pPr").child("w:sectPr");
        if (!isOpen && left_.empty()) return paragraph;
        std::ranges::move(paragraph.Items, std::back_inserter(left_));
        const bool goesOn = next && (xmlName(next) != "w:tbl"_xml || left_.empty());
        if (isOpen && goesOn) return std::nullopt;
        paragraph.Items = std::exchange(left_, {});
        return paragraph;
    }

private:
    std::vector<ParagraphItem> left_;
};

// The bare text of all paragraphs below `story`, found without recursion.
TextItemContainer flattened(const OOXReaderParameter& parameter, pugi::xml_node story) {
    TextItemContainer items;
    story.find_node([&](pugi::xml_node node) {
        const XmlName name = xmlName(node);
        if (name == "w:p"_xml) {
            items.push_back(OOXParagraphReader::Parse(parameter, {}));
        } else if (name == "w:t"_xml && !items.empty()) {
            auto& paragraph = std::get<RtfParagraph>(items.back());
            paragraph.AddItem(RtfChar{node.text().get(), paragraph.CharProperty});
        }
        return false;
    });
    return items;
}

}  // namespace

TextItemContainer OOXContentReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node story) {
    if (parameter.isTooDeep()) return flattened(parameter, story);
    TextItemContainer items;
    Parse(parameter, story, [&](TextItem item, pugi::xml_node, std::int64_t) { items.push_back(std::move(item)); });
    return items;
}

void OOXContentReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node story, const Add& add) {
    Bookmarks& bookmarks = parameter.reading.bookmarks;
    FieldMarks fields(story);
    DeletedMarks deletedMarks;

    const Content content = contentOf(story);
    auto next = content.begin();
    std::vector<pugi::xml_node> marks;
    const auto findBlock = [&] {
        for (; next != content.end() && !isBlock(*next); ++next)
            if (Bookmarks::isMark(*next)) marks.push_back(*next);
    };
    const auto waitWithMarks = [&] {
        for (const pugi::xml_node mark : marks) bookmarks.wait(mark);
        marks.clear();
    };
    findBlock();
    waitWithMarks();
    while (next != content.end()) {
        const pugi::xml_node block = *next;
        ++next;
        findBlock();
        OOXReaderParameter inner = parameter;  // each time, since the width of the text changes with the section
        inner.fields = &fields;
        std::optional<TextItem> item;
        if (xmlName(block) == "w:tbl"_xml) {
            if (auto table = OOXTableReader::Parse(inner, block)) item = std::move(*table);
            waitWithMarks();
        } else {
            RtfParagraph paragraph = OOXParagraphReader::Parse(inner, block);
            waitWithMarks();
            // Marks behind the last paragraph have no other place to go to.
            if (next == content.end()) bookmarks.takeWaiting(paragraph);
            if (auto whole = deletedMarks.join(std::move(paragraph), block, *next)) item = std::move(*whole);
        }
        if (item) add(std::move(*item), block, next.position());
        // Behind a last table they get the paragraph that word processors add there.
        if (next == content.end() && bookmarks.areWaiting())
            add(OOXParagraphReader::Parse(inner, {}), {}, next.position());
    }
}

}  // namespace folioport::document
