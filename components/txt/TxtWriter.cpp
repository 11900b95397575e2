#include "components/txt/TxtWriter.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "platform/text/utf8.h"

namespace folioport::txt {
namespace {

using namespace document;

void appendLines(std::string& text, const SeenBlock& block);

void appendParagraph(std::string& text, const SeenParagraph& paragraph) {
    constexpr std::size_t blanksForALevel = 2;
    if (!paragraph.listText.empty()) {
        const auto level = std::clamp<std::int64_t>(paragraph.property->ListLevel.value_or(0), 0, listLevelCount - 1);
        text.append(blanksForALevel * level, ' ').append(paragraph.listText);
        if (!paragraph.listGap.empty()) text += ' ';
    }
    // A page begins with a form feed. There are no columns: their breaks only divide text.
    const std::size_t start = text.size();
    bool isDivided = false;
    int newPages = 0;
    const auto append = [&](std::string_view piece) {
        if (std::exchange(isDivided, false)) text += '\n';
        text.append(std::exchange(newPages, 0), '\f') += piece;
    };
    for (const SeenPiece& piece : paragraph.pieces) {
        if (const auto* run = std::get_if<SeenText>(&piece.content)) append(run->text);
        if (const auto* mark = std::get_if<SeenNoteMark>(&piece.content)) append(mark->text());
        if (const auto* kind = std::get_if<SeenBreak>(&piece.content)) {
            isDivided = *kind != SeenBreak::line && text.size() > start && text.back() != '\n';
            if (*kind == SeenBreak::line) text += '\n';
            if (*kind == SeenBreak::page) ++newPages;
        }
    }
    const std::string feeds(newPages, '\f');
    text += isDivided ? '\n' + feeds : feeds + '\n';
}

/// A cell has to fit between two tabs of one line.
void appendCell(std::string& text, const SeenStory& cell) {
    std::string lines;
    for (const SeenBlock& block : cell) appendLines(lines, block);
    std::ranges::replace_if(
        lines, [](char character) { return character == '\t' || character == '\f'; }, '\n');
    std::string_view before;
    for (const auto line : std::views::split(lines, '\n')) {
        const std::string_view words = trim({line.begin(), line.end()});
        if (!words.empty()) text.append(std::exchange(before, " ")) += words;
    }
}

/// A table that only places text on a page, such as a box or the columns of a letter.
bool isLayout(const std::vector<SeenStory>& row) {
    constexpr std::ptrdiff_t mostInData = 3;
    const auto isFilled = [](const SeenBlock& block) {
        const auto* paragraph = std::get_if<SeenParagraph>(&block);
        return !paragraph || !paragraph->pieces.empty();
    };
    return row.size() == 1 || std::ranges::any_of(row, [&](const SeenStory& cell) {
               return std::ranges::count_if(cell, isFilled) > mostInData;
           });
}

void appendTable(std::string& text, const SeenTable& table) {
    for (const std::vector<SeenStory>& row : table.cells) {
        if (isLayout(row)) {
            for (const SeenBlock& block : row | std::views::join) appendLines(text, block);
            continue;
        }
        for (const SeenStory& cell : row) {
            if (&cell != &row.front()) text += '\t';
            appendCell(text, cell);
        }
        text += '\n';
    }
}

void appendLines(std::string& text, const SeenBlock& block) {
    if (const auto* paragraph = std::get_if<SeenParagraph>(&block)) return appendParagraph(text, *paragraph);
    if (const auto* table = std::get_if<SeenTable>(&block)) return appendTable(text, *table);
    for (const SeenBlock& inner : std::get<SeenBox>(block).story) appendLines(text, inner);
}

}  // namespace

void TxtWriter::block(const SeenBlock& block) {
    const std::size_t waiting = lines_.size();
    appendLines(lines_, block);
    hasText_ = hasText_ || lines_.find_first_not_of(" \t\n\f", waiting) != lines_.npos;
    if (!hasText_) return;
    file_.write(lines_);
    lines_.clear();
}

void TxtWriter::write(const SeenStory& story) {
    for (const SeenBlock& inner : story) block(inner);
}

}  // namespace folioport::txt
