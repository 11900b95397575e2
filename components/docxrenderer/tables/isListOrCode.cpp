/*
 * Judges by wording, character kinds and letter sizes whether rows that might pass for a table are
 * a list, numbered lines, contents, formulas, code or text with leaders. Each test counts the rows
 * or entries that show its sign and compares them with a share of the whole, save that a single
 * row with leaders is enough. The tests only read the rows and the page, so one that holds settles
 * the answer and their order doesn't matter to it. The rows must have at least two columns, which
 * isTable() makes sure of before it asks.
 */
#include "components/docxrenderer/tables/isListOrCode.h"

#include <algorithm>
#include <charconv>
#include <ranges>

#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

class WordJudge {
public:
    explicit WordJudge(const OpenRows& table) : table_(table) {}

    bool isListOrCode() const {
        return isList() || areNumberedLines() || isContents() || hasFormulas() || isCode() || hasLeaders();
    }

private:
    double startOf(const DrawnWords& words) const { return asRead(words.extent(), table_.page.rightToLeft).left; }

    /// By their places: some programs draw the mark of an item behind its text.
    const DrawnWords& firstOf(const DrawnRow& row) const {
        // Every row needs at least one word, since the result is dereferenced unchecked. Of words
        // with equal starts, the one that comes first in the row is taken, here and in lastOf().
        return *std::ranges::min_element(row.words, {}, [&](const DrawnWords& words) { return startOf(words); });
    }
    const DrawnWords& lastOf(const DrawnRow& row) const {
        return *std::ranges::max_element(row.words, {}, [&](const DrawnWords& words) { return startOf(words); });
    }

    /// Most rows are a text behind its mark or number, as items, headings and notes are.
    bool isList() const {
        // There are three ways to be a list: at least half of the rows are items (3 of 5, as 6 >=
        // 5, but not 2), all rows begin with the same single letter, or some column holds small
        // numbers.
        std::size_t items = 0, alike = 0;
        const std::string usual = table_.textOf(firstOf(table_.rows.front()));
        std::string before;
        for (std::size_t row = 0; row < table_.rows.size(); ++row) {
            const DrawnWords& first = firstOf(table_.rows[row]);
            const std::string text = table_.textOf(first);
            // Some fonts tell their bullets as letters.
            alike += first.first == first.last && text == usual && kindOf(text) == CharacterKind::letter &&
                     table_.entryCounts[row] <= 2;
            const bool isShort = first.box.width <= threshold::stackedWordEm * first.size;
            // A sign makes an item however many entries the row has. The comparison with digit
            // relies on the order of the values in CharacterKind, as in hasLeaders().
            const bool isSign =
                beginsWithBullet(text) || text == "o" || (isShort && kindOf(text) < CharacterKind::digit) ||
                beginsWithDash(first) || (text.starts_with('[') && text.ends_with(']')) ||
                (text.ends_with(':') && isOutlineNumber(std::string_view(text).substr(0, text.size() - 1)));
            // Numbers are weaker than signs, for rows of a table may begin with them too, so they
            // count only where the row has at most two entries.
            const bool isNumber = isOutlineNumber(text) || countsOn(before, text) ||
                                  (isShort && (text.ends_with('.') || text.ends_with(')')));
            items += isSign || (isNumber && table_.entryCounts[row] <= 2);
            // Set for every row, item or not, so that countsOn() compares direct neighbours only.
            before = text;
        }
        return 2 * items >= table_.rows.size() || alike == table_.rows.size() ||
               std::ranges::any_of(table_.entries, [&](const Entries& column) { return areSmallNumbers(column); });
    }

    /// With a blank behind it, drawn or not.
    bool beginsWithDash(const DrawnWords& words) const {
        // The glyph behind the dash is read next, so there must be one within the same words.
        if (words.first == words.last) return false;
        const PageGlyph &dash = table_.page.glyphs[words.first], &next = table_.page.glyphs[words.first + 1];
        return isDash(firstCharacterOf(table_.page.textOf(dash))) &&
               (kindOf(table_.page.textOf(next)) == CharacterKind::blank ||
                next.x - dash.x - dash.advance >= threshold::blankEm * words.size);
    }

    static bool isNumber(std::string_view text) { return text.find_first_not_of("0123456789") == text.npos; }

