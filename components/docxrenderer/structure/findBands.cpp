#include "components/docxrenderer/structure/findBands.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <ranges>

#include "components/docxrenderer/structure/Joints.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/structure/findDrawnColumns.h"
#include "components/docxrenderer/structure/standsAside.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

namespace {

constexpr double farAway = std::numeric_limits<double>::infinity();

struct Gutter {
    /// What tells that there are columns. The order of drawing tells it best.
    enum Evidence : std::uint8_t { sidebar, places, drawing };

    Extent strip;
    Rows rows;
    Evidence evidence = places;
};

/// As lines to sign on are.
bool isToWriteOn(const Segment& segment) {
    return std::ranges::all_of(segment.runs,
                               [](const Run& run) { return run.text.find_first_not_of('_') == run.text.npos; });
}

/// Calls `take` with each segment of text; those that a leader joins, as a title and its page number, are one.
void forEachStretch(const Line& line, const auto& take) {
    std::optional<Extent> stretch;
    for (const Segment& segment : line.segments) {
        if (isToWriteOn(segment)) continue;
        if (stretch && !segment.hasLeader) take(*std::exchange(stretch, std::nullopt));
        stretch = segment.joined(stretch);
    }
    if (stretch) take(*stretch);
}

bool liesOnLeader(const Line& line, Extent strip) {
    if (std::ranges::none_of(line.segments, &Segment::hasLeader)) return false;
    bool found = false;
    forEachStretch(line, [&](Extent stretch) { found |= stretch.left < strip.right && stretch.right > strip.left; });
    return found;
}

bool touches(const Row& row, Extent strip) {
    if (!row.line) return row.box.x < strip.right && row.box.right() > strip.left;
    const auto& words = row.line->words;
    const auto word = std::ranges::upper_bound(words, strip.left, {}, &Extent::right);
    return (word != words.end() && word->left < strip.right) || liesOnLeader(*row.line, strip);
}

/// Whether enough long segments lie between two places to make a column.
bool holdsColumn(Rows rows, double left, double right) {
    int count = 0;
    for (const Row& row : rows) {
        if (!row.line) continue;
        forEachStretch(*row.line, [&](Extent stretch) {
            count += std::min(stretch.right, right) - std::max(stretch.left, left) >=
                     threshold::columnSegmentEm * row.line->size;
        });
        if (count >= threshold::leastColumnSegments) return true;
    }
    return false;
}

bool isMostlyRightToLeft(Rows rows) {
    const auto isReadSo = [](const Row& row) { return row.line && row.line->rightToLeft; };
    return 2 * std::ranges::count_if(rows, isReadSo) > std::ssize(rows);
}

/// Not a row of short cells that were drawn one after the other.
bool isOneText(const DrawnPart& part, double length) {
    return !part.line || std::ranges::any_of(part.line->segments, [&](const Segment& segment) {
        return std::min(part.right, segment.right) - std::max(part.left, segment.left) >= length;
    });
}

bool hasLetter(std::string_view text) {
    while (!text.empty())
        if (kindOf(takeCharacter(text)) >= CharacterKind::letter) return true;
    return false;
}

/// What stands on one side of a gutter.
struct Side {
    int lines = 0;
    int withWords = 0;
    int labels = 0;   // with a colon at their end
    int entries = 0;  // of an index
    int longLines = 0;
    bool hasLongText = false;
    double unpaired = -farAway;  // the base line of the last one that has no partner yet

