#include "components/docxrenderer/tables/isOpenTable.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/tables/isListOrCode.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

double widthOf(const DrawnPage& page, const PageGlyph& glyph) { return glyph.advance / page.looks[glyph.look].size; }

double startOf(const DrawnPage& page, Extent extent) { return asRead(extent, page.rightToLeft).left; }

std::vector<double> lineStartsOf(const DrawnPage& page, std::span<const DrawnWords> all) {
    std::vector<double> starts;
    for (const DrawnWords& words : all)
        if (words.beginsLine(all.data())) starts.push_back(startOf(page, words.extent()));
    std::ranges::sort(starts);
    return starts;
}

std::vector<double> lineStartsOf(const DrawnPage& page, std::span<const DrawnRow> rows) {
    return lineStartsOf(page, std::span(rows.front().words.begin(), rows.back().words.end()));
}

std::ptrdiff_t countNear(const std::vector<double>& ascending, double value, double distance) {
    const auto first = std::ranges::lower_bound(ascending, value - distance);
    return std::ranges::upper_bound(first, ascending.end(), value + distance) - first;
}

/// Whether the entries of a column agree in one of their places, but for a few.
struct Step {
    explicit Step(std::span<const Entry> entries) {
        const auto agree = [&](auto placeOf) {
            std::vector<double> places;
            for (const Entry& entry : entries) places.push_back(placeOf(entry));
            std::ranges::sort(places);
            std::ptrdiff_t most = 0;
            for (auto first = places.begin(), end = first; first != places.end(); ++first) {
                while (end != places.end() && *end <= *first + threshold::samePlace) ++end;
                most = std::max(most, end - first);
            }
            return most + places.size() / 4 >= places.size();
        };
        starts = agree([](const Extent& entry) { return entry.left; });
        ends = agree([](const Extent& entry) { return entry.right; });
        centres = agree([](const Extent& entry) { return entry.centre(); });
    }

    bool starts, ends, centres;
};

class TableJudge {
public:
    TableJudge(const OpenRows& table, PageMeasures& measures) : table_(table), measures_(measures) {}

    bool isTable() const {
        return table_.columns.size() > 1 && isFilled() && !isRunningHead() && isInStep() && !isListOrCode(table_) &&
               !areOutOfLine() && !isJustified() && !tearsText() && !isPieceOfText() && !isBesideText() && !isTyped();
    }

private:
    /// Most rows have several entries, and there are at least three of them; two where a line parts them, or a
    /// bold head.
    bool isFilled() const {
        const std::size_t all = std::reduce(table_.entryCounts.begin(), table_.entryCounts.end());
        const std::size_t full = std::ranges::count_if(table_.entryCounts, [](std::size_t count) { return count > 1; });
        const std::size_t places = table_.rows.size() * table_.columns.size();
        const bool isHeadEnough =
            table_.hasHead() && !beginsInsideSentence(table_.textOf(table_.rows.back().words.front()));
        const auto isHeadFull = [&] {
            return table_.entryCounts.front() == table_.columns.size() &&
                   (table_.hasHead() || table_.rows[1].isRuledOff);
        };
        const double share = full <= 2 ? 1 : isHeadFull() ? threshold::filledShareBelowHead : threshold::filledShare;
        return full >= (table_.hasLines() || isHeadEnough ? 2 : 3) && 2 * full >= table_.rows.size() &&
               all >= share * places;
    }

    /// Two rows at the upper or lower edge of the page.
    bool isRunningHead() const {
        const double zone = threshold::runningHeadShare * table_.page.height;
        return table_.rows.size() == 2 &&
               (table_.rows.back().box.bottom() < zone || table_.rows.front().box.y > table_.page.height - zone);
    }

    /// Whether most columns begin, end or have their middle in one place, with clear white between them. It may be
    /// narrow below a head, and beside a cell whose lines begin in step. Heads are often centred above them.
    bool isInStep() const {
        std::size_t outOfStep = 0, centred = 0, clear = 0;
        bool endsInStep = false;  // the column before
        for (std::size_t column = 0; column < table_.columns.size(); ++column) {
            const std::span<const Entry> entries = table_.entries[column];
            const Step step(entries.subspan(table_.hasHead() && !entries.empty() && entries.front().row == 0));
            outOfStep += !step.starts && !step.ends && !step.centres;
            centred += !step.starts && !step.ends;
            if (column > 0) {
                const bool isClear = hasClearWhite(table_.entries[column - 1], table_.entries[column]);
                if (!isClear && !endsInStep && !step.starts) return false;
                clear += isClear || (step.starts && std::ranges::any_of(entries, hasLinesBelow));
            }
            endsInStep = step.ends;
        }
        // Addresses that are centred side by side are none.
        return 3 * outOfStep <= table_.columns.size() && (clear > 0 || table_.hasLines() || table_.hasHead()) &&
               (centred < table_.columns.size() || table_.columns.size() > 2 || table_.hasLines() || table_.hasHead());
    }