    /// As "5" and "5.2.1", but not "10.30" or a date.
    static bool isOutlineNumber(std::string_view text) {
        // At most two digits may stand before the first dot and one in each level behind it:
        // "10.30" fails by its "30", and "123" by its length. An empty text passes, which is why
        // isEquationNumber() tests for that itself.
        const std::size_t dot = text.find('.');
        return text.find_first_not_of("0123456789.") == text.npos && dot != 0 && std::min(dot, text.size()) <= 2 &&
               (dot == text.npos || std::ranges::all_of(std::views::split(text.substr(dot + 1), '.'),
                                                        [](auto level) { return std::ranges::distance(level) <= 1; }));
    }

    /// As from "5.10" to "5.11", which may else be amounts.
    static bool countsOn(std::string_view before, std::string_view next) {
        // Without a dot, rfind() gives npos and start wraps to 0. From "5.10" to "5.11" start is
        // 2, both begin with "5.", and 11 - 1 == 10.
        const std::size_t start = next.rfind('.') + 1;
        int last = 0, value = 0;
        if (start == 0 || next.find_first_not_of("0123456789.") != next.npos ||
            next.substr(0, start) != before.substr(0, start))
            return false;
        // The equal beginnings checked above ensure that the text before is at least start
        // characters long. In the first row it is empty, and the check fails.
        std::from_chars(before.data() + start, before.data() + before.size(), last);
        std::from_chars(next.data() + start, next.data() + next.size(), value);
        // Subtracting can't overflow, as value is never negative, whereas last + 1 could.
        return value - 1 == last;
    }

    /// Smaller than the text beside them.
    bool areSmallNumbers(const Entries& column) const {
        std::size_t small = 0;
        for (const Entry& entry : column) {
            const auto isLarger = [&](const DrawnWords& words) {
                return entry.last->size <= threshold::largestScriptShare * words.size;
            };
            small +=
                isNumber(table_.textOf(*entry.first)) && std::ranges::any_of(table_.rows[entry.row].words, isLarger);
        }
        // Measured against all rows, not the entries of the column, so a few small numbers in a
        // sparse column don't tell.
        return 2 * small >= table_.rows.size();
    }

    /// Their numbers stand on the base line, but in smaller letters.
    bool areNumberedLines() const {
        const auto isNumbered = [&](const DrawnRow& row) {
            const DrawnWords& words = firstOf(row);
            // Here the number and the line are one piece of words, so its first glyph is compared
            // with the whole. Equal heights of the first and last glyph keep out raised numbers,
            // as those of notes.
            const PageGlyph &first = table_.page.glyphs[words.first], &last = table_.page.glyphs[words.last];
            return kindOf(table_.page.textOf(first)) == CharacterKind::digit &&
                   table_.page.looks[first.look].size <= threshold::largestScriptShare * words.size &&
                   isWithin(threshold::baseLineNoiseEm * words.size, first.y, last.y);
        };
        return 2 * std::ranges::count_if(table_.rows, isNumbered) >= std::ssize(table_.rows);
    }

    /// The rows end with page numbers, which never fall, behind a title and perhaps its number. One may be a heading.
    bool isContents() const {
        int before = 0;
        std::size_t others = 0;
        for (const DrawnRow& row : table_.rows) {
            const std::string text = table_.textOf(lastOf(row));
            int number = 0;
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
            // Such a row counts neither for nor against a contents, and leaves the number before
            // as it is.
            if (text.find_first_not_of("ivxlc") == text.npos) continue;  // those of a preface
            // The exchange runs only when the whole text is a number, so a heading doesn't disturb
            // the order. After 12, a 5 counts once against it, and the next row is compared with
            // 5.
            others +=
                error != std::errc() || end != text.data() + text.size() || number < std::exchange(before, number);
        }
        return std::ranges::max(table_.entryCounts) <= 3 && others * threshold::fewestEntries <= table_.rows.size();
    }

    // Words in the middle of an entry aren't seen, so the tests that use this judge by its
    // beginning and end only.
    std::string endsOf(const Entry& entry) const {
        return table_.textOf(*entry.first) + (entry.first == entry.last ? "" : table_.textOf(*entry.last));
    }

    /// As "(5)" and "(5.2a)", but not "(1,500)", which is an amount.
    static bool isEquationNumber(std::string_view text) {
        const std::size_t end = text.find(')');
        if (!text.starts_with('(') || end == text.npos) return false;
        text = text.substr(1, end - 1);
        // From "(5.2a)" this makes "5.2". In "(5a)" the letter stays, and the text is refused.
        // Looking for the dot first also keeps size() - 1 from wrapping on "()".
        if (text.find('.') != text.npos && kindOf(text.substr(text.size() - 1)) == CharacterKind::letter)
            text.remove_suffix(1);
        return !text.empty() && isOutlineNumber(text);
    }

