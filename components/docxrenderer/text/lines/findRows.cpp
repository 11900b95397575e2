#include "components/docxrenderer/text/lines/findRows.h"

#include <algorithm>
#include <array>
#include <span>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

/// Glyphs that were drawn one after the other along a base line. Blanks don't count for its measures.
struct Strand {
    std::span<const LineGlyph> glyphs;
    float left, right, baseLine, size;
    std::size_t inked;
    std::size_t row = 0;
    bool isWatermark = false;
};

/// Strands of a row that stand close together.
struct Stretch {
    std::span<const Strand> strands;
    float left, right, baseLine, size;
    const Strand* largest;
    const Stretch* host = nullptr;  // whose script it is
};

/// The stretches of one base line, from the left.
using Level = std::vector<Stretch>;

bool continues(const Strand& strand, const LineGlyph& glyph) {
    const LineGlyph& last = strand.glyphs.back();
    const float reach = threshold::strandGapEm * strand.size;
    if (glyph.size != strand.size || strand.inked == 0) return false;
    if (std::abs(glyph.baseLine - strand.baseLine) > threshold::baseLineNoiseEm * strand.size) return false;
    const bool goesRight = glyph.left >= last.left && glyph.left <= strand.right + reach;
    const bool goesLeft = glyph.right <= last.right && std::abs(strand.left - glyph.right) <= reach;
    return goesRight || (goesLeft && glyph.left < strand.left);
}

std::vector<Strand> findStrands(const LineGlyphs& glyphs) {
    std::vector<Strand> strands;
    for (const LineGlyph& glyph : glyphs) {
        if (strands.empty() || !continues(strands.back(), glyph)) {
            strands.push_back({{&glyph, 1}, glyph.left, glyph.right, glyph.baseLine, glyph.size, !glyph.isBlank()});
            continue;
        }
        Strand& strand = strands.back();
        strand.glyphs = {strand.glyphs.data(), &glyph + 1};
        if (glyph.isBlank()) continue;
        strand.left = std::min(strand.left, glyph.left);
        strand.right = std::max(strand.right, glyph.right);
        ++strand.inked;
    }
    return strands;
}

float gapBetween(const Strand& one, const Strand& other) {
    return std::max(one.left, other.left) - std::min(one.right, other.right);
}

bool isSmallLabelOf(const Strand& value, const Strand& label) {
    const float rise = std::abs(value.baseLine - label.baseLine), em = value.size;
    return label.inked > 0 && value.inked > 0 && label.size < em && label.size >= threshold::smallestLabelShare * em &&
           rise <= em - label.size + threshold::baseLineNoiseEm * em &&
           gapBetween(label, value) >= threshold::drawnGutterEm * em;
}

bool mayBeScriptOf(const Strand& host, const Strand& script) {
    return std::abs(host.baseLine - script.baseLine) < host.size &&
           gapBetween(host, script) <= threshold::scriptGapEm * host.size;
}

/// Labels in smaller letters than their values, which were drawn behind them, may all stand a little higher.
void levelLabels(std::span<Strand> strands) {
    Strand* above = nullptr;
    float riseAbove = 0;
    for (std::size_t i = 1; i < strands.size(); ++i) {
        Strand &label = strands[i - 1], &value = strands[i];
        if (!isSmallLabelOf(value, label) || (i > 1 && mayBeScriptOf(strands[i - 2], label))) continue;
        const float rise = value.baseLine - label.baseLine;
        if (above && std::abs(rise - riseAbove) <= threshold::baseLineNoiseEm * value.size) {
            above->baseLine = above[1].baseLine;
            label.baseLine = value.baseLine;
        }
        above = &label;
        riseAbove = rise;
    }
}

// How many of the strands, which are sorted from the top, share the base line of the first.
std::size_t countOnBaseLine(std::span<const Strand> strands) {
    const Strand* first = &strands[0];
    std::size_t count = 1;
    for (; count < strands.size(); ++count) {
        const Strand& strand = strands[count];
        const float em = std::min(first->size, strand.size);
        const float drop = strand.baseLine - first->baseLine, step = strand.baseLine - strands[count - 1].baseLine;
        // A line of the next column that lies just at the limit must not be cut in two.
        const float limit = threshold::sameBaseLineEm * em * (step <= threshold::baseLineNoiseEm * em ? 2 : 1);
        if (drop > limit) break;
        if (first->inked == 0) first = &strand;
    }
    return count;
}