    static bool hasLinesBelow(const Entry& entry) { return entry.last->baseLine > entry.first->baseLine + 1; }

    /// In at least half of the rows that have words on both sides.
    bool hasClearWhite(const Entries& before, const Entries& behind) const {
        std::size_t both = 0, clear = 0;
        auto next = behind.begin();
        for (const Entry& entry : before) {
            while (next != behind.end() && next->row < entry.row) ++next;
            if (next == behind.end()) break;
            if (next->row != entry.row) continue;
            ++both;
            clear += next->left - entry.right >= threshold::gutterEm * next->first->size;
        }
        return 2 * clear >= both;
    }

    /// Whether the lines of several rows don't meet: then they are texts side by side that were drawn from top to
    /// bottom.
    bool areOutOfLine() const {
        const auto columnOf = [&](const DrawnWords& words) {
            const auto column =
                std::ranges::upper_bound(table_.columns, words.box.x, {}, &Extent::right) - table_.columns.begin();
            return table_.page.rightToLeft ? -column : column;
        };
        const auto isOutOfLine = [&](const DrawnRow& row) {
            bool returns = false, hasLinesBelow = false, isLower = false, isFarLower = false;
            for (std::size_t i = 1; i < row.words.size(); ++i) {
                const DrawnWords &last = row.words[i - 1], &next = row.words[i];
                const double step = (next.baseLine - last.baseLine) / last.size;
                const std::ptrdiff_t way = columnOf(next) - columnOf(last);
                returns |= way < 0;
                hasLinesBelow |= way == 0;
                isLower |=
                    step > threshold::baseLineNoiseEm && (way > 0 || (way < 0 && step < 1 - threshold::overlapEm));
                isFarLower |= std::abs(step) > threshold::sameBaseLineEm;
            }
            return returns ? isLower : !hasLinesBelow && isFarLower;
        };
        return 4 * std::ranges::count_if(table_.rows, isOutOfLine) >= std::ssize(table_.rows);
    }

    /// Whether most rows always have the same white between their words, but at other places than the row above, as
    /// justified text.
    bool isJustified() const {
        const auto isEvenlySpaced = [](const DrawnRow& row) {
            const auto whiteBefore = [](const DrawnWords& next) {
                return -(&next)[-1].box.intersection(next.box).width;
            };
            const auto [least, most] = std::ranges::minmax(std::views::transform(row.words.subspan(1), whiteBefore));
            return most - least <= threshold::drawnBlankEm * row.em();
        };
        std::size_t lines = 0;
        double last = 0;  // where the second word began
        for (const DrawnRow& row : table_.rows) {
            if (row.words.size() < 4 || !isEvenlySpaced(row)) continue;
            const double start = row.words[1].box.x;
            lines += !isWithin(threshold::samePlace, start, std::exchange(last, start));
        }
        return lines > 1 && 2 * lines >= table_.rows.size();
    }

    /// Whether sentences go on from row to row, as in columns that were drawn line by line, or most lines are long.
    bool tearsText() const {
        Entries whole;
        for (const DrawnRow& row : table_.rows)
            whole.push_back({{row.box.x, row.box.right()}, whole.size(), &row.words.front(), &row.words.back()});
        const Extent reach{table_.columns.front().left, table_.columns.back().right};
        if (runsOn(whole, reach) || areFullLines(reach) || isExplained()) return true;
        int longColumns = 0;
        bool allRunOn = true;
        for (std::size_t column = 0; column < table_.columns.size(); ++column) {
            if (runsOn(table_.entries[column], table_.columns[column])) return true;
            longColumns += isColumnOfPage(column);
            allRunOn = allRunOn && runsOn(table_.entries[column], table_.columns[column], threshold::narrowestColumnEm);
        }
        return (longColumns > 1 && !table_.hasLines()) || allRunOn;
    }

    /// Whether long lines of the page begin where this column does, and end before the next one.
    bool isColumnOfPage(std::size_t column) const {
        const double start = startOf(table_.page, table_.columns[column]);
        const std::size_t next = table_.page.rightToLeft ? column - 1 : column + 1;
        const auto& lines = measures_.longLines();
        int count = 0;
        for (auto line = std::ranges::lower_bound(lines, start - threshold::samePlace, {}, &Extent::left);
             line != lines.end() && line->left <= start + threshold::samePlace; ++line) {
            count += next >= table_.columns.size() || line->right <= startOf(table_.page, table_.columns[next]);
            if (count == threshold::leastColumnSegments) return true;
        }
        return false;
    }

