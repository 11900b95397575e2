#include "components/docxrenderer/structure/ListMark.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <ranges>
#include <utility>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/formatNumber.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

namespace {

constexpr std::size_t longestMark = 16;  // bytes
constexpr std::u32string_view bullets = U"•‣⁃∙·▪▫■□●○◦◆◇♦❖◻❑►▸▶➢➤➔✓✔☐☑★";
constexpr std::u32string_view dashes = U"-‐–—−*";

/// What a line would begin with, were it an item.
struct Candidate {
    std::size_t line = 0;
    ListMark mark;
    bool standsApart = false;  // from its text, and is no date, time or amount as far as known
    bool isSure = false;
};

bool isDigit(char character) { return character >= '0' && character <= '9'; }

bool isOneOf(std::u32string_view characters, std::string_view text) {
    return characters.find(takeCharacter(text)) != characters.npos && text.empty();
}

std::string beginningOf(const Segment& segment) {
    std::string text;
    for (const Run& run : segment.runs) text.append(run.text, 0, longestMark + 2 - text.size());
    return text;
}

/// The value that a list would show as exactly this text.
std::optional<int> valueOf(std::string_view number, NumberFormat format) {
    constexpr int letters = 26, highestRoman = 39;
    int value = 0;
    if (format == NumberFormat::Decimal) {
        std::from_chars(number.begin(), number.end(), value);
        return formatNumber(value, format) == number && value >= 0 ? std::optional(value) : std::nullopt;
    }
    const bool isLetter = format == NumberFormat::LowerLetter || format == NumberFormat::UpperLetter;
    if (isLetter ? number.size() > 1 : number.find_first_not_of("ivxIVX") != number.npos) return std::nullopt;
    while (++value <= (isLetter ? letters : highestRoman))
        if (formatNumber(value, format) == number) return value;
    return std::nullopt;
}

/// "1.", "a)", "(iv)" and "1.2.3"; "i." can be read in two ways.
std::vector<ListMark> readingsOfNumber(std::string_view word) {
    ListMark::Form form;
    if (word.ends_with('.') || word.ends_with(')')) form.after = word.back();
    word.remove_suffix(form.after.size());
    if (word.find('.') != word.npos) {
        const bool isTimeOrDate = word.front() == '0' || word.size() - word.rfind('.') > 3;  // "09.30", "1.5.2026"
        if (isTimeOrDate || !isDigit(word.front()) || word.find_first_not_of("0123456789.") != word.npos) return {};
        form.before = word.substr(0, word.rfind('.') + 1);
    } else if (form.after.empty()) {
        return {};
    } else if (word.starts_with('(') && form.after == ")") {
        form.before = "(";
    }
    word.remove_prefix(form.before.size());

    using enum NumberFormat;
    std::vector<ListMark> readings;
    for (const NumberFormat format : {Decimal, LowerLetter, UpperLetter, LowerRoman, UpperRoman}) {
        form.format = format;
        if (const auto value = valueOf(word, format)) readings.push_back({form, *value});
    }
    return readings;
}

/// As "5.2.1", which may as well be a date, a time or an amount.
bool isDotted(const ListMark& mark) { return mark.isNumber() && mark.form.before.ends_with('.'); }

/// Looks at the lines from the top, and remembers the marks of each form.
class MarkFinder {
public:
    explicit MarkFinder(const DrawnPage& page) : page_(page) {}

    void look(const Line& line, std::size_t number) {
        const std::string beginning = beginningOf(line.segments.front());
        const std::string_view word = std::string_view(beginning).substr(0, beginning.find(' '));
        const bool hasTab = word.size() == beginning.size();
        if (word.empty() || word.size() > longestMark || line.words.size() < 2) return;
        if (hasTab && line.segments.size() < 2) return;

        const bool isBullet = isOneOf(bullets, word) || (word == "o" && (hasTab || standsOut(line.segments.front())));
        const bool isDash = isOneOf(dashes, word) && !line.segments.back().runs.back().text.ends_with(word);
        std::vector<ListMark> readings =
            isBullet || isDash ? std::vector{ListMark{{.before = std::string(word)}}} : readingsOfNumber(word);
        if (readings.empty()) return;
        for (ListMark& mark : readings) {
            mark.length = word.size();
            mark.format = line.segments.front().runs.front().format;
            mark.place = wordAsRead(line, 0);
            mark.textStart = wordAsRead(line, 1).left;
        }
        const ListMark& mark = likeliest(readings);
        // "12.5" before another number is a figure of a table.
        const char following = hasTab ? line.segments[1].runs.front().text.front() : beginning[word.size() + 1];
        if (mark.isNumber() && mark.form.after.empty() && isDigit(following)) return;

        // A time or an amount has two digits behind its dot.
        const bool mayBeAmount = isDotted(mark) && mark.value > 9;
        add({number, mark, hasTab && !mayBeAmount, isBullet});
        if (hasTab && isDotted(mark)) compareDotted();
    }