// `other` doesn't begin further right.
bool printsOver(const Strand& strand, const Strand& other, double leastEm) {
    return std::min(other.right, strand.right) - strand.left > leastEm * std::min(other.size, strand.size);
}

void findWatermarks(std::span<Strand> fromLeft) {
    for (std::size_t i = 1; i < fromLeft.size(); ++i) {
        Strand *large = &fromLeft[i], *small = &fromLeft[i - 1];
        if (large->size < small->size) std::swap(large, small);
        large->isWatermark |= large->inked > 1 && small->inked > 0 &&
                              large->size >= threshold::watermarkRatio * small->size &&
                              printsOver(fromLeft[i], fromLeft[i - 1], threshold::sameEndEm);
    }
}

// Gives the strands of a base line, sorted from the left, one row, and further ones where they print over each other.
void assignRows(std::span<Strand> strands, std::size_t& rowCount) {
    constexpr std::size_t mostLayers = 16;
    std::array<const Strand*, mostLayers> farthest;
    std::size_t layers = 0;
    for (Strand& strand : strands) {
        std::size_t layer = 0;
        if (strand.inked > 1 && !strand.isWatermark) {
            while (layer < layers && layer + 1 < mostLayers &&
                   printsOver(strand, *farthest[layer], threshold::overprintEm))
                ++layer;
            if (layer == layers || strand.right > farthest[layer]->right) farthest[layer] = &strand;
            layers = std::max(layers, layer + 1);
        }
        strand.row = rowCount + layer;
    }
    rowCount += std::max<std::size_t>(layers, 1);
    for (Strand& strand : strands) {
        if (strand.isWatermark) strand.row = rowCount++;
    }
}

Level levelOf(std::span<const Strand> strands) {
    Level level;
    for (const Strand& strand : strands) {
        Stretch* last = level.empty() ? nullptr : &level.back();
        if (!last || strand.left > last->right + threshold::stretchGapEm * last->size) {
            const float size = strand.inked > 0 ? strand.size : 0;
            level.push_back({{&strand, 1}, strand.left, strand.right, strand.baseLine, size, &strand});
            continue;
        }
        last->strands = {last->strands.data(), &strand + 1};
        if (strand.inked == 0) continue;
        last->right = std::max(last->right, strand.right);
        if (strand.size <= last->size) continue;
        last->size = strand.size;
        last->baseLine = strand.baseLine;
        last->largest = &strand;
    }
    return level;
}

bool isScriptOf(const Stretch& script, const Stretch& host) {
    const float rise = host.baseLine - script.baseLine;
    const float gap = std::max(script.left - host.right, host.left - script.right);
    return script.size <= threshold::largestScriptShare * host.size &&
           script.size >= threshold::smallestScriptShare * host.size &&
           rise <= threshold::superscriptRiseEm * host.size && -rise <= threshold::subscriptDropEm * host.size &&
           gap <= threshold::scriptGapEm * host.size;
}

const Stretch* findHostIn(const Level& level, const Stretch& script) {
    const auto next = std::ranges::upper_bound(level, script.left, {}, &Stretch::left);
    if (next != level.begin() && isScriptOf(script, next[-1])) return &next[-1];
    return next != level.end() && isScriptOf(script, *next) ? &*next : nullptr;
}

const Stretch* findHost(std::span<const Level> levels, std::size_t own, const Stretch& script) {
    constexpr std::size_t farthestLevel = 4;
    if (script.size == 0) return nullptr;
    for (std::size_t distance = 1; distance <= farthestLevel; ++distance) {
        for (const std::size_t other : {own + distance, own - distance}) {
            if (const Stretch* host = other < levels.size() ? findHostIn(levels[other], script) : nullptr) return host;
        }
    }
    return nullptr;
}

/// Scripts stand beside the letters of their host, or in a gap that was left for them.
bool liesAcross(const Strand& strand, const auto& host) {
    return (strand.left < host.left && strand.right > host.right) ||
           std::min(strand.right, host.right) - std::max(strand.left, host.left) > threshold::overprintEm * host.size;
}

bool liesAcross(const Stretch& script, const Stretch& host) {
    return std::ranges::any_of(script.strands, [&](const Strand& strand) { return liesAcross(strand, host); });
}