    /// Whether lines of text run across the columns below several rows, as below the options of a program.
    bool isExplained() const {
        const auto isText = [](const DrawnRow& row) {
            return row.words.size() == 1 && row.box.width >= threshold::proseLineEm * row.em();
        };
        const auto lines = std::ranges::count_if(table_.rows, isText);
        return lines > 1 && 4 * lines >= std::ssize(table_.rows) && !table_.hasLines();
    }

    /// Whether most rows are single lines with hardly any white, and no prices or sums.
    bool areFullLines(Extent reach) const {
        const auto endsWithAmount = [&](const DrawnRow& row) {
            return table_.textOf(row.words.back()).find_first_not_of("0123456789.,-%$€£") == std::string::npos;
        };
        const auto isFull = [&](const DrawnRow& row) {
            double taken = 0;
            for (const DrawnWords& words : row.words) taken += words.box.width;
            return row.box.height < 2 * row.em() && taken > threshold::fullLineShare * reach.width() &&
                   !endsWithAmount(row);
        };
        return !table_.hasLines() && !table_.hasHead() &&
               reach.width() > threshold::proseLineEm * table_.rows.front().em() &&
               2 * std::ranges::count_if(table_.rows, isFull) >= std::ssize(table_.rows);
    }

    /// Most entries that begin inside a sentence do so since the one above had no more room. In a script without
    /// capitals all look so, and only those of some width tell.
    bool runsOn(const Entries& entries, Extent reach, double narrowestEm = threshold::columnSegmentEm) const {
        int running = 0, inside = 0;
        for (std::size_t i = 1; i < entries.size(); ++i) {
            if (table_.rows[entries[i].row].isRuledOff) continue;
            const std::string text = table_.textOf(*entries[i].first);
            if (!beginsInsideSentence(text) || isAddress(text)) continue;
            ++inside;
            running += goesOn(entries[i - 1], entries[i], reach,
                              beginsSmall(text) ? threshold::narrowestColumnEm : narrowestEm);
        }
        return running > 0 && 2 * running >= inside;
    }

    /// The lower one's first word had no room in the upper one's last line.
    bool goesOn(const Entry& above, const Entry& next, Extent column,
                double narrowestEm = threshold::narrowestColumnEm) const {
        const auto read = [&](Extent extent) { return asRead(extent, table_.page.rightToLeft); };
        const double em = above.last->size, room = read(column).right - read(above.last->extent()).right;
        const double step = next.first->baseLine - above.last->baseLine;
        return step > 0 && step <= threshold::widestPitchEm * em && above.last->box.width >= narrowestEm * em &&
               endsInsideSentence(table_.textOf(*above.last)) &&
               room < firstWordOf(*next.first) + threshold::roomToSpareEm * em;
    }

    /// Whether a sentence goes on from the line above the rows, or in the one below them.
    bool isPieceOfText() const {
        if (table_.hasLines()) return false;
        const std::span<const DrawnWords> all = measures_.words(), last = table_.rows.back().words;
        const DrawnWords *first = &table_.rows.front().words.front(), *end = &last.back() + 1;
        const bool isBelowFullLine = first != all.data() && isWithin(threshold::samePlace, first[-1].box.right(),
                                                                     table_.rows.front().box.right());
        return (isBelowFullLine && goesOnInLine({first - 1, 1}, *first)) ||
               (end != all.data() + all.size() &&
                goesOnInLine(last.last(std::min<std::size_t>(last.size(), threshold::mostTableColumns)), *end));
    }

    /// Whether one of the upper words does so in the long line that begins with the next ones.
    bool goesOnInLine(std::span<const DrawnWords> above, const DrawnWords& next) const {
        if (!beginsInsideSentence(table_.textOf(next))) return false;
        Extent line = next.extent();
        for (const DrawnWords* words = &next; words != &measures_.words().back() && words[1].isOnLineOf(next); ++words)
            line = line.joined(words[1].extent());
        return std::ranges::any_of(above, [&](const DrawnWords& words) {
            const Extent reach = words.extent().joined(line);
            return 2 * line.width() > reach.width() && reach.width() > threshold::proseLineEm * next.size &&
                   goesOn({.last = &words}, {.first = &next}, reach);
        });
    }

    double firstWordOf(const DrawnWords& words) const {
        const auto kindAt = [&](std::uint32_t glyph) { return kindOf(table_.page.textOf(table_.page.glyphs[glyph])); };
        std::uint32_t end = words.first;
        while (end < words.last && kindAt(end) != CharacterKind::chineseOrJapanese &&
               kindAt(end + 1) != CharacterKind::blank)
            ++end;
        const PageGlyph &first = table_.page.glyphs[words.first], &last = table_.page.glyphs[end];
        return std::max(first.x + first.advance, last.x + last.advance) - std::min(first.x, last.x);
    }