    /// Whether the row has a line between these places.
    bool add(const Row& row, Extent place) {
        const auto isInside = [&](Extent extent) { return extent.left >= place.left && extent.right <= place.right; };
        const auto part = std::ranges::find_if(row.parts, isInside);
        if (part == row.parts.end()) return false;
        ++lines;
        unpaired = part->baseLine;
        for (const DrawnPart& other : row.parts) {
            const double length = threshold::columnSegmentEm * other.size;
            if (!isInside(other) || other.width() < length) continue;
            ++longLines;
            hasLongText |= isOneText(other, length);
        }
        if (!row.line) return true;
        std::string_view text;
        for (const Segment& segment : row.line->segments)
            if (isInside(segment)) text = segment.runs.back().text;
        withWords += hasLetter(text);
        labels += text.ends_with(':');
        entries += endsWithPageNumber(text);
        return true;
    }
    /// Or of a table of its own.
    bool isOfText() const { return hasLongText || (longLines > 0 && lines > 1); }
    bool areMost(int count) const { return 2 * count > lines; }
};

/// Whether what was drawn side by side are columns: texts, or lists such as the entries of an index. Labels and their
/// values are none: there most lines have a partner, but for a few at the end. A list without numbers may look so too.
/// Its entries stay whole when it is read row by row, but values without their labels would tell nothing.
bool areColumns(Rows rows, Extent strip) {
    Extent before{-farAway, strip.left}, behind{strip.right, farAway};
    if (isMostlyRightToLeft(rows)) std::swap(before, behind);
    Side first, second;
    int pairs = 0, near = 0;  // on one line, or nearly so
    int rest = 0;             // of the first, below the second
    for (const Row& row : rows) {
        const bool isInFirst = first.add(row, before), isInSecond = second.add(row, behind);
        rest = isInSecond ? 0 : rest + isInFirst;
        pairs += isInFirst && isInSecond;
        // What is filled into a form may stand a little higher or lower.
        if ((!isInFirst && !isInSecond) || std::abs(first.unpaired - second.unpaired) > row.box.height / 2) continue;
        ++near;
        first.unpaired = second.unpaired = -farAway;
    }
    if (first.isOfText() && second.isOfText()) return true;
    if (!first.isOfText() && !second.isOfText()) pairs = near;  // a menu stands near the lines of a text by chance
    return std::min(first.withWords, second.withWords) >= threshold::fewestListLines && !first.areMost(first.labels) &&
           ((first.areMost(first.entries) && second.areMost(second.entries)) || rest > threshold::mostEmptyValues ||
            pairs < threshold::pairShare * std::min(first.lines, second.lines));
}

/// Where the lines of the second column begin.
double secondStart(Rows rows, Extent strip) {
    const bool rightToLeft = isMostlyRightToLeft(rows);
    double start = farAway;
    for (const Row& row : rows) {
        for (const DrawnPart& part : row.parts) {
            const Extent read = asRead(part, rightToLeft);
            if (read.left >= asRead(strip, rightToLeft).right) start = std::min(start, read.left);
        }
    }
    return start;
}

bool hasSidebar(Rows rows, double left, Extent strip, double right) {
    const Extent before{left, strip.left}, behind{strip.right, right};
    if (holdsColumn(rows, behind.left, behind.right)) return standsAside(rows, before, behind);
    return holdsColumn(rows, before.left, before.right) && standsAside(rows, behind, before);
}

double usualSize(Rows rows) {
    std::vector<double> sizes;
    for (const Row& row : rows)
        if (row.line) sizes.push_back(row.line->size);
    if (sizes.empty()) return farAway;
    const auto middle = sizes.begin() + std::ssize(sizes) / 2;
    std::ranges::nth_element(sizes, middle);
    return *middle;
}

/// A gutter ends where something begins after a gap, so only the strips before such places are tried. From the left.
/// Where the order of drawing tells columns, narrower ones are safe too.
std::vector<Extent> possibleStrips(Rows rows, double em, bool wereDrawn) {
    const double width = (wereDrawn ? threshold::drawnGutterEm : threshold::gutterEm) * em;
    std::vector<double> ends;
    for (const Row& row : rows) {
        ends.push_back(std::floor(row.box.x));
        if (!row.line) continue;
        const auto& words = row.line->words;
        for (std::size_t i = 1; i < words.size(); ++i)
            if (words[i].left - words[i - 1].right >= width) ends.push_back(std::floor(words[i].left));
    }
    std::ranges::sort(ends);
    ends.erase(std::unique(ends.begin(), ends.end()), ends.end());

    std::vector<Extent> strips;
    for (const double end : ends)
        if (end - ends.front() > em) strips.push_back({end - width, end});
    return strips;
}

/// How many rows at one end of a run are a title or closing lines that only happen to leave the gutter free: a few
/// on one side of it, beyond all on the other side, and set off from the rest.
std::size_t looseRows(std::ranges::random_access_range auto rows, Extent strip, double em) {
    const auto side = [&](const Row& row) { return (row.box.right() > strip.left) - (row.box.x < strip.right); };
    const auto whiteBetween = [](const graphics::Box& one, const graphics::Box& other) {
        return -one.intersection(other).height;
    };
    const std::size_t most = std::min<std::size_t>(threshold::mostLooseRows, rows.size() - 1);
    std::size_t loose = 0;
    for (std::size_t count = 1; count <= most && side(rows[0]) != 0 && side(rows[count - 1]) == side(rows[0]); ++count)
        if (whiteBetween(rows[count - 1].box, rows[count].box) > threshold::looseRowEm * em) loose = count;
    return loose;
}

/// So many at most above and below.
Rows withoutLooseRows(Rows rows, Extent strip, double em, std::size_t above, std::size_t below) {
    rows = rows.subspan(std::min(looseRows(rows, strip, em), above));
    return rows.first(rows.size() - std::min(looseRows(rows | std::views::reverse, strip, em), below));
}

double heightOf(Rows rows) { return rows.back().box.bottom() - rows.front().box.y; }

/// Finds the highest columns of some rows. Short ones may go on with others, whose second begins at `known`.
class GutterFinder {
public:
    GutterFinder(Rows rows, double em, std::optional<double> known)
        : rows_(rows), em_(em), known_(known), rightToLeft_(isMostlyRightToLeft(rows)) {
        for (const Row& row : rows)
            for (const DrawnPart& part : row.parts) order_.push_back(part.first);
        hasColumnsAsDrawn_ = !std::ranges::is_sorted(order_) && order_.size() <= threshold::mostDrawnParts;
        if (hasColumnsAsDrawn_) std::ranges::sort(order_);
    }

