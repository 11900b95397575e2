#include "components/docxrenderer/structure/standsAside.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// The words of a line that lie on one side of a gutter.
struct Part : Extent {
    const Line* line = nullptr;
    double firstWord = 0;  // its width
    bool isRow = false;    // of a table, by its wide gaps
    bool isMark = false;   // of a list
};

/// As "•", "2.", "b)" and "[3]".
bool beginsWithMark(const Line& line) {
    const std::string_view text = line.segments.front().runs.front().text, word = text.substr(0, text.find(' '));
    return wordAsRead(line, 0).width() <= threshold::stackedWordEm * line.size &&
           (beginsWithBullet(word) || word == "o" || word.find_last_of(".)]") == word.size() - 1);
}

std::vector<Part> partsOf(std::span<const Row> rows, Extent side) {
    std::vector<Part> parts;
    for (const Row& row : rows) {
        if (!row.line) continue;
        const std::vector<Extent>& words = row.line->words;
        const auto first = std::ranges::lower_bound(words, side.left, {}, &Extent::left);
        const auto end = std::ranges::upper_bound(first, words.end(), side.right, {}, &Extent::right);
        if (first == end) continue;
        Part part{{first->left, (end - 1)->right}, row.line};
        part.firstWord = (row.line->rightToLeft ? *(end - 1) : *first).width();
        int gaps = 0;
        for (auto word = first + 1; word != end; ++word) {
            const double gap = word->left - (word - 1)->right;
            gaps += gap > threshold::tabEm * row.line->size;
            part.isRow |= gap > threshold::widestBlankEm * row.line->size;
        }
        part.isRow |= end - first < threshold::wordsForEachGap * gaps;
        part.isMark =
            asRead(part, row.line->rightToLeft).right == wordAsRead(*row.line, 0).right && beginsWithMark(*row.line);
        parts.push_back(part);
    }
    return parts;
}

/// Lines of one side that belong together.
struct Piece {
    double top = 0;
    double bottom = 0;
    int lines = 0;
    bool isProse = false;  // it has long lines that run on

    double centre() const { return (top + bottom) / 2; }
    double distanceTo(const Piece& other) const { return std::max(top, other.top) - std::min(bottom, other.bottom); }
};

void add(std::vector<Piece>& pieces, const Line& line, bool begins) {
    if (begins) pieces.push_back({.top = line.box.y});
    pieces.back().bottom = line.box.bottom();
    ++pieces.back().lines;
}

/// The first word of a line that runs on would have had no room on the line above.
std::vector<Piece> paragraphsOf(std::span<const Part> parts) {
    std::optional<Extent> reach;
    for (const Part& part : parts) reach = part.joined(reach);
    std::vector<Piece> paragraphs;
    for (const Part& part : parts) {
        const Line& line = *part.line;
        const Part* above = paragraphs.empty() ? nullptr : &part - 1;
        const auto endOf = [&](Extent extent) { return asRead(extent, line.rightToLeft).right; };
        const bool runsOn = above && !above->isRow && !part.isRow &&
                            line.baseLine - above->line->baseLine <= threshold::widestPitchEm * line.size &&
                            endOf(*reach) - endOf(*above) < part.firstWord + threshold::roomToSpareEm * line.size;
        add(paragraphs, line, !runsOn);
        paragraphs.back().isProse |= runsOn && above->width() >= threshold::columnSegmentEm * line.size;
    }
    return paragraphs;
}

/// On the same line.
bool beginsAt(double top, std::span<const Piece> paragraphs) {
    return std::ranges::binary_search(paragraphs, top, {}, &Piece::top);
}

/// A white line, or a paragraph that begins beside it, parts a note from the one above.
std::vector<Piece> notesOf(std::span<const Part> parts, std::span<const Piece> paragraphs) {
    std::vector<Piece> notes;
    for (const Part& part : parts) {
        const graphics::Box& box = part.line->box;
        const bool isApart = notes.empty() || box.y - notes.back().bottom > threshold::looseRowEm * part.line->size;
        add(notes, *part.line, isApart || beginsAt(box.y, paragraphs));
    }
    return notes;
}

}  // namespace

bool standsAside(std::span<const Row> rows, Extent aside, Extent text) {
    const std::vector<Part> parts = partsOf(rows, aside);
    if (parts.size() < threshold::leastColumnSegments ||
        2 * std::ranges::count_if(parts, &Part::isMark) > std::ssize(parts))
        return false;
    const std::vector<Piece> paragraphs = paragraphsOf(partsOf(rows, text));
    const std::vector<Piece> notes = notesOf(parts, paragraphs);
    const double near = threshold::besideTextEm * parts.front().line->size;

    int labels = 0, own = 0, away = 0;
    for (const Piece& note : notes) {
        const bool isAlone = note.lines == 1 && (&note == &notes.front() || note.distanceTo(*(&note - 1)) > near) &&
                             (&note == &notes.back() || note.distanceTo(*(&note + 1)) > near);
        bool isLabel = isAlone || beginsAt(note.top, paragraphs), isBesideProse = false;
        auto paragraph = std::ranges::upper_bound(paragraphs, note.bottom + near, {}, &Piece::top);
        while (paragraph != paragraphs.begin() && (--paragraph)->bottom >= note.top - near) {
            isBesideProse |= paragraph->isProse;
            isLabel |=
                paragraph->lines > note.lines && isWithin(threshold::samePlace / 2, note.centre(), paragraph->centre());
        }
        labels += isLabel;
        (isBesideProse ? own : away) += note.lines - isLabel;
    }
    return own >= threshold::leastColumnSegments && own >= 2 * labels && 2 * own >= away;
}

bool holdsProse(std::span<const Row> rows, Extent side) {
    return std::ranges::any_of(paragraphsOf(partsOf(rows, side)), [](const Piece& paragraph) {
        return paragraph.isProse && paragraph.lines >= threshold::leastColumnSegments;
    });
}

}  // namespace folioport::docxrenderer