    /// Equations stand in step at their signs, and have numbers at the edge.
    bool hasFormulas() const {
        constexpr std::u32string_view relations = U"=≠≈≡≤≥<>→⇒⟹⇔∈∼";
        return std::ranges::any_of(table_.entries, [&](const Entries& column) {
            std::size_t formulas = 0;
            for (const Entry& entry : column) {
                const std::string text = endsOf(entry);
                std::string_view rest = text;
                // Only the first character is looked up among the relations, as in "= 3x".
                formulas += isEquationNumber(text) || relations.find(takeCharacter(rest)) != relations.npos;
            }
            return 2 * formulas >= column.size();
        });
    }

    /// Whether a column holds comments or calls, or each has signs that hardly stand in words, but for the numbers of
    /// the lines.
    bool isCode() const {
        // Braces that balance, as in "{1, 2}", aren't sure, but "if (x) {" is. A percent sign
        // before a blank is no comment here, so "% of sales" doesn't count.
        const auto isSure = [](std::string_view text) {
            const bool isComment = text.starts_with("//") || text.starts_with("/*") || text.starts_with("%%") ||
                                   (text.starts_with('%') && kindOf(text.substr(1)) == CharacterKind::letter);
            return isComment || text.ends_with(");") || std::ranges::count(text, '{') != std::ranges::count(text, '}');
        };
        const auto isPiece = [&](std::string_view text) {
            return text.find_first_of("{}") != text.npos || text.starts_with('\\') || text.ends_with('\\') ||
                   text.starts_with('&') || text.ends_with('&') || text.ends_with(';') || isSure(text);
        };
        const auto areMost = [&](auto is) {
            // The test is copied into the result, which outlives this call; a reference to the
            // parameter would dangle.
            return [=, this](const Entries& column) {
                const auto isEntry = [&](const Entry& entry) { return is(endsOf(entry)); };
                return 2 * std::ranges::count_if(column, isEntry) >= std::ssize(column);
            };
        };
        // Each line of a listing may have a ground of its own.
        const bool hasGrounds =
            2 * std::ranges::count_if(table_.rows.subspan(1), &DrawnRow::isRuledOff) >= std::ssize(table_.rows);
        // Lines speak for a table unless at least half of the rows are ruled off, as by grounds. A
        // head rules out code in either case.
        if ((table_.hasLines() && !hasGrounds) || table_.hasHead()) return false;
        const auto isRemark = [](std::string_view text) { return text.starts_with('%'); };
        const auto isColumnOfCode = [&](const Entries& column) {
            return areMost(isPiece)(column) || areMost(isNumber)(column);
        };
        // Needs two columns, and looks at the two leftmost only.
        const auto beginWith = [&](auto is, auto isNext) {
            return areMost(is)(table_.entries[0]) && areMost(isNext)(table_.entries[1]);
        };
        // Weaker signs need support: a column of pieces beside one of plain words isn't code,
        // since then each column must hold pieces or numbers.
        return std::ranges::any_of(table_.entries, areMost(isSure)) || beginWith(isNumber, isPiece) ||
               beginWith(isPiece, isRemark) ||
               (std::ranges::any_of(table_.entries, areMost(isPiece)) &&
                std::ranges::all_of(table_.entries, isColumnOfCode));
    }

    /// Dots or dashes that lead up to a number. Dots may stand far from each other.
    bool hasLeaders() const {
        return std::ranges::any_of(table_.rows, [&](const DrawnRow& row) {
            char32_t sign = 0;
            int count = 0;
            for (const DrawnWords& words : row.words) {
                // Only dots are counted on from one piece of words to the next. Single dashes in
                // neighbouring cells thus never add up.
                if (sign != U'.') count = 0;
                const std::string text = table_.textOf(words);
                for (std::string_view rest = text; !rest.empty();) {
                    const char32_t character = takeCharacter(rest);
                    const CharacterKind kind = kindOf(character);
                    // Blanks don't break a run, so ". . ." counts three.
                    if (kind == CharacterKind::blank) continue;
                    const bool isSign = kind < CharacterKind::digit || character == U'・';
                    // Letters and digits restart the count at 1 even when repeated, so "000" is no
                    // leader.
                    count = isSign && character == sign ? count + 1 : 1;
                    sign = character;
                    if (count >= threshold::leaderDots) return true;
                }
            }
            return false;
        });
    }

    // Not owned: the rows must outlive the judge, which here lives only for one call.
    const OpenRows& table_;
};

}  // namespace

bool isListOrCode(const OpenRows& rows) { return WordJudge(rows).isListOrCode(); }

}  // namespace folioport::docxrenderer