    std::optional<Gutter> find() && {
        if (hasColumnsAsDrawn_) forEachFreeRun(true, [&](Extent strip, Rows run) { considerDrawn(strip, run); });
        if (!highest_) forEachFreeRun(false, [&](Extent strip, Rows run) { considerPlaces(strip, run); });
        return std::move(highest_);
    }

private:
    /// Calls `consider` with each strip and the rows that leave it free.
    void forEachFreeRun(bool wereDrawn, const auto& consider) const {
        for (const Extent strip : possibleStrips(rows_, em_, wereDrawn)) {
            auto first = rows_.begin();
            double blockedUntil = -farAway;
            for (auto row = rows_.begin(); row != rows_.end(); ++row) {
                if (touches(*row, strip)) blockedUntil = std::max(blockedUntil, row->box.bottom());
                if (row->box.centre().y > blockedUntil) continue;
                if (row != first) consider(strip, Rows(first, row));
                first = row + 1;
            }
            if (first != rows_.end()) consider(strip, Rows(first, rows_.end()));
        }
    }

    void considerPlaces(Extent strip, Rows run) {
        if (isBetter(Gutter::places, run) && holdsColumn(run, strip.right, farAway) &&
            holdsColumn(run, -farAway, strip.left)) {
            highest_ = {strip, run, Gutter::places};
        } else if (isBetter(Gutter::sidebar, run) && hasSidebar(run, -farAway, strip, farAway)) {
            highest_ = {strip, run, Gutter::sidebar};
        }
    }

    void considerDrawn(Extent strip, Rows run) {
        const std::vector<DrawnColumns> found = findDrawnColumns(run, strip, rightToLeft_);
        if (found.empty()) return;
        const bool isText = holdsColumn(run, strip.right, farAway) && holdsColumn(run, -farAway, strip.left);
        for (const DrawnColumns& columns : found) {
            Rows rows = withoutLooseRows(columns.rows, strip, em_, columns.above, columns.below);
            if (columns.above > 0 && endsTextAbove(rows, strip)) rows = rows.subspan(1);
            const auto continuesOthers = [&] {
                return known_ && isWithin(threshold::samePlace, secondStart(rows, strip), *known_);
            };
            if (isBetter(Gutter::drawing, rows) && (isText || areColumns(rows, strip) || continuesOthers()) &&
                wereDrawnInOneGo(rows))
                highest_ = {strip, rows, Gutter::drawing};
        }
    }

    /// Whether the first row is the last line of a text that runs across the gutter.
    bool endsTextAbove(Rows rows, Extent strip) const {
        if (rows.data() == rows_.data()) return false;
        const Row &above = *(rows.data() - 1), &row = rows.front();
        return above.line && row.line && touches(above, strip) && endsInsideSentence(textOf(*above.line)) &&
               isWithin(threshold::sameStartEm * em_, above.box.x, row.box.x) &&
               isWithin(threshold::sizeShare * em_, above.line->size, row.line->size) &&
               row.box.y - above.box.bottom() < threshold::looseRowEm * em_;
    }

    bool isBetter(Gutter::Evidence evidence, Rows rows) const {
        return !highest_ ||
               std::pair(evidence, heightOf(rows)) > std::pair(highest_->evidence, heightOf(highest_->rows));
    }

