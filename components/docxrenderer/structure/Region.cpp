#include "components/docxrenderer/structure/Region.h"

#include <algorithm>
#include <map>

#include "components/docxrenderer/structure/findParagraphs.h"
#include "components/docxrenderer/text/findLines.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// The stretches from top to bottom that blocks have taken.
class Heights {
public:
    bool take(double top, double bottom) {
        const auto next = taken_.lower_bound(top);
        if (next != taken_.end() && next->first < bottom) return false;
        if (next != taken_.begin() && std::prev(next)->second > top) return false;
        return taken_.emplace(top, bottom).second;
    }

private:
    std::map<double, double> taken_;
};

void floatOverlapping(std::vector<Block>& blocks) {
    std::vector<Block*> flow;
    for (Block& block : blocks)
        if (!block.floats) flow.push_back(&block);
    std::ranges::stable_sort(flow, std::greater(), [](const Block* block) {
        return std::pair(!std::holds_alternative<const Illustration*>(block->content),
                         block->box.width * block->box.height);
    });

    Heights heights;
    for (Block* block : flow) {
        const auto* paragraph = std::get_if<Paragraph>(&block->content);
        const double tolerance = paragraph ? threshold::overlapEm * paragraph->size() / 2 : 0;
        block->floats = !heights.take(block->box.y + tolerance, block->box.bottom() - tolerance);
        if (block->floats) block->readAt.y += tolerance * 2;  // after the paragraph that begins beside it
    }
}

/// Whether a word in smaller letters stands before a line, as the number of a note does.
bool leadsInto(const Block& larger, const Block& smaller) {
    const auto *text = std::get_if<Paragraph>(&larger.content), *mark = std::get_if<Paragraph>(&smaller.content);
    if (!text || !mark || larger.floats || mark->size() > threshold::largestScriptShare * text->size()) return false;
    const Line &line = text->lines.front(), &word = mark->lines.front();
    return mark->lines.size() == 1 && word.words.size() == 1 && word.baseLine <= line.baseLine &&
           word.box.centre().y < line.box.bottom() &&
           (text->rightToLeft ? word.box.x > larger.box.right() : word.box.right() < larger.box.x) &&
           !beginsInsideSentence(line.segments.front().runs.front().text);
}

void readMarksFirst(std::vector<Block>& blocks) {
    for (std::size_t i = 1; i < blocks.size(); ++i) {
        const bool isLast = i + 1 == blocks.size() || blocks[i + 1].box.y >= blocks[i - 1].box.bottom();
        if (isLast && leadsInto(blocks[i - 1], blocks[i])) std::swap(blocks[i - 1], blocks[i]);
    }
}

}  // namespace

void Region::setText(const DrawnPage& page, std::span<const std::uint32_t> glyphs) {
    lines = findLines(page, glyphs);
    const auto others = std::ranges::find_if(lines, [](const Line& line) { return line.kind != Line::level; });
    double top = page.height;  // they keep their own order
    for (auto line = others; line != lines.end(); ++line) top = std::min(top, line->box.y);
    for (auto line = others; line != lines.end(); ++line) {
        Paragraph paragraph{.rightToLeft = line->rightToLeft};
        paragraph.lines.push_back(std::move(*line));
        Block& block = blocks.emplace_back(blockOf(std::move(paragraph)));
        block.floats = true;
        block.readAt.y = top;
    }
    lines.erase(others, lines.end());
}

std::optional<Extent> Region::extentOfLines() const {
    std::optional<Extent> extent;
    for (const Line& line : lines) extent = line.joined(extent);
    return extent;
}

std::optional<Extent> Region::extent() const {
    std::optional<Extent> extent = extentOfLines();
    for (const Block& block : blocks)
        if (!block.floats) extent = block.extent().joined(extent);
    return extent;
}

Block blockOf(Paragraph paragraph) {
    graphics::Box box = paragraph.lines.front().box;
    for (const Line& line : paragraph.lines) box = box.joined(line.box);
    return {.content = std::move(paragraph), .box = box, .readAt = {box.centre().x, box.y}};
}

std::vector<Block> floatingText(const DrawnPage& page, std::vector<Line> lines, Extent reach) {
    std::vector<Block> blocks;
    for (Paragraph& paragraph : findParagraphs(page, std::move(lines), reach))
        blocks.emplace_back(blockOf(std::move(paragraph))).floats = true;
    return blocks;
}

Column columnOf(const DrawnPage& page, Region region, Extent reach) {
    Column column{reach, std::move(region.blocks), region.isSidebar};
    for (Paragraph& paragraph : findParagraphs(page, std::move(region.lines), reach, region.isSidebar))
        column.blocks.push_back(blockOf(std::move(paragraph)));
    floatOverlapping(column.blocks);
    std::ranges::stable_sort(column.blocks, {}, [](const Block& block) { return block.readAt.y; });
    readMarksFirst(column.blocks);
    return column;
}

}  // namespace folioport::docxrenderer
