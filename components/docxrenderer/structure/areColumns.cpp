#include "components/docxrenderer/structure/areColumns.h"

#include <algorithm>
#include <limits>

#include "components/docxrenderer/structure/DrawnText.h"
#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

namespace {

constexpr double beyondPage = std::numeric_limits<double>::infinity();

/// Not a row of short cells that were drawn one after the other.
bool isOneText(const DrawnPart& part, double length) {
    return !part.line || std::ranges::any_of(part.line->segments, [&](const Segment& segment) {
        return std::min(part.right, segment.right) - std::max(part.left, segment.left) >= length;
    });
}

/// Whether there are several cells in what was drawn in one go.
bool isRowOfCells(const DrawnPart& part) {
    const auto areCells = [&](const Extent& word, const Extent& next) {
        return word.centre() > part.left && next.centre() < part.right &&
               next.left - word.right >= threshold::drawnGutterEm * part.size;
    };
    return part.line && std::ranges::adjacent_find(part.line->words, areCells) != part.line->words.end();
}

bool hasLetter(std::string_view text) {
    while (!text.empty())
        if (kindOf(takeCharacter(text)) >= CharacterKind::letter) return true;
    return false;
}

/// What stands on one side of a gutter.
class Side {
public:
    Side(Rows rows, Extent place) : place_(place) {
        for (const Row& row : rows)
            for (const DrawnPart& part : row.parts)
                if (isInside(part)) reach_ = part.joined(reach_);
    }

    /// Whether the row has a line here.
    bool add(const Row& row) {
        const auto part = std::ranges::find_if(row.parts, [&](Extent extent) { return isInside(extent); });
        if (part == row.parts.end()) return false;
        if (lines++ > 0) {
            shortestStep_ = std::min(shortestStep_, part->baseLine - last_.baseLine);
            longestStep_ = std::max(longestStep_, part->baseLine - last_.baseLine);
        }
        for (const DrawnPart& other : row.parts) {
            const double length = threshold::columnSegmentEm * other.size;
            if (!isInside(other) || other.width() < length) continue;
            ++longLines_;
            hasLongText_ |= isOneText(other, length);
        }
        rowsOfCells += isRowOfCells(*part);
        if (row.line) addText(*row.line, *part);
        last_ = *part;
        unpaired = part->baseLine;
        return true;
    }

    /// Or of a table of its own.
    bool isOfText() const { return hasLongText_ || (longLines_ > 0 && lines > 1); }
    bool areMost(int count) const { return 2 * count > lines; }
    /// Whether its lines are evenly spaced, but not as those of the other.
    bool hasOwnStep(const Side& other) const {
        const auto isEven = [](const Side& side) {
            return side.lines > 2 && isWithin(threshold::samePlace, side.shortestStep_, side.longestStep_);
        };
        return isEven(*this) && isEven(other) && !isWithin(threshold::samePlace, longestStep_, other.longestStep_);
    }

    int lines = 0;
    int withWords = 0;
    int withLongWords = 0;  // formulas have only short ones
    int labels = 0;         // with a colon at their end
    int entries = 0;        // of an index
    int items = 0;          // of a list with bullets
    int rowsOfCells = 0;
    double unpaired = -beyondPage;  // the base line of the last one that has no partner yet
    bool mayGoOn = false;           // whether the last one may go on with the sentence above
    bool goesOn = false;            // and there was no room for its first word

private:
    bool isInside(Extent extent) const { return extent.left >= place_.left && extent.right <= place_.right; }

    void addText(const Line& line, const DrawnPart& part) {
        std::string_view start, end;
        for (const Segment& segment : line.segments) {
            if (!isInside(segment)) continue;
            if (start.empty()) start = segment.runs.front().text;
            end = segment.runs.back().text;
        }
        withWords += hasLetter(end);
        labels += end.ends_with(':');
        entries += endsWithPageNumber(end);
        items += beginsWithBullet(start);
        withLongWords += hasLongWord(line);

        const auto endOf = [&](Extent extent) { return asRead(extent, line.rightToLeft).right; };
        mayGoOn = endsInside_ && beginsSmall(start);
        goesOn = mayGoOn && last_.width() >= threshold::columnSegmentEm * part.size &&
                 endOf(*reach_) - endOf(last_) < Stretch{part}.firstWord() + threshold::roomToSpareEm * part.size;
        endsInside_ = endsInsideSentence(end);
    }

    /// East Asian words touch each other.
    bool hasLongWord(const Line& line) const {
        Extent word{-beyondPage, -beyondPage};
        for (const Extent& next : line.words) {
            if (!isInside(next)) continue;
            word = next.left - word.right < threshold::blankEm * line.size ? next.joined(word) : next;
            if (word.width() >= threshold::longWordEm * line.size) return true;
        }
        return false;
    }

    Extent place_;
    std::optional<Extent> reach_;
    DrawnPart last_;
    bool endsInside_ = false;  // a sentence
    int longLines_ = 0;
    bool hasLongText_ = false;
    double shortestStep_ = beyondPage;
    double longestStep_ = 0;
};

/// Whether two blocks stand side by side that don't know of each other, as an address and the data of a letter: the
/// second has labels and values of its own, or both have lines at other distances.
bool areApart(const Side& first, const Side& second, int pairs) {
    return first.lines > 1 && first.areMost(first.withLongWords) && second.areMost(second.withLongWords) &&
           ((first.rowsOfCells == 0 && second.rowsOfCells > 1 && second.areMost(second.rowsOfCells)) ||
            (first.hasOwnStep(second) && pairs < threshold::pairShare * std::min(first.lines, second.lines)));
}

}  // namespace

bool areColumns(Rows rows, Extent strip) {
    Extent before{-beyondPage, strip.left}, behind{strip.right, beyondPage};
    if (isMostlyRightToLeft(rows)) std::swap(before, behind);
    Side first(rows, before), second(rows, behind);
    int pairs = 0, near = 0;  // on one line, or nearly so
    int torn = 0;             // entries of a list beside the middle of a text's sentence
    int rest = 0;             // of the first, below the second
    for (const Row& row : rows) {
        const bool isInFirst = first.add(row), isInSecond = second.add(row);
        rest = isInSecond ? 0 : rest + isInFirst;
        pairs += isInFirst && isInSecond;
        torn += isInFirst && isInSecond && ((first.goesOn && !second.mayGoOn) || (second.goesOn && !first.mayGoOn));
        // What is filled into a form may stand a little higher or lower.
        if ((!isInFirst && !isInSecond) || std::abs(first.unpaired - second.unpaired) > row.box.height / 2) continue;
        ++near;
        first.unpaired = second.unpaired = -beyondPage;
    }
    const int fewestTorn = first.items == first.lines ? 1 : 2;  // bullets stand before no labels
    if ((first.isOfText() && second.isOfText()) || std::min(first.items, second.items) > 1 ||
        areApart(first, second, pairs) || (torn >= fewestTorn && torn >= threshold::tornShare * pairs))
        return true;
    if (!first.isOfText() && !second.isOfText()) pairs = near;  // a menu stands near the lines of a text by chance
    // Most labels have a partner, but for a few at the end. A list without numbers may look so too. Its entries stay
    // whole when it is read row by row, but values without their labels would tell nothing.
    return std::min(first.withWords, second.withWords) >= threshold::fewestListLines && !first.areMost(first.labels) &&
           ((first.areMost(first.entries) && second.areMost(second.entries)) || rest > threshold::mostEmptyValues ||
            pairs < threshold::pairShare * std::min(first.lines, second.lines));
}

}  // namespace folioport::docxrenderer
