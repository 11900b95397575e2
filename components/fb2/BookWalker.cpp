#include "components/fb2/BookWalker.h"

#include <algorithm>
#include <utility>

#include "components/fb2/elements.h"
#include "platform/text/numbers.h"

namespace folioport::fb2 {

namespace {

enum class Kind {
    // These stand in a paragraph, or make one of their own with their neighbours.
    text,
    strong,
    emphasis,
    strikethrough,
    subscript,
    superscript,
    link,
    plain,
    // These stand between paragraphs.
    paragraph,
    verse,
    stanza,
    emptyLine,
    table,
    image,
    container,
    nothing,
};

bool isInline(Kind kind) { return kind <= Kind::plain; }

Kind kindOf(pugi::xml_node node) {
    constexpr std::pair<std::string_view, Kind> kinds[] = {
        {"p", Kind::paragraph},
        {"strong", Kind::strong},
        {"emphasis", Kind::emphasis},
        {"a", Kind::link},
        {"v", Kind::verse},
        {"stanza", Kind::stanza},
        {"empty-line", Kind::emptyLine},
        {"image", Kind::image},
        {"table", Kind::table},
        {"text-author", Kind::paragraph},
        {"strikethrough", Kind::strikethrough},
        {"sub", Kind::subscript},
        {"sup", Kind::superscript},
        {"code", Kind::plain},
        {"style", Kind::plain},
    };
    if (isText(node)) return Kind::text;
    if (node.type() != pugi::node_element) return Kind::nothing;
    const std::string_view name = localName(node.name());
    const auto* const kind = std::ranges::find(kinds, name, &std::pair<std::string_view, Kind>::first);
    return kind == std::end(kinds) ? Kind::container : kind->second;
}

/// Whether paragraphs or tables stand in a paragraph: no book should have that, but some do.
bool holdsBlocks(pugi::xml_node paragraph) {
    return std::ranges::any_of(paragraph.children(), [](pugi::xml_node child) {
        const Kind kind = kindOf(child);
        return (kind >= Kind::paragraph && kind <= Kind::table) || (kind == Kind::container && holdsBlocks(child));
    });
}

std::vector<pugi::xml_node> contentOf(pugi::xml_node element) {
    std::vector<pugi::xml_node> content;
    std::ranges::copy_if(element.children(), std::back_inserter(content), isContent);
    return content;
}

/// Text that stands directly in the table is a row of one cell.
std::vector<pugi::xml_node> cellsOf(pugi::xml_node row) { return isText(row) ? std::vector{row} : contentOf(row); }

int spanOf(pugi::xml_node cell, std::string_view name) {
    return leadingNumber(GetAttributeByLocalName(cell, name).value());
}

}  // namespace

void BookWalker::Convert(pugi::xml_node book) {
    for (const pugi::xml_node child : book.children()) {
        if (localName(child.name()) == "binary") {
            pictures_.AddBinary(child, idOf(child));
        }
    }
    for (const pugi::xml_node child : book.children()) {
        const std::string_view name = localName(child.name());
        if (name == "description") readDescription(child);
        if (name == "body") addBlock(child, name);
    }
    if (document_.hasWaitingTargets()) document_.AddEmptyLine();
}

void BookWalker::readDescription(pugi::xml_node description) {
    for (const pugi::xml_node child : description.children()) {
        if (localName(child.name()) == "title-info") readTitleInfo(child);
    }
    document_.AddContentsMarker();
}

void BookWalker::readTitleInfo(pugi::xml_node parent) {
    const bool isAuthor = localName(parent.name()) == "author";
    const auto isName = [](pugi::xml_node node) {
        const std::string_view name = localName(node.name());
        return name == "first-name" || name == "last-name";
    };
    const bool isNamed = isAuthor && std::ranges::any_of(parent.children(), [&](pugi::xml_node child) {
                             return isName(child) && !trim(textOf(child)).empty();
                         });
    for (const pugi::xml_node child : parent.children()) {
        const std::string_view name = localName(child.name());
        if (name == "book-title" || (isAuthor && (isNamed ? isName(child) : name == "nickname"))) {
            addBlocks(child.first_child(), {}, "title");
        } else if (name == "annotation" || name == "image") {
            addBlock(child, name);
        } else {
            readTitleInfo(child);
        }
    }
}

void BookWalker::addBlock(pugi::xml_node node, std::string_view context) {
    const bool isTarget = document_.addTarget(idOf(node));
    const Kind kind = kindOf(node);
    switch (kind) {
        case Kind::paragraph: addParagraph(node, context); break;
        case Kind::verse: addParagraph(node, "v"); break;
        case Kind::table: addTable(node); break;
        case Kind::nothing: break;
        default:
            // Pictures and empty lines have no content, but a book that writes text there means it to be read.
            if (kind == Kind::emptyLine) document_.AddEmptyLine();
            if (const Picture* picture = kind == Kind::image ? pictureOf(node) : nullptr)
                document_.addPicture(*picture);
            addBlocks(node.first_child(), {}, localName(node.name()));
            if (kind == Kind::stanza) document_.AddEmptyLine();
    }
    if (isTarget && document_.hasWaitingTargets()) document_.AddEmptyLine();
}

void BookWalker::addBlocks(pugi::xml_node first, pugi::xml_node end, std::string_view context) {
    for (pugi::xml_node node = first; node != end;) {
        Kind kind = kindOf(node);
        if (!isInline(kind)) {
            addBlock(node, context);
            node = node.next_sibling();
            continue;
        }
        paragraph_.clear();
        for (; node != end && (isInline(kind) || kind == Kind::nothing); kind = kindOf(node)) {
            addInline(node, {});
            node = node.next_sibling();
        }
        paragraph_.finish();
        if (!paragraph_.isEmpty()) document_.AddParagraph(paragraph_, context);
    }
}

void BookWalker::addParagraph(pugi::xml_node node, std::string_view context) {
    if (holdsBlocks(node)) return addBlocks(node.first_child(), {}, context);
    paragraph_.clear();
    addInlineChildren(node, {});
    paragraph_.finish();
    document_.AddParagraph(paragraph_, context);
}

void BookWalker::addTable(pugi::xml_node table) {
    const std::vector<pugi::xml_node> rows = contentOf(table);
    std::vector<std::vector<common::TableGrid::Span>> spans(rows.size());
    for (std::size_t row = 0; row < rows.size(); ++row) {
        for (const pugi::xml_node cell : cellsOf(rows[row]))
            spans[row].push_back({spanOf(cell, "colspan"), spanOf(cell, "rowspan")});
    }
    const common::TableGrid grid(spans, spareCells_);
    if (grid.columns() > 0) document_.beginTable(grid.columns());
    for (std::size_t row = 0; row < rows.size(); ++row) {
        // The first paragraph of this row or a later one carries it.
        document_.addTarget(idOf(rows[row]));
        if (!grid.rows()[row].empty()) addRow(grid.rows()[row], cellsOf(rows[row]));
    }
    if (grid.columns() > 0) document_.endTable();
}

void BookWalker::addRow(const common::TableGrid::Row& row, const std::vector<pugi::xml_node>& cells) {
    document_.beginRow();
    for (const common::TableGrid::Cell& cell : row) {
        document_.beginCell(cell.columns, cell.merge);
        if (cell.count > 0) addBlocks(cells[cell.first], cells[cell.first + cell.count - 1].next_sibling(), "body");
        document_.endCell();
    }
    document_.endRow();
}

void BookWalker::addInline(pugi::xml_node node, RunFormat format) {
    using Style = RunFormat::Style;
    const Kind kind = kindOf(node);
    switch (kind) {
        case Kind::text: paragraph_.addText(node.value(), format); return;
        case Kind::nothing: return;
        case Kind::strong:
            if (format.outermost == Style::none) format.outermost = Style::strong;
            format.isStrong = true;
            break;
        case Kind::emphasis:
            if (format.outermost == Style::none) format.outermost = Style::emphasis;
            format.isEmphasis = true;
            break;
        case Kind::strikethrough: format.isStruck = true; break;
        case Kind::subscript: format.position = RunFormat::Position::subscript; break;
        case Kind::superscript: format.position = RunFormat::Position::superscript; break;
        case Kind::link: {
            const pugi::xml_attribute address = GetAttributeByLocalName(node, "href");
            // Links don't nest, and one without an address is plain text.
            const std::string_view target = trim(address.value());
            if (!format.link && !target.empty() && target != "#") format.link = address;
            break;
        }
        default: break;
    }
    document_.addTarget(idOf(node));
    if (const Picture* picture = kind == Kind::image ? pictureOf(node) : nullptr) {
        paragraph_.addPicture(*picture, format);
    }
    addInlineChildren(node, format);
}

void BookWalker::addInlineChildren(pugi::xml_node node, const RunFormat& format) {
    for (const pugi::xml_node child : node.children()) addInline(child, format);
}

const Picture* BookWalker::pictureOf(pugi::xml_node image) {
    return pictures_.find(trim(GetAttributeByLocalName(image, "href").value()));
}

}  // namespace folioport::fb2
