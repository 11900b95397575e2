#include "components/docxrenderer/structure/ListMark.h"

#include <algorithm>
#include <charconv>
#include <map>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/formatNumber.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {

namespace {

constexpr std::size_t longestMark = 16;  // bytes
constexpr std::u32string_view bullets = U"•‣⁃∙·▪▫■□●○◦◆◇♦❖►▸▶➢➤➔✓✔☐☑★";
constexpr std::u32string_view dashes = U"-‐–—−*";

/// What a line would begin with, were it an item.
struct Candidate {
    std::size_t line = 0;
    ListMark mark;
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
    const bool isDotted = word.find('.') != word.npos;
    if (isDotted) {
        if (!isDigit(word.front()) || word.find_first_not_of("0123456789.") != word.npos) return {};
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

/// Looks at the lines from the top, and remembers the last mark of each form.
class MarkFinder {
public:
    void look(const Line& line, std::size_t number) {
        const std::string beginning = beginningOf(line.segments.front());
        const std::string_view word = std::string_view(beginning).substr(0, beginning.find(' '));
        const bool hasTab = word.size() == beginning.size();
        if (word.empty() || word.size() > longestMark || line.words.size() < 2) return;
        if (hasTab && line.segments.size() < 2) return;

        const bool isBullet = isOneOf(bullets, word);
        std::optional<ListMark> mark;
        if (isBullet || isOneOf(dashes, word) || (word == "o" && hasTab)) {
            mark = ListMark{{.before = std::string(word)}};
        } else {
            mark = likeliest(readingsOfNumber(word));
        }
        if (!mark) return;
        // "12.5" before another number is a figure of a table.
        const char following = hasTab ? line.segments[1].runs.front().text.front() : beginning[word.size() + 1];
        if (mark->isNumber() && mark->form.after.empty() && isDigit(following)) return;

        mark->length = word.size();
        mark->format = line.segments.front().runs.front().format;
        mark->place = wordAsRead(line, 0);
        mark->textStart = wordAsRead(line, 1).left;
        add({number, *mark, isBullet || hasTab});
    }

    std::vector<Candidate> candidates;

private:
    Candidate* predecessorOf(const ListMark& mark) {
        const auto last = last_.find(mark.form);
        if (last == last_.end()) return nullptr;
        Candidate& candidate = candidates[last->second];
        return !mark.isNumber() || candidate.mark.value + 1L == mark.value ? &candidate : nullptr;
    }

    /// The reading that goes on with a list, else the one with the lowest value.
    std::optional<ListMark> likeliest(const std::vector<ListMark>& readings) {
        if (readings.empty()) return std::nullopt;
        return std::ranges::min(readings, {},
                                [&](const ListMark& mark) { return predecessorOf(mark) ? 0 : mark.value; });
    }

    void add(Candidate candidate) {
        Candidate* before = predecessorOf(candidate.mark);
        if (before && (candidate.mark.isNumber() || candidate.line - before->line <= threshold::mostLinesBetweenDashes))
            before->isSure = candidate.isSure = true;
        last_[candidate.mark.form] = candidates.size();
        candidates.push_back(std::move(candidate));
    }

    std::map<ListMark::Form, std::size_t> last_;
};

}  // namespace

std::vector<std::optional<ListMark>> findListMarks(std::span<const Line> lines) {
    MarkFinder finder;
    for (std::size_t number = 0; number < lines.size(); ++number) finder.look(lines[number], number);
    std::vector<std::optional<ListMark>> marks(lines.size());
    for (Candidate& candidate : finder.candidates)
        if (candidate.isSure) marks[candidate.line] = std::move(candidate.mark);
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
