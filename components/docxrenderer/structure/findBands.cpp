#include "components/docxrenderer/structure/findBands.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <ranges>

#include "components/docxrenderer/structure/standsAside.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

using Rows = std::span<const Row>;

constexpr double farAway = std::numeric_limits<double>::infinity();

struct Gutter {
    Extent strip;
    Rows rows;
    double height = 0;
    bool hasSidebar = false;  // on one side; else there is a column on both
};

/// Calls `take` with each segment; those that a leader joins, as a title and its page number, are one.
void forEachStretch(const Line& line, const auto& take) {
    Extent stretch = line.segments.front();
    for (const Segment& segment : std::span(line.segments).subspan(1)) {
        if (!segment.hasLeader) take(std::exchange(stretch, segment));
        stretch = stretch.joined(segment);
    }
    take(stretch);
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
std::vector<Extent> possibleStrips(Rows rows, double em) {
    const double width = threshold::gutterEm * em;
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

/// A sidebar counts only where no two columns stand side by side.
std::optional<Gutter> tallestGutter(Rows rows, std::span<const Extent> strips) {
    std::optional<Gutter> tallest;
    const auto consider = [&](Extent strip, Rows run) {
        if (run.empty()) return;
        const double height = run.back().box.bottom() - run.front().box.y;
        const bool isTallest = !tallest || height > tallest->height, hasOnlySidebar = !tallest || tallest->hasSidebar;
        if (!isTallest && !hasOnlySidebar) return;
        if (holdsColumn(run, strip.right, farAway) && holdsColumn(run, -farAway, strip.left)) {
            tallest = {strip, run, height};
        } else if (isTallest && hasOnlySidebar && hasSidebar(run, -farAway, strip, farAway)) {
            tallest = {strip, run, height, true};
        }
    };
    for (const Extent strip : strips) {
        auto first = rows.begin();
        double blockedUntil = -farAway;
        for (auto row = rows.begin(); row != rows.end(); ++row) {
            if (touches(*row, strip)) blockedUntil = std::max(blockedUntil, row->box.bottom());
            if (row->box.centre().y > blockedUntil) continue;
            consider(strip, {first, row});
            first = row + 1;
        }
        consider(strip, {first, rows.end()});
    }
    return tallest;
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

Rows withoutLooseRows(const Gutter& gutter, double em) {
    const Rows rows = gutter.rows.subspan(looseRows(gutter.rows, gutter.strip, em));
    const Rows rest = rows.first(rows.size() - looseRows(rows | std::views::reverse, gutter.strip, em));
    const bool isBand =
        holdsColumn(rest, -farAway, gutter.strip.left) && holdsColumn(rest, gutter.strip.right, farAway);
    return isBand ? rest : gutter.rows;
}

/// All that pass the whole band.
std::vector<double> guttersOf(Rows rows, std::vector<Extent> strips) {
    std::erase_if(strips, [&](Extent strip) {
        return std::ranges::any_of(rows, [&](const Row& row) { return touches(row, strip); });
    });
    std::vector<double> gutters;
    for (const Extent strip : strips)
        if (holdsColumn(rows, gutters.empty() ? -farAway : gutters.back(), strip.left) &&
            holdsColumn(rows, strip.right, farAway))
            gutters.push_back(strip.centre());
    for (const Extent strip : strips) {
        const auto next = std::ranges::upper_bound(gutters, strip.centre());
        if (hasSidebar(rows, next == gutters.begin() ? -farAway : *(next - 1), strip,
                       next == gutters.end() ? farAway : *next))
            gutters.insert(next, strip.centre());
    }
    return gutters;
}

BandPlace bandOf(Rows rows, double end, const std::vector<Extent>& strips) {
    BandPlace band{rows.front().box.y, end, guttersOf(rows, strips)};
    double left = -farAway;
    for (std::size_t column = 0; column <= band.gutters.size(); ++column) {
        const double right = column < band.gutters.size() ? band.gutters[column] : farAway;
        band.isSidebar.push_back(!holdsColumn(rows, std::exchange(left, right), right));
    }
    return band;
}

/// `end` is where the row after these begins.
void addBands(Rows rows, double end, int& allowed, std::vector<BandPlace>& bands) {
    if (allowed == 0) return;
    const double em = usualSize(rows);
    const std::vector<Extent> strips = possibleStrips(rows, em);
    const auto gutter = tallestGutter(rows, strips);
    if (!gutter) return;
    --allowed;
    const Rows band = withoutLooseRows(*gutter, em), below(band.end(), rows.end());
    addBands({rows.begin(), band.begin()}, band.front().box.y, allowed, bands);
    bands.push_back(bandOf(band, below.empty() ? end : below.front().box.y, strips));
    addBands(below, end, allowed, bands);
}

}  // namespace

std::vector<BandPlace> findBands(std::vector<Row> rows) {
    std::ranges::stable_sort(rows, {}, [](const Row& row) { return row.box.y; });
    std::vector<BandPlace> bands;
    int allowed = threshold::mostBands;
    addBands(rows, farAway, allowed, bands);
    return bands;
}

}  // namespace folioport::docxrenderer