    /// Else a column of text would be cut where one of its lines sticks out.
    bool wereDrawnInOneGo(Rows rows) const {
        std::uint32_t first = std::numeric_limits<std::uint32_t>::max(), last = 0;
        std::ptrdiff_t count = 0;
        for (const Row& row : rows) {
            for (const DrawnPart& part : row.parts) {
                first = std::min(first, part.first);
                last = std::max(last, part.first);
                ++count;
            }
        }
        return std::ranges::upper_bound(order_, last) - std::ranges::lower_bound(order_, first) == count;
    }

    Rows rows_;
    double em_;
    std::optional<double> known_;
    bool rightToLeft_;
    bool hasColumnsAsDrawn_ = false;    // else all was drawn from top to bottom
    std::vector<std::uint32_t> order_;  // of all parts
    std::optional<Gutter> highest_;
};

Rows bandAt(const Gutter& gutter, double em) {
    if (gutter.evidence == Gutter::drawing) return gutter.rows;
    const Rows rest =
        withoutLooseRows(gutter.rows, gutter.strip, em, threshold::mostLooseRows, threshold::mostLooseRows);
    const bool isBand =
        holdsColumn(rest, -farAway, gutter.strip.left) && holdsColumn(rest, gutter.strip.right, farAway);
    return isBand ? rest : gutter.rows;
}

/// All that pass the whole band.
std::vector<double> guttersOf(Rows rows, double em, bool wereDrawn) {
    const auto isBlocked = [&](Extent strip) {
        return std::ranges::any_of(rows, [&](const Row& row) { return touches(row, strip); });
    };
    std::vector<Extent> strips = possibleStrips(rows, em, wereDrawn);
    std::erase_if(strips, isBlocked);
    std::vector<double> gutters;
    const auto addWhere = [&](const auto& parts) {  // what lies between the gutters on its left and right
        for (const Extent strip : strips) {
            const auto next = std::ranges::upper_bound(gutters, strip.centre());
            if (parts(next == gutters.begin() ? -farAway : *(next - 1), strip, next == gutters.end() ? farAway : *next))
                gutters.insert(next, strip.centre());
        }
    };
    if (wereDrawn)
        addWhere([&, rightToLeft = isMostlyRightToLeft(rows)](double left, Extent strip, double) {
            return !findDrawnColumns(rows, strip, rightToLeft, left).empty();
        });
    addWhere([&](double left, Extent strip, double right) {
        return holdsColumn(rows, left, strip.left) && holdsColumn(rows, strip.right, right) &&
               !isBlocked({strip.right - threshold::gutterEm * em, strip.right});
    });
    if (!wereDrawn)
        addWhere([&](double left, Extent strip, double right) { return hasSidebar(rows, left, strip, right); });
    return gutters;
}

BandPlace bandOf(Rows rows, double end, double em, bool wereDrawn) {
    BandPlace band{
        .top = rows.front().box.y, .end = end, .gutters = guttersOf(rows, em, wereDrawn), .wereDrawn = wereDrawn};
    double left = -farAway;
    for (std::size_t column = 0; column <= band.gutters.size(); ++column) {
        const double right = column < band.gutters.size() ? band.gutters[column] : farAway;
        band.isSidebar.push_back(!holdsColumn(rows, std::exchange(left, right), right));
    }
    return band;
}

/// `end` is where the row after these begins.
void addBands(Rows rows, double end, std::optional<double> known, int& allowed, std::vector<BandPlace>& bands) {
    if (allowed == 0) return;
    const double em = usualSize(rows);
    const std::optional<Gutter> gutter = GutterFinder(rows, em, known).find();
    if (!gutter) return;
    --allowed;
    const Rows band = bandAt(*gutter, em), below(band.end(), rows.end());
    const bool wereDrawn = gutter->evidence == Gutter::drawing;
    if (wereDrawn) known = secondStart(band, gutter->strip);
    addBands({rows.begin(), band.begin()}, band.front().box.y, known, allowed, bands);
    bands.push_back(bandOf(band, below.empty() ? end : below.front().box.y, em, wereDrawn));
    addBands(below, end, known, allowed, bands);
}

}  // namespace

std::vector<BandPlace> findBands(std::vector<Row> rows) {
    std::ranges::stable_sort(rows, {}, [](const Row& row) { return row.box.y; });
    std::vector<BandPlace> bands;
    int allowed = threshold::mostBands;
    addBands(rows, farAway, {}, allowed, bands);
    return bands;
}

}  // namespace folioport::docxrenderer
