#include "components/docxrenderer/tables/findDrawnRows.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <set>

#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/tables/LevelEdges.h"
#include "components/docxrenderer/tables/orderByRows.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

bool isBlank(const DrawnPage& page, const PageGlyph& glyph) {
    constexpr unsigned char endOfAscii = 0x80;
    const unsigned char first = page.text[glyph.textStart];
    return first == ' ' || (first >= endOfAscii && kindOf(page.textOf(glyph)) == CharacterKind::blank);
}

/// In which white without a drawn blank parts two cells.
std::set<std::string_view> familiesWithBlanks(const DrawnPage& page) {
    std::vector<bool> hasBlank(page.looks.size());
    for (const PageGlyph& glyph : page.glyphs)
        if (isBlank(page, glyph)) hasBlank[glyph.look] = true;
    std::set<std::string_view> families;
    for (std::size_t look = 0; look < page.looks.size(); ++look)
        if (hasBlank[look]) families.insert(page.looks[look].family);
    return families;
}

/// Those that part the words beside them, by their places. None on a page with too many.
std::vector<const Mark*> uprightRulesOf(const DrawnPage& page) {
    std::vector<const Mark*> rules;
    for (const Mark& mark : page.marks)
        if (mark.kind == Mark::uprightRule) rules.push_back(&mark);
    if (rules.size() > threshold::mostRowEdges) return {};
    std::ranges::sort(rules, {}, [](const Mark* rule) { return rule->box.x; });
    return rules;
}

class WordFinder {
public:
    explicit WordFinder(const DrawnPage& page) : page_(page), rules_(uprightRulesOf(page)) {}

    std::vector<DrawnWords> find() && {
        for (std::uint32_t number = 0; number < page_.glyphs.size(); ++number) {
            const PageGlyph& glyph = page_.glyphs[number];
            const Look& look = page_.looks[glyph.look];
            if (look.angle != 0 || look.sight == Look::covered) continue;
            if (isBlank(page_, glyph)) {
                hasBlank_ = true;
                continue;
            }
            if (!found_.empty() && goesOn(number, look))
                add(number, look);
            else
                found_.push_back({boxOf(glyph, look), glyph.y, look.size, number, number});
            hasBlank_ = false;
        }
        if (page_.rightToLeft) joinLeftwards();
        return std::move(found_);
    }

private:
    bool goesOn(std::uint32_t number, const Look& look) {
        const DrawnWords& words = found_.back();
        const PageGlyph& glyph = page_.glyphs[number];
        const double white = (glyph.x - words.box.right()) / look.size;
        const bool isScript = look.size <= threshold::largestScriptShare * words.size && !hasBlank_ &&
                              std::abs(white) < threshold::blankEm;
        const double farthest = isScript ? threshold::superscriptRiseEm : threshold::sameBaseLineEm;
        if (std::abs(glyph.y - words.baseLine) > farthest * words.size || glyph.x <= words.box.x) return false;
        return white < threshold::blankEm || (white < widestWhite(number) && !(hasBlank_ && isParted(words, glyph)));
    }

    /// What is read from the right is drawn so, too, but for each number and each word of another script in it.
    void joinLeftwards() {
        std::vector<DrawnWords> joined;
        for (const DrawnWords& next : found_) {
            const double white = joined.empty() ? 0 : (joined.back().box.x - next.box.right()) / next.size;
            if (!joined.empty() && next.isOnLineOf(joined.back()) && std::abs(white) < threshold::textGutterEm) {
                joined.back().last = next.last;
                joined.back().size = std::max(joined.back().size, next.size);
                joined.back().box = joined.back().box.joined(next.box);
            } else {
                joined.push_back(next);
            }
        }
        found_ = std::move(joined);
    }

    double widestWhite(std::uint32_t number) {
        const DrawnWords& words = found_.back();
        if (words.first == words.last && beginsWithBullet(page_.textOf(page_.glyphs[words.first])))
            return threshold::widestBulletGapEm;
        if (hasBlank_) return threshold::tabEm;
        if (page_.glyphs[number].order == page_.glyphs[number - 1].order) return threshold::widestWordGapEm;
        if (!familiesWithBlanks_) familiesWithBlanks_ = familiesWithBlanks(page_);
        const auto drawsBlanks = [&](std::uint32_t glyph) {
            return familiesWithBlanks_->contains(page_.looks[page_.glyphs[glyph].look].family);
        };
        if (!drawsBlanks(number - 1) || !drawsBlanks(number)) return threshold::widestWordGapEm;
        const auto isEastAsian = [&](std::uint32_t glyph) {
            return kindOf(page_.textOf(page_.glyphs[glyph])) >= CharacterKind::hangul;
        };
        return isEastAsian(number - 1) != isEastAsian(number) ? threshold::koreanMixedBlankEm : threshold::blankEm;
    }

    bool isParted(const DrawnWords& words, const PageGlyph& next) const {
        const auto placeOf = [](const Mark* rule) { return rule->box.x; };
        const double start = next.x + next.advance / 2, y = words.box.centre().y;
        auto rule = std::ranges::lower_bound(rules_, words.box.right(), {}, placeOf);
        while (rule != rules_.end() && placeOf(*rule) < start && ((*rule)->box.y > y || (*rule)->box.bottom() < y))
            ++rule;
        return rule != rules_.end() && placeOf(*rule) < start;
    }

