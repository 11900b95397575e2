#include "document/docxreader/text/OOXContentReader.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/text/Blocks.h"
#include "document/docxreader/text/FieldMarks.h"
#include "document/docxreader/text/OOXParagraphReader.h"
#include "document/docxreader/text/OOXTableReader.h"

namespace folioport::document {
namespace {

bool isBlock(XmlName name) {
    return name == "w:p"_xml || name == "w:tbl"_xml || name == "m:oMathPara"_xml || name == "m:oMath"_xml;
}

// What is left of a paragraph whose mark was deleted joins the next paragraph.
class DeletedMarks {
public:
    // Nothing for a paragraph that ends in a later one. `next` is the name of the block behind it, 0 for none.
    std::optional<RtfParagraph> join(RtfParagraph paragraph, bool isOpen, XmlName next) {
        if (!isOpen && left_.empty()) return paragraph;
        std::ranges::move(paragraph.Items, std::back_inserter(left_));
        const bool goesOn = next != 0 && (next != "w:tbl"_xml || left_.empty());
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
    Blocks blocks(story);
    FieldMarks fields(story);
    static const LongTables none;
    Parse(
        parameter, blocks, fields, [&](TextItem item, bool) { items.push_back(std::move(item)); }, none);
    return items;
}

void OOXContentReader::Parse(const OOXReaderParameter& parameter, Blocks& blocks, FieldMarks& fields, const Add& add,
                             const LongTables& longTables) {
    Bookmarks& bookmarks = parameter.reading.bookmarks;
    DeletedMarks deletedMarks;
    // Answers the name of the next block, 0 at the end. Bookmarks on the way wait for a paragraph.
    const auto findBlock = [&]() -> XmlName {
        while (blocks.next()) {
            if (isBlock(blocks.name())) return blocks.name();
            if (Bookmarks::isMark(blocks.name())) bookmarks.wait(blocks.tag());
        }
        return 0;
    };
    std::uint32_t tableNumber = 0;
    const auto addPart = [&](RtfTable part) { add(std::move(part), false); };
    for (XmlName name = findBlock(), next = 0; name != 0; name = next) {
        OOXReaderParameter inner = parameter;  // each time, since the width of the text changes with the section
        inner.fields = &fields;
        if (name == "w:tbl"_xml) {
            fields.enter({});
            const auto known = longTables.find(++tableNumber);
            auto table = known == longTables.end()
                             ? OOXTableReader::Parse(inner, blocks.take())
                             : OOXTableReader::ParseLong(inner, blocks.content(), known->second, addPart);
            next = findBlock();
            if (table) add(std::move(*table), false);
        } else {
            const pugi::xml_node block = blocks.take();
            fields.enter(block);
            RtfParagraph paragraph = OOXParagraphReader::Parse(inner, block);
            const bool endsSection = block.child("w:pPr").child("w:sectPr");
            const bool isOpen = OOXParagraphReader::hasDeletedMark(block) && !endsSection;
            next = findBlock();
            // Marks behind the last paragraph have no other place to go to.
            if (next == 0) bookmarks.takeWaiting(paragraph);
            if (auto whole = deletedMarks.join(std::move(paragraph), isOpen, next)) add(std::move(*whole), endsSection);
        }
        // Behind a last table they get the paragraph that word processors add there.
        if (next == 0 && bookmarks.areWaiting()) add(OOXParagraphReader::Parse(inner, {}), false);
    }
}

}  // namespace folioport::document
