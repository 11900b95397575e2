#include "components/txt/TxtWriter.h"

#include <algorithm>
#include <ranges>
#include <span>
#include <utility>

#include "components/txt/scriptSigns.h"
#include "platform/text/utf8.h"

namespace folioport::txt {
namespace {

using namespace document;

void appendLines(std::string& text, const SeenBlock& block, const EncodedFile& file);

Script scriptOf(const SeenPiece& piece) {
    if (!holds_alternative<SeenText>(piece.content)) return Script::none;
    if (piece.property->Superscript.isOn()) return Script::raised;
    return piece.property->Subscript.isOn() ? Script::lowered : Script::none;
}

/// The text of pieces in one script: "⁶" where the file can hold that, else "6".
std::string textInScript(std::span<const SeenPiece> pieces, const EncodedFile& file) {
    std::string text;
    for (const SeenPiece& piece : pieces) text += std::get<SeenText>(piece.content).text;
    const std::string signs = scriptSigns(text, scriptOf(pieces.front()));
    return signs.empty() || !file.canHold(signs) ? text : signs;
}

bool endsLine(SeenBreak kind) { return kind != SeenBreak::column && kind != SeenBreak::page; }

/// Whether it has only lines that nobody sees, as those by which a web page goes on below its floats.
bool isHairline(const SeenParagraph& paragraph) {
    constexpr int thinnestLine = 20;  // twips; exact heights are negative
    const document::Number height = paragraph.property->LineSpacing;
    const bool isThin = height < 0 && height >= -thinnestLine;
    return isThin && !paragraph.pieces.empty() && std::ranges::all_of(paragraph.pieces, [](const SeenPiece& piece) {
               const auto* kind = std::get_if<SeenBreak>(&piece.content);
               return kind && endsLine(*kind);
           });
}

void appendParagraph(std::string& text, const SeenParagraph& paragraph, const EncodedFile& file) {
    constexpr std::size_t blanksForALevel = 2;
    if (paragraph.listText.empty() && isHairline(paragraph)) return;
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
    for (auto next = paragraph.pieces.begin(); next != paragraph.pieces.end();) {
        const SeenPiece& piece = *next++;
        if (const Script script = scriptOf(piece); script != Script::none) {
            next = std::find_if(next, paragraph.pieces.end(), [&](auto& other) { return scriptOf(other) != script; });
            append(textInScript({&piece, std::to_address(next)}, file));
            continue;
        }
        if (const auto* run = std::get_if<SeenText>(&piece.content)) append(run->text);
        if (const auto* mark = std::get_if<SeenNoteMark>(&piece.content)) append(mark->text());
        if (const auto* kind = std::get_if<SeenBreak>(&piece.content)) {
            isDivided = !endsLine(*kind) && text.size() > start && text.back() != '\n';
            if (endsLine(*kind)) text += '\n';
            if (*kind == SeenBreak::page) ++newPages;
        }
    }
    const std::string feeds(newPages, '\f');
    text += isDivided ? '\n' + feeds : feeds + '\n';
}

/// A cell has to fit between two tabs of one line.
void appendCell(std::string& text, const SeenStory& cell, const EncodedFile& file) {
    std::string lines;
    for (const SeenBlock& block : cell) appendLines(lines, block, file);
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

void appendTable(std::string& text, const SeenTable& table, const EncodedFile& file) {
    for (const std::vector<SeenStory>& row : table.cells) {
        if (isLayout(row)) {
            for (const SeenBlock& block : row | std::views::join) appendLines(text, block, file);
            continue;
        }
        for (const SeenStory& cell : row) {
            if (&cell != &row.front()) text += '\t';
            appendCell(text, cell, file);
        }
        text += '\n';
    }
}

void appendLines(std::string& text, const SeenBlock& block, const EncodedFile& file) {
    if (const auto* paragraph = std::get_if<SeenParagraph>(&block)) return appendParagraph(text, *paragraph, file);
    if (const auto* table = std::get_if<SeenTable>(&block)) return appendTable(text, *table, file);
    for (const SeenBlock& inner : std::get<SeenBox>(block).story) appendLines(text, inner, file);
}

}  // namespace

void TxtWriter::block(const SeenBlock& block) {
    const std::size_t waiting = lines_.size();
    appendLines(lines_, block, file_);
    hasText_ = hasText_ || lines_.find_first_not_of(" \t\n\f", waiting) != lines_.npos;
    if (!hasText_) return;
    file_.write(lines_);
    lines_.clear();
}

void TxtWriter::write(const SeenStory& story) {
    for (const SeenBlock& inner : story) block(inner);
}

}  // namespace folioport::txt
