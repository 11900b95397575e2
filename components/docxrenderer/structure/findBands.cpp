#include "components/docxrenderer/structure/findBands.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <ranges>

#include "components/docxrenderer/structure/areColumns.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/structure/findDrawnColumns.h"
#include "components/docxrenderer/structure/standsAside.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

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
    forEachStretch(line, [&](Extent stretch) { found |= stretch.touches(strip); });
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

/// On which side of a gutter a row lies; 0 for both.
int sideOf(const Row& row, Extent strip) { return (row.box.right() > strip.left) - (row.box.x < strip.right); }

/// How many rows at one end of a run are a title or closing lines that only happen to leave the gutter free: a few
/// on one side of it, beyond all on the other side, and set off from the rest.
std::size_t looseRows(std::ranges::random_access_range auto rows, Extent strip, double em) {
    const auto whiteBetween = [](const graphics::Box& one, const graphics::Box& other) {
        return -one.intersection(other).height;
    };
    const std::size_t most = std::min<std::size_t>(threshold::mostLooseRows, rows.size() - 1);
    const int side = sideOf(rows[0], strip);
    std::size_t loose = 0;
    for (std::size_t count = 1; count <= most && side != 0 && sideOf(rows[count - 1], strip) == side; ++count)
        if (whiteBetween(rows[count - 1].box, rows[count].box) > threshold::looseRowEm * em) loose = count;
    return loose;
}

/// Whether one column is so much longer than the other that its last lines don't close the page.
bool endsInColumn(Rows rows, Extent strip, double em) {
    const Row& last = rows.back();
    if (rows.size() <= threshold::mostLooseRows || !last.line || sideOf(last, strip) == 0) return false;
    const auto startOf = [](const Row& row) { return asRead(*row.line, row.line->rightToLeft).left; };
    return std::ranges::all_of(rows.last(threshold::mostLooseRows + 1), [&](const Row& row) {
        return row.line && sideOf(row, strip) == sideOf(last, strip) &&
               isWithin(threshold::firstLineEm * em, startOf(row), startOf(last));
    });
}

/// So many at most above and below.
Rows withoutLooseRows(Rows rows, Extent strip, double em, std::size_t above, std::size_t below) {
    rows = rows.subspan(std::min(looseRows(rows, strip, em), above));
    if (endsInColumn(rows, strip, em)) return rows;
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

/// Whether most of the rows were drawn column by column.
bool wereDrawnApart(Rows rows, Extent strip, bool rightToLeft, double left) {
    std::size_t count = 0;
    for (const DrawnColumns& columns : findDrawnColumns(rows, strip, rightToLeft, left)) count += columns.rows.size();
    return 2 * count > rows.size();
}

/// Whether what stands between two gutters belongs to the lines before it, as the prices of a menu. Where all lines
/// meet, those at the end of the last column tell.
bool holdsValues(Rows rows, Extent strip, Extent next, Extent last) {
    if (holdsColumn(rows, strip.right, next.left)) return false;
    int values = 0, before = 0, behind = 0;
    for (const Row& row : rows) {
        if (!row.line || !touches(row, {strip.right, next.left})) continue;
        ++values;
        before += row.box.x < strip.left;
        behind += row.box.right() > next.right;
    }
    return before >= threshold::pairShare * values &&
           (before > behind || (before == behind && !holdsColumn(rows, last.right, farAway)));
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
            return wereDrawnApart(rows, strip, rightToLeft, left);
        });
    addWhere([&](double left, Extent strip, double right) {
        const auto next = std::ranges::upper_bound(strips, strip.right, {}, &Extent::left);
        return holdsColumn(rows, left, strip.left) && holdsColumn(rows, strip.right, right) &&
               !isBlocked({strip.right - threshold::gutterEm * em, strip.right}) &&
               (next == strips.end() || !holdsValues(rows, strip, *next, strips.back()));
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
