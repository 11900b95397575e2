#include "components/txt/TxtWriter.h"

#include <algorithm>
#include <ranges>
#include <span>
#include <utility>

#include "components/txt/scriptSigns.h"
#include "document/model/tables/inheritance.h"
#include "platform/text/utf8.h"

namespace folioport::txt {
namespace {

using namespace document;

/// What the text of a block depends on beside it.
struct Target {
    const EncodedFile& file;
    const RtfDocument& document;
};

void appendLines(std::string& text, const SeenBlock& block, const Target& target);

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

/// Whether a cell holds code, whose lines and indents count.
bool holdsListing(const SeenStory& cell, const Target& target) {
    bool holds = false;
    for (const SeenBlock& block : cell) {
        const auto* paragraph = std::get_if<SeenParagraph>(&block);
        if (!paragraph) return false;
        const RtfParagraphStyle* style = styleOf(target.document, *paragraph->property);
        holds = holds || (style && equalIgnoringCase(style->Name, preformattedStyle));
    }
    return holds;
}

/// A cell has to fit between two tabs of one line.
void appendCell(std::string& text, const SeenStory& cell, const Target& target) {
    std::string lines;
    for (const SeenBlock& block : cell) appendLines(lines, block, target);
    std::ranges::replace_if(
        lines, [](char character) { return character == '\t' || character == '\f'; }, '\n');
    std::string_view before;
    for (const auto line : std::views::split(lines, '\n')) {
        const std::string_view words = trim({line.begin(), line.end()});
        if (!words.empty()) text.append(std::exchange(before, " ")) += words;
    }
}

/// Code stands line by line beside the numbers of its lines.
void appendListing(std::string& text, const std::vector<SeenStory>& row, const Target& target) {
    std::vector<std::string> cells(row.size());
    for (std::size_t i = 0; i < row.size(); ++i) {
        if (!holdsListing(row[i], target)) {
            appendCell(cells[i], row[i], target);
            continue;
        }
        for (const SeenBlock& block : row[i]) appendLines(cells[i], block, target);
        cells[i].resize(cells[i].find_last_not_of('\n') + 1);
    }
    std::vector<std::string_view> rest(cells.begin(), cells.end());
    do {
        for (std::string_view& lines : rest) {
            if (&lines != &rest.front()) text += '\t';
            const std::string_view line = lines.substr(0, lines.find('\n'));
            text += line;
            lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        }
        text += '\n';
    } while (!std::ranges::all_of(rest, &std::string_view::empty));
}

bool isFilled(const SeenBlock& block);

bool isFilledRow(const std::vector<SeenStory>& row) { return std::ranges::any_of(row | std::views::join, isFilled); }

bool isFilled(const SeenBlock& block) {
    if (const auto* table = std::get_if<SeenTable>(&block)) return std::ranges::any_of(table->cells, isFilledRow);
    const auto* paragraph = std::get_if<SeenParagraph>(&block);
    return !paragraph || !paragraph->pieces.empty();
}

/// A table that only places text on a page, such as a box or the columns of a letter.
bool isLayout(const std::vector<SeenStory>& row, const Target& target) {
    constexpr std::ptrdiff_t mostInData = 3;  // paragraphs, or rows of a table in the cell
    const auto isListing = [&](const SeenStory& cell) { return holdsListing(cell, target); };
    const auto isPlaced = [&](const SeenStory& cell) {
        std::ptrdiff_t lines = 0;
        for (const SeenBlock& block : cell) {
            const auto* table = std::get_if<SeenTable>(&block);
            if (table && std::ranges::any_of(table->cells | std::views::join, isListing)) return true;
            lines += table ? std::ranges::count_if(table->cells, isFilledRow) : isFilled(block);
        }
        return lines > mostInData;
    };
    return row.size() == 1 || std::ranges::any_of(row, isPlaced);
}

void appendTable(std::string& text, const SeenTable& table, const Target& target) {
    constexpr std::size_t mostBesideListing = 8;  // cells, as each line gets the tabs of all
    const auto isListing = [&](const SeenStory& cell) { return holdsListing(cell, target); };
    for (const std::vector<SeenStory>& row : table.cells) {
        if (isLayout(row, target)) {
            for (const SeenBlock& block : row | std::views::join) appendLines(text, block, target);
        } else if (row.size() <= mostBesideListing && std::ranges::any_of(row, isListing)) {
            appendListing(text, row, target);
        } else {
            for (const SeenStory& cell : row) {
                if (&cell != &row.front()) text += '\t';
                appendCell(text, cell, target);
            }
            text += '\n';
        }
    }
}

void appendLines(std::string& text, const SeenBlock& block, const Target& target) {
    if (const auto* paragraph = std::get_if<SeenParagraph>(&block))
        return appendParagraph(text, *paragraph, target.file);
    if (const auto* table = std::get_if<SeenTable>(&block)) return appendTable(text, *table, target);
    for (const SeenBlock& inner : std::get<SeenBox>(block).story) appendLines(text, inner, target);
}

}  // namespace

void TxtWriter::block(const SeenBlock& block) {
    const std::size_t waiting = lines_.size();
    appendLines(lines_, block, {file_, document_});
    hasText_ = hasText_ || lines_.find_first_not_of(" \t\n\f", waiting) != lines_.npos;
    if (!hasText_) return;
    file_.write(lines_);
    lines_.clear();
}

void TxtWriter::write(const SeenStory& story) {
    for (const SeenBlock& inner : story) block(inner);
}

}  // namespace folioport::txt
