#include "tests/components/fo/outline.h"

namespace folioport::layout {
namespace {

std::string outlineOf(const auto&) { return "?"; }
std::string outlineOf(const std::string& text) { return text; }
std::string outlineOf(const Tab&) { return "\t"; }
std::string outlineOf(const Break&) { return "\n"; }
std::string outlineOf(const NoteSeparator&) { return "--"; }
std::string outlineOf(const Anchor& anchor) { return '@' + anchor.name; }
std::string outlineOf(const PageField& field) { return '#' + field.anchor + field.stored; }
std::string outlineOf(const std::shared_ptr<const Footnote>& note) { return '(' + outline(note->blocks) + ')'; }
std::string outlineOf(const std::shared_ptr<const Float>& placed) {
    return '{' + outline(std::get<Frame>(placed->content).blocks) + '}';
}

std::string outlineOf(const Paragraph& paragraph) {
    std::string text = paragraph.labelLength > 0 ? "<" : "";
    for (std::size_t i = 0; i < paragraph.inlines.size(); ++i) {
        const Inline& item = paragraph.inlines[i];
        text += std::visit([](const auto& content) { return outlineOf(content); }, item.content);
        if (item.link) text += "->" + *item.link + ' ';
        if (i + 1 == paragraph.labelLength) text += '>';
    }
    return text;
}

std::string outlineOf(const Table& table) {
    std::string text = "[";
    for (const Row& row : table.rows) {
        if (&row != &table.rows.front()) text += '/';
        for (std::size_t i = 0; i < row.cells.size(); ++i) {
            const Cell& cell = row.cells[i];
            text.append(i > 0 ? "," : "").append(outline(cell.blocks));
            if (cell.column == i && cell.columnSpan * cell.rowSpan == 1) continue;
            text += '@' + std::to_string(cell.column) + ':' + std::to_string(cell.columnSpan) + "×" +
                    std::to_string(cell.rowSpan);
        }
    }
    return text + ']';
}

}  // namespace

std::unique_ptr<const Document> readWhole(std::string xml, std::function<void()> checkpoint) {
    auto document = readFo(XmlWindow(std::move(xml)), std::move(checkpoint));
    for (std::size_t i = 0; i < document->sections.size(); ++i) document->sections[i].blocks.has(SIZE_MAX);
    return document;
}

std::string outline(const Story& blocks) {
    std::string text;
    for (std::size_t i = 0; blocks.has(i); ++i) {
        if (i > 0) text += '|';
        text += std::visit([](const auto& content) { return outlineOf(content); },
                           static_cast<const Block::variant&>(blocks[i]));
    }
    return text;
}

}  // namespace folioport::layout