    void add(std::uint32_t number, const Look& look) {
        const PageGlyph& glyph = page_.glyphs[number];
        DrawnWords& words = found_.back();
        words.last = number;
        if (look.size > words.size) {
            words.size = look.size;
            words.box = words.box.joined(boxOf(glyph, look));
        } else {
            words.box.width = std::max(words.box.width, glyph.x + glyph.advance - words.box.x);
        }
    }

    const DrawnPage& page_;
    std::vector<const Mark*> rules_;
    std::vector<DrawnWords> found_;
    std::optional<std::set<std::string_view>> familiesWithBlanks_;  // asked where neither a blank nor the run tells
    bool hasBlank_ = false;                                         // behind the last glyph
};

class RowFinder {
public:
    RowFinder(const std::vector<DrawnWords>& words, const LevelEdges& edges) : words_(words), edges_(edges) {}

    std::vector<DrawnRow> find() && {
        for (const DrawnWords& next : words_) add(next);
        return std::move(rows_);
    }

private:
    void add(const DrawnWords& next) {
        if (rows_.empty()) return begin(next);
        const DrawnWords& last = rows_.back().words.back();
        const bool isOnLine = next.isOnLineOf(last);
        if (isOnLine && rows_.back().isText && rows_.back().words.size() > 1) partLast();
        DrawnRow& row = rows_.back();
        const double overlap = threshold::overlapEm * next.size;
        const bool isBelow = !isOnLine && (goesOn(last, next) || goesOn(startOfCell(row, last), next));
        const graphics::Box text = isOnLine || isBelow ? next.box : boxOfText(next);
        // A text beside a list begins above its last rows.
        const bool standsHigher = row.followsLast && text.y < rows_[rows_.size() - 2].box.y - overlap;
        const bool standsBeside =
            !standsHigher && text.y < row.box.bottom() - overlap && text.bottom() > row.box.y + overlap;
        if (!isOnLine && !isBelow && !standsBeside) return begin(next);
        row.isText &= isBelow;
        row.words = {row.words.data(), row.words.size() + 1};
        row.box = row.box.joined(next.box);
    }

    /// On the line of these words, which may have wide blanks; in the first cell of a row they stand alone.
    static const DrawnWords& startOfCell(const DrawnRow& row, const DrawnWords& last) {
        const DrawnWords* first = &last;
        while (first != row.words.data() && first->isOnLineOf(first[-1]) &&
               -first->box.intersection(first[-1].box).width < threshold::gutterEm * first->size)
            --first;
        return first == row.words.data() ? last : *first;
    }

    /// With the lines below that go on: where cells are centred, the first one may lie above what stands beside them.
    graphics::Box boxOfText(const DrawnWords& first) const {
        graphics::Box box = first.box;
        for (const DrawnWords* words = &first; words != &words_.back() && goesOn(words[0], words[1]); ++words)
            box = box.joined(words[1].box);
        return box;
    }

    void begin(const DrawnWords& next) {
        DrawnRow row{{&next, 1}, next.box};
        if (!rows_.empty()) {
            row.followsLast = next.box.centre().y > rows_.back().box.bottom();
            row.isRuledOff = row.followsLast && isRuled(rows_.back().words.back(), next);
        }
        rows_.push_back(row);
    }

    /// The last words begin a row, and the lines above them were a text of their own.
    void partLast() {
        DrawnRow& row = rows_.back();
        const DrawnWords& last = row.words.back();
        row.words = row.words.first(row.words.size() - 1);
        row.box = row.words.front().box;
        for (const DrawnWords& words : row.words) row.box = row.box.joined(words.box);
        rows_.push_back({.words = {&last, 1}, .box = last.box, .followsLast = true});
    }

    /// The lines of a cell begin, end or have their middle in one place. Remarks may be smaller, but stand closer than
    /// the text below a heading.
    bool goesOn(const DrawnWords& above, const DrawnWords& next) const {
        const double step = next.baseLine - above.baseLine;
        const double size = std::min(above.size, (1 + threshold::sizeShare) * next.size);
        if (step < (1 - threshold::overlapEm) * above.size || step > threshold::widestCellPitchEm * size ||
            next.size > (1 + threshold::sizeShare) * above.size ||
            next.size < threshold::smallestLineShare * above.size)
            return false;
        const bool isInStep = isWithin(threshold::samePlace, above.box.x, next.box.x) ||
                              isWithin(threshold::samePlace, above.box.right(), next.box.right()) ||
                              isWithin(threshold::samePlace, above.box.centre().x, next.box.centre().x);
        return isInStep && !isRuled(above, next);
    }

    bool isRuled(const DrawnWords& above, const DrawnWords& next) const {
        return edges_.part(above, next, {next.box.x, next.box.x});
    }

    const std::vector<DrawnWords>& words_;
    const LevelEdges& edges_;
    std::vector<DrawnRow> rows_;
};

}  // namespace

std::string textOf(const DrawnPage& page, const DrawnWords& words) {
    std::string text;
    for (std::uint32_t number = words.first; number <= words.last; ++number) text += page.textOf(page.glyphs[number]);
    return text;
}

bool isBold(const DrawnPage& page, const DrawnWords& words) { return page.looks[page.glyphs[words.first].look].bold; }

DrawnRows findDrawnRows(const DrawnPage& page) {
    DrawnRows found{WordFinder(page).find()};
    if (std::ranges::adjacent_find(found.words, std::not_fn(&DrawnWords::isAbove)) == found.words.end()) return found;
    const LevelEdges edges(page);
    orderByRows(page, edges, found.words);
    found.rows = RowFinder(found.words, edges).find();
    return found;
}

}  // namespace folioport::docxrenderer