    /// Whether a column goes on in other lines of the page: then the words before it are names in the margin, or terms.
    bool isBesideText() const {
        if (table_.hasLines() || (table_.hasHead() && std::ranges::min(table_.entryCounts) > 1)) return false;
        if (hasNotesBesideText()) return true;
        const std::vector<double> own = lineStartsOf(table_.page, table_.rows);
        const std::ptrdiff_t others = std::ssize(measures_.lineStarts()) - std::ssize(own);
        const double tableStart = startOf(table_.page, {table_.columns.front().left, table_.columns.back().right});
        return others >= threshold::fewestLinesBesideTable &&
               std::ranges::any_of(table_.columns, [&](const Extent& column) {
                   const double start = startOf(table_.page, column);
                   return start > tableStart && countNear(measures_.lineStarts(), start, threshold::samePlace) -
                                                        countNear(own, start, threshold::samePlace) >
                                                    threshold::textColumnShare * others;
               });
    }

    /// Names in the margin have a text of several lines beside them. They end there, or were drawn before it.
    bool hasNotesBesideText() const {
        if (table_.columns.size() != 2 || table_.hasHead()) return false;
        const Entries &first = table_.entries[table_.page.rightToLeft],
                      &last = table_.entries[!table_.page.rightToLeft];
        const auto isText = [](const Entries& column) {
            return 2 * std::ranges::count_if(column, hasLinesBelow) > std::ssize(column);
        };
        const auto beginsWithNote = [&](const DrawnRow& row) {
            return startOf(table_.page, row.words.front().extent()) > startOf(table_.page, row.words.back().extent());
        };
        const Step step(first);
        const bool endsBesideText = table_.page.rightToLeft ? step.starts && !step.ends : step.ends && !step.starts;
        return (endsBesideText && isText(last)) || (isText(first) && std::ranges::all_of(table_.rows, beginsWithNote));
    }

    /// Most of its letters are equally wide, and some of the page aren't: a printout wholly in such a font has tables.
    bool isTyped() const {
        const std::uint32_t first = table_.rows.front().words.front().first,
                            last = table_.rows.back().words.back().last;
        std::vector<double> widths;
        for (std::uint32_t number = first; number <= last; ++number)
            if (kindOf(table_.page.textOf(table_.page.glyphs[number])) == CharacterKind::letter)
                widths.push_back(widthOf(table_.page, table_.page.glyphs[number]));
        if (widths.empty()) return false;
        std::ranges::sort(widths);
        const double usual = widths[widths.size() / 2];
        const auto& all = measures_.letterWidths();
        return countNear(widths, usual, threshold::sameLetterEm) >= threshold::typedShare * widths.size() &&
               countNear(all, usual, threshold::sameLetterEm) < (1 - threshold::otherFontShare) * all.size();
    }

    const OpenRows& table_;
    PageMeasures& measures_;
};

}  // namespace

const std::vector<double>& PageMeasures::lineStarts() {
    if (!lineStarts_) lineStarts_ = lineStartsOf(page_, words());
    return *lineStarts_;
}

void PageMeasures::leaveOut(std::span<const DrawnRow> table) {
    std::vector<double> others;
    std::ranges::set_difference(lineStarts(), lineStartsOf(page_, table), std::back_inserter(others));
    lineStarts_ = std::move(others);
}

const std::vector<Extent>& PageMeasures::longLines() {
    if (longLines_) return *longLines_;
    longLines_.emplace();
    const std::span<const DrawnWords> all = drawn_.words;
    const auto areApart = [&](std::size_t first, std::size_t next) {
        return next >= all.size() || !all[first].extent().touches(all[next].extent());
    };
    for (std::size_t i = 0; i < all.size(); ++i)
        if (all[i].box.width >= threshold::columnSegmentEm * all[i].size && areApart(i, i - 1) && areApart(i, i + 1))
            longLines_->push_back(asRead(all[i].extent(), page_.rightToLeft));
    std::ranges::sort(*longLines_, {}, [](Extent line) { return std::pair(line.left, line.right); });
    return *longLines_;
}

const std::vector<double>& PageMeasures::letterWidths() {
    if (letterWidths_.empty()) {
        for (const PageGlyph& glyph : page_.glyphs)
            if (kindOf(page_.textOf(glyph)) == CharacterKind::letter) letterWidths_.push_back(widthOf(page_, glyph));
        std::ranges::sort(letterWidths_);
    }
    return letterWidths_;
}

bool isOpenTable(const DrawnPage& page, PageMeasures& measures, std::span<const DrawnRow> rows,
                 std::span<const Extent> columns) {
    return TableJudge(OpenRows(page, rows, columns), measures).isTable();
}

}  // namespace folioport::docxrenderer