    std::vector<Candidate> candidates;

private:
    /// An "o" in a font of its own, the second kind of bullet of word processors.
    bool standsOut(const Segment& segment) const {
        const std::vector<Run>& runs = segment.runs;
        const auto familyOf = [&](const Run& run) { return page_.looks[run.format.look].family; };
        return runs.size() > 1 && runs[0].text == "o " && familyOf(runs[0]) != familyOf(runs[1]);
    }

    /// The last of its form. Behind a list inside an item, that before it, which begins at the same place.
    Candidate* predecessorOf(const ListMark& mark) {
        const auto goesOnFrom = [&](const Candidate& before) {
            return !mark.isNumber() || before.mark.value + 1L == mark.value;
        };
        const std::vector<std::size_t>& earlier = earlier_[mark.form];
        if (!earlier.empty() && goesOnFrom(candidates[earlier.back()])) return &candidates[earlier.back()];
        for (const std::size_t number : earlier | std::views::reverse | std::views::take(threshold::mostMarksBetween)) {
            Candidate& before = candidates[number];
            if (before.mark.textStart > mark.textStart + threshold::samePlace) continue;
            const bool beginAlike = isWithin(threshold::samePlace, before.mark.place.left, mark.place.left) ||
                                    isWithin(threshold::samePlace, before.mark.textStart, mark.textStart);
            return beginAlike && goesOnFrom(before) ? &before : nullptr;
        }
        return nullptr;
    }

    /// Sections begin at 1 or go on, as "5.2" does after "5.1" or "5.1.3". Dates and amounts don't.
    void compareDotted() {
        const std::optional<std::size_t> last = std::exchange(lastDotted_, candidates.size() - 1);
        Candidate& added = candidates.back();
        const ListMark& mark = added.mark;
        if (!last || mark.value == 1 || added.isSure) return;
        const std::string upper = mark.form.before + std::to_string(mark.value - 1) + '.';
        if (!candidates[*last].mark.form.before.starts_with(upper))
            candidates[*last].standsApart = added.standsApart = false;
    }

    /// The reading that goes on with a list, else the one with the lowest value.
    const ListMark& likeliest(const std::vector<ListMark>& readings) {
        return *std::ranges::min_element(readings, {},
                                         [&](const ListMark& mark) { return predecessorOf(mark) ? 0 : mark.value; });
    }

    void add(Candidate candidate) {
        Candidate* before = predecessorOf(candidate.mark);
        if (before && (candidate.mark.isNumber() || candidate.line - before->line <= threshold::mostLinesBetweenDashes))
            before->isSure = candidate.isSure = true;
        earlier_[candidate.mark.form].push_back(candidates.size());
        candidates.push_back(std::move(candidate));
    }

    const DrawnPage& page_;
    std::map<ListMark::Form, std::vector<std::size_t>> earlier_;
    std::optional<std::size_t> lastDotted_;
};

}  // namespace

bool beginsWithBullet(std::string_view text) {
    return !text.empty() && bullets.find(takeCharacter(text)) != bullets.npos;
}

std::vector<std::optional<ListMark>> findListMarks(const DrawnPage& page, std::span<const Line> lines) {
    MarkFinder finder(page);
    for (std::size_t number = 0; number < lines.size(); ++number) finder.look(lines[number], number);
    std::vector<std::optional<ListMark>> marks(lines.size());
    for (Candidate& candidate : finder.candidates)
        if (candidate.isSure || candidate.standsApart) marks[candidate.line] = std::move(candidate.mark);
    return marks;
}

void takeOff(const ListMark& mark, Line& line) {
    Segment& segment = line.segments.front();
    std::size_t rest = mark.length + 1;  // with its blank
    for (Run& run : segment.runs) {
        const std::size_t taken = std::min(rest, run.text.size());
        run.text.erase(0, taken);
        rest -= taken;
    }
    std::erase_if(segment.runs, [](const Run& run) { return run.text.empty(); });
    if (segment.runs.empty()) {
        line.segments.erase(line.segments.begin());
    } else if (line.rightToLeft) {
        segment.right = -mark.textStart;
    } else {
        segment.left = mark.textStart;
    }
}

}  // namespace folioport::docxrenderer
