#pragma once

#include <pugixml.hpp>
#include <string_view>

#include "components/fb2/Document.h"
#include "components/fb2/Paragraph.h"
#include "components/fb2/Pictures.h"

namespace folioport::fb2 {

/// Walks over a book and decides what each element becomes.
class BookWalker {
public:
    BookWalker(Document& document, Pictures& pictures) : document_(document), pictures_(pictures) {}

    void Convert(pugi::xml_node book);

private:
    void readDescription(pugi::xml_node description);
    void readTitleInfo(pugi::xml_node parent);

    // `context` is the name of the element around, which gives paragraphs their style.
    void addBlock(pugi::xml_node node, std::string_view context);
    void addBlocks(pugi::xml_node first, pugi::xml_node end, std::string_view context);
    void addParagraph(pugi::xml_node node, std::string_view context);
    void addTable(pugi::xml_node table);
    void addRow(const common::TableGrid::Row& row, const std::vector<pugi::xml_node>& cells);

    void addInline(pugi::xml_node node, RunFormat format);
    void addInlineChildren(pugi::xml_node node, const RunFormat& format);
    const Picture* pictureOf(pugi::xml_node image);

    Document& document_;
    Pictures& pictures_;
    Paragraph paragraph_;  // the one that is being gathered
    int spareCells_ = 1'000'000;
};

}  // namespace folioport::fb2