/// Words above an arrow are no scripts of it, nor is any word of a line that lies under a stamp.
void freeFromHost(std::span<Stretch> neighbours) {
    const Stretch* host = neighbours.front().host;
    if (!host) return;
    const bool isStamp = std::ranges::any_of(neighbours, [&](const Stretch& stretch) {
        return host->baseLine - stretch.baseLine < threshold::stampedEm * host->size && liesAcross(stretch, *host);
    });
    for (Stretch& stretch : neighbours) {
        if (isStamp || liesAcross(stretch, *host)) stretch.host = nullptr;
    }
}

void findHosts(std::vector<Level>& levels) {
    for (std::size_t i = 0; i < levels.size(); ++i) {
        for (Stretch& stretch : levels[i]) stretch.host = findHost(levels, i, stretch);
        for (std::span<Stretch> rest = levels[i]; !rest.empty();) {
            const auto end =
                std::ranges::find_if(rest, [&](const Stretch& stretch) { return stretch.host != rest.front().host; });
            freeFromHost({rest.begin(), end});
            rest = {end, rest.end()};
        }
    }
}

void addToRows(const Stretch& stretch, std::vector<LineGlyphs>& rows) {
    const Stretch* root = &stretch;
    while (root->host) root = root->host;
    for (const Strand& strand : stretch.strands) {
        LineGlyphs& row = rows[stretch.host ? root->strands[0].row : strand.row];
        row.insert(row.end(), strand.glyphs.begin(), strand.glyphs.end());
        // What is only a little off the base line shares it, but may be a script all the same.
        const float rise = root->baseLine - strand.baseLine;
        if (!stretch.host && liesAcross(strand, *stretch.largest)) continue;
        if (strand.size > threshold::largestScriptShare * root->size) continue;
        if (std::abs(rise) <= threshold::baseLineNoiseEm * root->size) continue;
        for (LineGlyph& glyph : std::span(row).last(strand.glyphs.size()))
            glyph.script = rise > 0 ? RunFormat::superscript : RunFormat::subscript;
    }
}

// The letters of scripts that stand above each other don't mix.
void sortFromLeft(LineGlyphs& row) {
    if (std::ranges::is_sorted(row, {}, &LineGlyph::left)) return;
    // The second letter of an Arabic ligature takes no room, and lies over the first but for rounding.
    for (std::size_t i = 1; i < row.size(); ++i) {
        LineGlyph& over = row[i - 1];
        if (over.left == over.right && over.kind == CharacterKind::rightToLeft &&
            std::abs(over.left - row[i].left) < threshold::letterJointEm * over.size)
            over.left = over.right = std::min(over.left, row[i].left);
    }
    std::ranges::stable_sort(row, {}, &LineGlyph::left);
    for (auto start = row.begin(), end = start; start != row.end(); start = end) {
        float reached = start->right;
        for (++end;
             end != row.end() && start->script && end->script && end->left <= reached + threshold::blankEm * end->size;
             ++end)
            reached = std::max(reached, end->right);
        if (end - start > 2)
            std::stable_partition(start, end,
                                  [script = start->script](const LineGlyph& glyph) { return glyph.script == script; });
    }
}

}  // namespace

std::vector<LineGlyphs> findRows(const LineGlyphs& glyphs) {
    std::vector<Strand> strands = findStrands(glyphs);
    levelLabels(strands);
    std::ranges::stable_sort(strands, {}, &Strand::baseLine);

    std::vector<Level> levels;
    std::size_t rowCount = 0;
    for (std::span<Strand> rest = strands; !rest.empty();) {
        const std::span<Strand> onBaseLine = rest.first(countOnBaseLine(rest));
        rest = rest.subspan(onBaseLine.size());
        std::ranges::stable_sort(onBaseLine, {}, &Strand::left);
        findWatermarks(onBaseLine);
        assignRows(onBaseLine, rowCount);
        levels.push_back(levelOf(onBaseLine));
    }
    findHosts(levels);

    std::vector<LineGlyphs> rows(rowCount);
    for (const Level& level : levels) {
        for (const Stretch& stretch : level) addToRows(stretch, rows);
    }
    std::erase_if(rows, [](const LineGlyphs& row) { return std::ranges::all_of(row, &LineGlyph::isBlank); });
    std::ranges::for_each(rows, sortFromLeft);
    return rows;
}

}  // namespace folioport::docxrenderer
