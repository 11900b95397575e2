#include "document/docxreader/MainOutline.h"

#include "document/docxreader/elements.h"
#include "document/docxreader/text/Blocks.h"

namespace folioport::document {

MainOutline::MainOutline(XmlWalk main, const std::function<void()>& checkpoint) {
    main.next();
    main.open();
    while (main.next()) {
        if (main.name() == "w:body") {
            main.open();
            readBody(main, checkpoint);
        } else if (main.name() == "w:background" && !background) {
            background = copy(main.take());
        }
    }
    main.next();  // finds what is wrong behind the root
}

void MainOutline::readBody(XmlWalk& main, const std::function<void()>& checkpoint) {
    int count = 0;
    const std::function<void()> passOne = [&] {  // a block or a row
        if (++count % 1000 == 0) checkpoint();
    };
    Body& body = bodies.emplace_back();
    pugi::xml_node last;
    bool hasItems = false;
    std::uint32_t paragraphs = 0, tables = 0;
    Blocks blocks(main);
    while (blocks.next()) {
        passOne();
        if (blocks.name() == "w:sectPr"_xml && !last) last = copy(blocks.take());
        hasItems |= blocks.name() == "w:p"_xml || blocks.name() == "w:tbl"_xml;
        if (blocks.name() == "w:tbl"_xml) {
            ++tables;
            if (TableOutline table(blocks.content(), passOne); table.isLong())
                body.longTables.emplace(tables, std::move(table));
        }
        if (blocks.name() != "w:p"_xml) continue;
        ++paragraphs;
        if (!blocks.mayHave("fldChar") && !blocks.mayHave("sectPr")) continue;
        const pugi::xml_node paragraph = blocks.take();
        body.fields.look(paragraph, paragraphs);
        if (const pugi::xml_node section = paragraph.child("w:pPr").child("w:sectPr")) {
            body.sections.push_back(copy(section));
            hasItems = false;
        }
    }
    body.fields.finish();
    if (last || hasItems || body.sections.empty()) body.sections.push_back(last);
}

}  // namespace folioport::document
