#include "components/docxrenderer/text/lines/findLetterSpacing.h"

#include <algorithm>
#include <optional>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

float distanceBefore(const LineGlyphs& row, std::size_t i) { return row[i].left - row[i - 1].right; }

// That of the letters from `first` on, when enough of them have the same.
std::optional<float> spacingFrom(const LineGlyphs& row, std::size_t first) {
    const float em = row[first].size, spacing = distanceBefore(row, first + 1);
    if (std::abs(spacing) < threshold::narrowestSpacingEm * em || std::abs(spacing) >= threshold::widestSpacingEm * em)
        return std::nullopt;
    if (!row[first].isLetter()) return std::nullopt;
    for (std::size_t i = first + 1; i < first + threshold::spacedLetters; ++i) {
        if (!row[i].isLetter() || row[i].gap == LineGlyph::drawnBlank) return std::nullopt;
        if (std::abs(distanceBefore(row, i) - spacing) > threshold::sameSpacingEm * em) return std::nullopt;
    }
    return spacing;
}

// The last glyph on the way from `from` to `limit` that still has the spacing. Kerning may change it by half.
std::size_t reachOfSpacing(const LineGlyphs& row, std::size_t from, std::size_t limit, float spacing) {
    const float em = row[from].size;
    const float kerning = std::max<float>(std::abs(spacing) / 2, threshold::sameSpacingEm * em);
    std::size_t reach = from;
    for (std::size_t i = from; i != limit;) {
        const std::size_t next = limit > from ? i + 1 : i - 1, right = std::max(i, next);
        const float excess = distanceBefore(row, right) - spacing;
        const bool isBlank = row[right].gap == LineGlyph::drawnBlank;
        if (excess > threshold::tabEm * em + spacing) break;
        if (!isBlank && std::abs(excess) <= kerning) {
            reach = next;
        } else if (!isBlank && excess <= threshold::blankEm * em) {
            break;
        }
        i = next;
    }
    return reach;
}

bool areSingleLetters(const LineGlyphs& row, std::size_t first, std::size_t end, float spacing) {
    const float blank = threshold::blankEm * row[first].size;
    int length = 1;
    for (std::size_t i = first + 1; i < end && length <= threshold::longestSpacedWord; ++i) {
        const bool goesOn = row[i].kind == CharacterKind::letter && row[i].gap != LineGlyph::drawnBlank &&
                            distanceBefore(row, i) - spacing <= blank;
        length = goesOn ? length + 1 : 1;
    }
    return spacing > blank && length > threshold::longestSpacedWord;
}

}  // namespace

void findLetterSpacing(LineGlyphs& row) {
    constexpr float stepsPerPoint = 20;  // all that a document can tell apart
    std::size_t done = 0;
    for (std::size_t i = 0; i + threshold::spacedLetters <= row.size(); i = std::max(i + 1, done)) {
        const std::optional<float> spacing = spacingFrom(row, i);
        if (!spacing) continue;
        const std::size_t first = reachOfSpacing(row, i, done, *spacing);
        done = reachOfSpacing(row, i, row.size() - 1, *spacing) + 1;
        if (areSingleLetters(row, first, done, *spacing)) continue;
        for (std::size_t k = first; k < done; ++k)
            row[k].spacing = std::round(*spacing * stepsPerPoint) / stepsPerPoint;
    }
}

}  // namespace folioport::docxrenderer
