#include "components/docxrenderer/tables/isOpenTable.h"

#include <algorithm>
#include <charconv>
#include <numeric>
#include <ranges>

#include "components/docxrenderer/structure/Joints.h"
#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

double widthOf(const DrawnPage& page, const PageGlyph& glyph) { return glyph.advance / page.looks[glyph.look].size; }

double startOf(const DrawnPage& page, Extent extent) { return asRead(extent, page.rightToLeft).left; }

std::ptrdiff_t countNear(const std::vector<double>& ascending, double value, double distance) {
    const auto first = std::ranges::lower_bound(ascending, value - distance);
    return std::ranges::upper_bound(first, ascending.end(), value + distance) - first;
}

/// What a row has in one column.
struct Entry : Extent {
    std::size_t row = 0;
    const DrawnWords *first = nullptr, *last = nullptr;
};

using Entries = std::vector<Entry>;

/// Of each column, from the top, without those that span several.
std::vector<Entries> entriesOf(std::span<const DrawnRow> rows, std::span<const Extent> columns) {
    std::vector<Entries> entries(columns.size());
    const auto firstOf = [&](const DrawnWords& words) {
        return std::ranges::upper_bound(columns, words.box.x, {}, &Extent::right) - columns.begin();
    };
    const auto endOf = [&](const DrawnWords& words) {
        return std::ranges::lower_bound(columns, words.box.right(), {}, &Extent::left) - columns.begin();
    };
    std::vector<bool> isSpanned;
    for (std::size_t row = 0; row < rows.size(); ++row) {
        isSpanned.assign(columns.size(), false);
        for (const DrawnWords& words : rows[row].words)
            if (endOf(words) > firstOf(words) + 1)
                std::fill(isSpanned.begin() + firstOf(words), isSpanned.begin() + endOf(words), true);
        for (const DrawnWords& words : rows[row].words) {
            const std::size_t place = firstOf(words);
            if (place == columns.size() || isSpanned[place]) continue;
            Entries& column = entries[place];
            if (column.empty() || column.back().row != row) {
                column.push_back({words.extent(), row, &words, &words});
            } else {
                static_cast<Extent&>(column.back()) = words.extent().joined(column.back());
                column.back().last = &words;
            }
        }
    }
    return entries;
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
    TableJudge(const DrawnPage& page, PageMeasures& measures, std::span<const DrawnRow> rows,
               std::span<const Extent> columns)
        : page_(page),
          measures_(measures),
          rows_(rows),
          columns_(columns),
          entries_(entriesOf(rows, columns)),
          entryCounts_(rows.size()) {
        for (const Entries& column : entries_)
            for (const Entry& entry : column) ++entryCounts_[entry.row];
    }

    bool isTable() const {
        return columns_.size() > 1 && isFilled() && !isRunningHead() && isInStep() && !isList() && !isContents() &&
               !hasFormulas() && !areOutOfLine() && !isJustified() && !tearsText() && !isPieceOfText() &&
               !isBesideText() && !isTyped() && !isCode() && !hasLeaders();
    }

private:
    std::string textOf(const DrawnWords& words) const { return docxrenderer::textOf(page_, words); }

    bool isBold(const DrawnRow& row) const {
        return std::ranges::all_of(
            row.words, [&](const DrawnWords& words) { return page_.looks[page_.glyphs[words.first].look].bold; });
    }

    /// Most rows have several entries, and there are at least three of them; two where a line parts them, or a
    /// bold head.
    bool isFilled() const {
        const std::size_t all = std::reduce(entryCounts_.begin(), entryCounts_.end());
        const std::size_t full = std::ranges::count_if(entryCounts_, [](std::size_t count) { return count > 1; });
        const std::size_t places = rows_.size() * columns_.size();
        const bool isHeadEnough = hasHead() && !beginsInsideSentence(textOf(rows_.back().words.front()));
        const auto isHeadFull = [&] {
            return entryCounts_.front() == columns_.size() && (hasHead() || rows_[1].isRuledOff);
        };
        const double share = full <= 2 ? 1 : isHeadFull() ? threshold::filledShareBelowHead : threshold::filledShare;
        return full >= (hasLines() || isHeadEnough ? 2 : 3) && 2 * full >= rows_.size() && all >= share * places;
    }

    /// Two rows at the upper or lower edge of the page.
    bool isRunningHead() const {
        const double zone = threshold::runningHeadShare * page_.height;
        return rows_.size() == 2 && (rows_.back().box.bottom() < zone || rows_.front().box.y > page_.height - zone);
    }

    bool hasHead() const { return isBold(rows_.front()) && !isBold(rows_.back()); }

    bool hasLines() const { return std::ranges::any_of(rows_.subspan(1), &DrawnRow::isRuledOff); }

    /// Whether most columns begin, end or have their middle in one place, with clear white between them. Heads are
    /// often centred above them.
    bool isInStep() const {
        std::size_t outOfStep = 0, centred = 0, clear = 0;
        bool endsInStep = false;  // the column before
        for (std::size_t column = 0; column < columns_.size(); ++column) {
            const std::span<const Entry> entries = entries_[column];
            const Step step(entries.subspan(hasHead() && !entries.empty() && entries.front().row == 0));
            outOfStep += !step.starts && !step.ends && !step.centres;
            centred += !step.starts && !step.ends;
            if (column > 0) {
                const bool isClear = hasClearWhite(entries_[column - 1], entries_[column]);
                if (!isClear && !endsInStep && !step.starts) return false;
                clear += isClear;
            }
            endsInStep = step.ends;
        }
        // Addresses that are centred side by side are none.
        return 3 * outOfStep <= columns_.size() && (clear > 0 || hasLines()) &&
               (centred < columns_.size() || columns_.size() > 2 || hasLines() || hasHead());
    }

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

    /// Most rows are a text behind its mark or number, as items, headings, notes and numbered lines are.
    bool isList() const {
        std::size_t items = 0;
        for (std::size_t row = 0; row < rows_.size(); ++row) {
            const DrawnWords& first = std::ranges::min(  // some programs draw the mark behind its text
                rows_[row].words, {}, [&](const DrawnWords& words) { return startOf(page_, words.extent()); });
            const std::string text = textOf(first);
            const bool isShort = first.box.width <= threshold::stackedWordEm * first.size;
            const bool isSign =
                beginsWithBullet(text) || (isShort && kindOf(text) < CharacterKind::digit) ||
                (text.starts_with('[') && text.ends_with(']')) ||
                (text.ends_with(':') && isOutlineNumber(std::string_view(text).substr(0, text.size() - 1)));
            const bool isNumber = isOutlineNumber(text) || (isShort && (text.ends_with('.') || text.ends_with(')')));
            items += isSign || (isNumber && entryCounts_[row] <= 2);
        }
        return 2 * items >= rows_.size() ||
               std::ranges::any_of(entries_, [&](const Entries& column) { return areSmallNumbers(column); });
    }

    /// As "5" and "5.2.1", but not "10.30" or a date.
    static bool isOutlineNumber(std::string_view text) {
        const std::size_t dot = text.find('.');
        return text.find_first_not_of("0123456789.") == text.npos && dot != 0 && std::min(dot, text.size()) <= 2 &&
               (dot == text.npos || std::ranges::all_of(std::views::split(text.substr(dot + 1), '.'),
                                                        [](auto level) { return std::ranges::distance(level) <= 1; }));
    }

    /// Smaller than the text beside them.
    bool areSmallNumbers(const Entries& column) const {
        std::size_t small = 0;
        for (const Entry& entry : column) {
            const auto isLarger = [&](const DrawnWords& words) {
                return entry.last->size <= threshold::largestScriptShare * words.size;
            };
            small += textOf(*entry.first).find_first_not_of("0123456789") == std::string::npos &&
                     std::ranges::any_of(rows_[entry.row].words, isLarger);
        }
        return 2 * small >= rows_.size();
    }

    /// The last column holds page numbers, which never fall, behind a title and perhaps its number. One may be a
    /// heading.
    bool isContents() const {
        const Entries& last = page_.rightToLeft ? entries_.front() : entries_.back();
        int before = 0;
        std::size_t others = 0;
        for (const Entry& entry : last) {
            const std::string text = textOf(*entry.first);
            int number = 0;
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
            if (text.find_first_not_of("ivxlc") == text.npos) continue;  // those of a preface
            others +=
                error != std::errc() || end != text.data() + text.size() || number < std::exchange(before, number);
        }
        return columns_.size() <= 3 && others * threshold::fewestEntries <= last.size();
    }

    /// Equations stand in step at their signs, and have numbers at the edge.
    bool hasFormulas() const {
        constexpr std::u32string_view relations = U"=≠≈≡≤≥<>→⇒⇔∈∼";
        return std::ranges::any_of(entries_, [&](const Entries& column) {
            std::size_t formulas = 0;
            for (const Entry& entry : column) {
                const std::string text = textOf(*entry.first);
                const std::size_t end = text.find(')');  // "(1,500)" is an amount
                const bool isNumber = text.front() == '(' && end != text.npos && end > 1 &&
                                      isOutlineNumber(std::string_view(text).substr(1, end - 1));
                std::string_view rest = text;
                formulas += isNumber || relations.find(takeCharacter(rest)) != relations.npos;
            }
            return 2 * formulas >= column.size();
        });
    }

    /// Whether the lines of several rows don't meet: then they are texts side by side that were drawn from top to
    /// bottom.
    bool areOutOfLine() const {
        const auto columnOf = [&](const DrawnWords& words) {
            const auto column = std::ranges::upper_bound(columns_, words.box.x, {}, &Extent::right) - columns_.begin();
            return page_.rightToLeft ? -column : column;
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
        return 4 * std::ranges::count_if(rows_, isOutOfLine) >= std::ssize(rows_);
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
        for (const DrawnRow& row : rows_) {
            if (row.words.size() < 4 || !isEvenlySpaced(row)) continue;
            const double start = row.words[1].box.x;
            lines += !isWithin(threshold::samePlace, start, std::exchange(last, start));
        }
        return lines > 1 && 2 * lines >= rows_.size();
    }

    /// Whether sentences go on from row to row, as in columns that were drawn line by line, or most lines are long.
    bool tearsText() const {
        Entries whole;
        for (const DrawnRow& row : rows_)
            whole.push_back({{row.box.x, row.box.right()}, whole.size(), &row.words.front(), &row.words.back()});
        const Extent reach{columns_.front().left, columns_.back().right};
        if (runsOn(whole, reach) || areFullLines(reach)) return true;
        int longColumns = 0;
        for (std::size_t column = 0; column < columns_.size(); ++column) {
            if (runsOn(entries_[column], columns_[column])) return true;
            longColumns += isColumnOfPage(column);
        }
        return longColumns > 1 && !hasLines();
    }

    /// Whether long lines of the page begin where this column does, and end before the next one.
    bool isColumnOfPage(std::size_t column) const {
        const double start = startOf(page_, columns_[column]);
        const std::size_t next = page_.rightToLeft ? column - 1 : column + 1;
        const auto& lines = measures_.longLines();
        int count = 0;
        for (auto line = std::ranges::lower_bound(lines, start - threshold::samePlace, {}, &Extent::left);
             line != lines.end() && line->left <= start + threshold::samePlace; ++line) {
            count += next >= columns_.size() || line->right <= startOf(page_, columns_[next]);
            if (count == threshold::leastColumnSegments) return true;
        }
        return false;
    }

    /// Whether most rows are single lines with hardly any white.
    bool areFullLines(Extent reach) const {
        const auto isFull = [&](const DrawnRow& row) {
            double taken = 0;
            for (const DrawnWords& words : row.words) taken += words.box.width;
            return row.box.height < 2 * row.em() && taken > threshold::fullLineShare * reach.width();
        };
        return !hasLines() && !hasHead() && reach.width() > threshold::proseLineEm * rows_.front().em() &&
               2 * std::ranges::count_if(rows_, isFull) >= std::ssize(rows_);
    }

    /// Most entries that begin inside a sentence do so since the one above had no more room.
    bool runsOn(const Entries& entries, Extent reach) const {
        int running = 0, inside = 0;
        for (std::size_t i = 1; i < entries.size(); ++i) {
            if (rows_[entries[i].row].isRuledOff || !beginsInsideSentence(textOf(*entries[i].first))) continue;
            ++inside;
            running += goesOn(entries[i - 1], entries[i], reach);
        }
        return running > 0 && 2 * running >= inside;
    }

    /// The lower one's first word had no room in the upper one's last line.
    bool goesOn(const Entry& above, const Entry& next, Extent column) const {
        const auto read = [&](Extent extent) { return asRead(extent, page_.rightToLeft); };
        const double em = above.last->size, room = read(column).right - read(above.last->extent()).right;
        const double step = next.first->baseLine - above.last->baseLine;
        return step > 0 && step <= threshold::widestPitchEm * em &&
               above.last->box.width >= threshold::narrowestColumnEm * em && endsInsideSentence(textOf(*above.last)) &&
               room < firstWordOf(*next.first) + threshold::roomToSpareEm * em;
    }

    /// Whether a sentence goes on from the line above the rows, or in the one below them.
    bool isPieceOfText() const {
        if (hasLines()) return false;
        const std::span<const DrawnWords> all = measures_.words();
        const DrawnWords *first = &rows_.front().words.front(), *end = &rows_.back().words.back() + 1;
        const auto runsInto = [&](const DrawnWords& above, const DrawnWords& next) {
            Extent line = next.extent();
            for (const DrawnWords* words = &next; words != &all.back() && words[1].isOnLineOf(next); ++words)
                line = line.joined(words[1].extent());
            const Extent reach = above.extent().joined(line);
            return 2 * line.width() > reach.width() && reach.width() > threshold::proseLineEm * next.size &&
                   beginsInsideSentence(textOf(next)) && goesOn({.last = &above}, {.first = &next}, reach);
        };
        return (first != all.data() &&
                isWithin(threshold::samePlace, first[-1].box.right(), rows_.front().box.right()) &&
                runsInto(first[-1], *first)) ||
               (end != all.data() + all.size() && std::ranges::any_of(rows_.back().words, [&](const DrawnWords& words) {
                    return runsInto(words, *end);
                }));
    }

    double firstWordOf(const DrawnWords& words) const {
        std::uint32_t end = words.first;
        while (end < words.last && kindOf(page_.textOf(page_.glyphs[end + 1])) != CharacterKind::blank) ++end;
        const PageGlyph &first = page_.glyphs[words.first], &last = page_.glyphs[end];
        return std::max(first.x + first.advance, last.x + last.advance) - std::min(first.x, last.x);
    }

    /// Whether a column goes on in other lines of the page: then the words before it are names in the margin, or terms.
    bool isBesideText() const {
        if (hasLines()) return false;
        if (hasNotesBeforeText()) return true;
        std::vector<double> own;
        for (const DrawnRow& row : rows_)
            for (const DrawnWords& words : row.words)
                if (words.beginsLine(rows_.front().words.data())) own.push_back(startOf(page_, words.extent()));
        std::ranges::sort(own);
        const std::ptrdiff_t others = std::ssize(measures_.lineStarts()) - std::ssize(own);
        const double tableStart = startOf(page_, {columns_.front().left, columns_.back().right});
        return others >= threshold::fewestLinesBesideTable && std::ranges::any_of(columns_, [&](const Extent& column) {
                   const double start = startOf(page_, column);
                   return start > tableStart && countNear(measures_.lineStarts(), start, threshold::samePlace) -
                                                        countNear(own, start, threshold::samePlace) >
                                                    threshold::textColumnShare * others;
               });
    }

    /// Names in the margin end beside their text, which has several lines.
    bool hasNotesBeforeText() const {
        if (columns_.size() != 2 || hasHead()) return false;
        const Entries &notes = entries_[page_.rightToLeft], &texts = entries_[!page_.rightToLeft];
        const Step step(notes);
        const auto hasLinesBelow = [](const Entry& text) { return text.last->baseLine > text.first->baseLine + 1; };
        return (page_.rightToLeft ? step.starts && !step.ends : step.ends && !step.starts) &&
               2 * std::ranges::count_if(texts, hasLinesBelow) > std::ssize(texts);
    }

    /// Most of its letters are equally wide, and some of the page aren't: a printout wholly in such a font has tables.
    bool isTyped() const {
        const std::uint32_t first = rows_.front().words.front().first, last = rows_.back().words.back().last;
        std::vector<double> widths;
        for (std::uint32_t number = first; number <= last; ++number)
            if (kindOf(page_.textOf(page_.glyphs[number])) == CharacterKind::letter)
                widths.push_back(widthOf(page_, page_.glyphs[number]));
        if (widths.empty()) return false;
        std::ranges::sort(widths);
        const double usual = widths[widths.size() / 2];
        const auto& all = measures_.letterWidths();
        return countNear(widths, usual, threshold::sameLetterEm) >= threshold::typedShare * widths.size() &&
               countNear(all, usual, threshold::sameLetterEm) < (1 - threshold::otherFontShare) * all.size();
    }

    /// Whether a column holds comments or calls, or each has signs that hardly stand in words, but for the numbers of
    /// the lines.
    bool isCode() const {
        const auto isSure = [](std::string_view text) {
            const bool isComment = text.starts_with("//") || text.starts_with("/*") ||
                                   (text.starts_with('%') && kindOf(text.substr(1)) == CharacterKind::letter);
            return isComment || text.ends_with(");");
        };
        const auto isPiece = [&](std::string_view text) {
            const auto isSign = [](char character) { return character == '\\' || character == '&'; };
            return text.find_first_of("{};|") != text.npos || isSign(text.front()) || isSign(text.back()) ||
                   isSure(text);
        };
        const auto isNumber = [](std::string_view text) { return text.find_first_not_of("0123456789") == text.npos; };
        const auto areMost = [&](auto is) {
            return [this, is](const Entries& column) {
                return 2 * std::ranges::count_if(column, is,
                                                 [&](const Entry& entry) { return textOf(*entry.first); }) >=
                       std::ssize(column);
            };
        };
        // Each line of a listing may have a ground of its own.
        const bool hasGrounds = 2 * std::ranges::count_if(rows_.subspan(1), &DrawnRow::isRuledOff) >= std::ssize(rows_);
        if ((hasLines() && !hasGrounds) || hasHead()) return false;
        const auto isColumnOfCode = [&](const Entries& column) {
            return areMost(isPiece)(column) || areMost(isNumber)(column);
        };
        return std::ranges::any_of(entries_, areMost(isSure)) ||
               (std::ranges::any_of(entries_, areMost(isPiece)) && std::ranges::all_of(entries_, isColumnOfCode));
    }

    /// Dots or dashes that lead up to a number. Dots may stand far from each other.
    bool hasLeaders() const {
        return std::ranges::any_of(rows_, [&](const DrawnRow& row) {
            char32_t sign = 0;
            int count = 0;
            for (const DrawnWords& words : row.words) {
                if (sign != U'.') count = 0;
                const std::string text = textOf(words);
                for (std::string_view rest = text; !rest.empty();) {
                    const char32_t character = takeCharacter(rest);
                    const CharacterKind kind = kindOf(character);
                    if (kind == CharacterKind::blank) continue;
                    const bool isSign = kind < CharacterKind::digit || character == U'・';
                    count = isSign && character == sign ? count + 1 : 1;
                    sign = character;
                    if (count >= threshold::leaderDots) return true;
                }
            }
            return false;
        });
    }

    const DrawnPage& page_;
    PageMeasures& measures_;
    std::span<const DrawnRow> rows_;
    std::span<const Extent> columns_;
    std::vector<Entries> entries_;
    std::vector<std::size_t> entryCounts_;  // of each row
};

}  // namespace

const std::vector<double>& PageMeasures::lineStarts() {
    if (lineStarts_.empty()) {
        for (const DrawnWords& words : drawn_.words)
            if (words.beginsLine(drawn_.words.data())) lineStarts_.push_back(startOf(page_, words.extent()));
        std::ranges::sort(lineStarts_);
    }
    return lineStarts_;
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
    return TableJudge(page, measures, rows, columns).isTable();
}

}  // namespace folioport::docxrenderer
