#include "components/docxrenderer/structure/findParagraphs.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "components/docxrenderer/structure/align.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/structure/findEntries.h"
#include "components/docxrenderer/structure/findTabStops.h"
#include "components/docxrenderer/structure/wideBlanks.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// In which ways all lines of a paragraph stand below each other.
struct Edges {
    bool start = true, centre = true, end = true;

    bool any() const { return start || centre || end; }
};

/// For each line the next that lies under it; lines of other blocks may come between them.
std::vector<const Line*> linesBelow(std::span<const Line> lines) {
    std::vector<const Line*> below;
    for (const Line& line : lines) {
        const auto following = lines.subspan(below.size() + 1) | std::views::take(threshold::mostLinesBeside);
        const auto found = std::ranges::find_if(following, [&](const Line& other) {
            // A short last line may end before an indented first one begins.
            const double indent = threshold::firstLineEm * line.size;
            const Extent own = asRead(line, line.rightToLeft), lower = asRead(other, line.rightToLeft);
            const bool isUnder = lower.left < own.right && (lower.right > own.left || lower.left > own.left - indent);
            return isUnder && other.box.centre().y > line.box.bottom();
        });
        below.push_back(found == following.end() ? nullptr : &*found);
    }
    return below;
}

/// A look of the line, when it has one weight and colour throughout.
const Look* uniformLook(const DrawnPage& page, const Line& line) {
    const Look& first = page.looks[line.segments.front().runs.front().format.look];
    for (const Segment& segment : line.segments) {
        for (const Run& run : segment.runs) {
            const Look& look = page.looks[run.format.look];
            if (look.bold != first.bold || look.color != first.color) return nullptr;
        }
    }
    return &first;
}

bool looksAlike(const DrawnPage& page, const Line& above, const Line& line) {
    if (!isWithin(threshold::sizeShare * std::max(above.size, line.size), above.size, line.size)) return false;
    const Look *one = uniformLook(page, above), *other = uniformLook(page, line);
    return !one || !other || (one->bold == other->bold && one->color == other->color);
}

/// `next` lies below `line`.
bool keepsPitch(const Paragraph& paragraph, const Line& line, const Line* next) {
    double pitch = paragraph.pitch();
    if (paragraph.lines.size() == 1) {
        pitch = threshold::widestPitchEm * line.size;
        if (next) pitch = std::min(pitch, next->baseLine - line.baseLine);
    }
    return line.baseLine - paragraph.lines.back().baseLine <= threshold::pitchTolerance * pitch;
}

/// The segment of the last line where its running text begins: the second after a label that is no list mark, as "7".
std::size_t firstOfText(const Paragraph& paragraph) {
    const Line& line = paragraph.lines.back();
    return paragraph.lines.size() == 1 && !paragraph.mark && line.segments.size() > 1 &&
           line.segments[0].width() <= threshold::firstLineEm * line.size &&
           line.segments[1].width() >= threshold::columnSegmentEm * line.size;
}

/// Both begin with a label and a tab to the same place, as "Art. 2" and "Art. 3" do.
bool hasLabelOfItsOwn(const Paragraph& paragraph, const Line& line) {
    const Line& first = paragraph.lines.front();
    if (paragraph.mark || first.segments.size() < 2 || line.segments.size() < 2) return false;
    const auto leftOf = [&](Extent extent) { return asRead(extent, paragraph.rightToLeft).left; };
    return first.segments[0].width() <= threshold::firstLineEm * first.size &&
           isWithin(threshold::samePlace, leftOf(first), leftOf(line)) &&
           isWithin(threshold::samePlace, leftOf(first.segments[1]), leftOf(line.segments[1]));
}

/// A tab leads to the same place in both, as to the second labels of a form.
bool shareTabStop(const Line& above, const Line& line) {
    if (above.rightToLeft != line.rightToLeft) return false;
    const auto startOf = [&](const Segment& segment) { return asRead(segment, line.rightToLeft).left; };
    const auto leadsThere = [&](double place) {
        return std::ranges::any_of(line.segments | std::views::drop(1), [&](const Segment& segment) {
            return isWithin(threshold::samePlace / 2, startOf(segment), place);
        });
    };
    return std::ranges::any_of(above.segments | std::views::drop(1), leadsThere, startOf);
}

/// Code, listings and logs keep their lines: their letters are equally wide, and stand in columns.
bool isTyped(const DrawnPage& page, const Line& line) {
    if (line.rightToLeft || line.glyphs.size() < threshold::fewestTypedLetters) return false;
    const PageGlyph& first = page.glyphs[line.glyphs.front()];
    const double noise = threshold::typedNoiseEm * line.size;
    // East Asian signs are wider.
    return first.advance > noise && first.advance <= threshold::widestTypedEm * line.size &&
           std::ranges::all_of(line.glyphs, [&](std::uint32_t number) {
               const PageGlyph& glyph = page.glyphs[number];
               return isWithin(noise, glyph.advance, first.advance) &&
                      std::abs(std::remainder(glyph.x - first.x, first.advance)) <= 2 * noise;
           });
}

/// The edges that still agree with one more line.
Edges edgesWith(const Paragraph& paragraph, Edges edges, const Line& line, Extent reach) {
    const auto read = [&](Extent extent) { return asRead(extent, paragraph.rightToLeft); };
    const Extent above = read(paragraph.lines.back()), own = read(line);
    const double sameStart = threshold::sameStartEm * line.size;
    if (paragraph.lines.size() == 1) {
        edges.start = isWithin(threshold::firstLineEm * line.size, above.left, own.left) ||
                      isWithin(sameStart, read(paragraph.lines[0].segments[firstOfText(paragraph)]).left, own.left);
    } else {
        // Justified lines agree at both ends, and yet an indent begins the next paragraph.
        const Extent before = read(paragraph.lines[paragraph.lines.size() - 2]);
        if (edges.start &&
            (isWithin(threshold::samePlace, above.left, before.left) ||
             isWithin(threshold::samePlace, above.left, read(reach).left)) &&
            !isWithin(threshold::samePlace, above.centre(), own.centre()))
            edges.end = edges.centre = false;
        edges.start &= isWithin(sameStart, above.left, own.left);
    }
    edges.centre &= isWithin(sameStart, above.centre(), own.centre());
    edges.end &= isWithin(threshold::sameEndEm * line.size, above.right, own.right);
    return edges;
}

/// A block of long lines that is narrower than its column shows an edge of its own: it is justified, or a sentence goes
/// on in the next line, or it has several lines already.
bool showsOwnEdge(const Paragraph& paragraph, const Line& line) {
    const Line& above = paragraph.lines.back();
    if (above.width() < threshold::columnSegmentEm * line.size || !isRunningText(line)) return false;
    const auto endOf = [&](const Line& one) { return asRead(one, paragraph.rightToLeft).right; };
    const std::size_t count = paragraph.lines.size();
    const auto endsAlike = [&](const Line& other) {
        return isWithin(threshold::samePlace, endOf(above), endOf(other));
    };
    if (count > 2 || endsAlike(line) || (count == 2 && endsAlike(paragraph.lines.front()))) return true;
    return above.width() >= threshold::proseLineEm * line.size &&
           endsInsideSentence(above.segments.back().runs.back().text) &&
           beginsInsideSentence(line.segments.front().runs.front().text);
}

/// Most lines of a sidebar stand for themselves, as those of an address do.
bool runsOnInSidebar(const Paragraph& paragraph, const Line& line) {
    if (endsWithPageNumber(paragraph.lines.back().segments.back().runs.back().text)) return false;
    if (paragraph.lines.size() > 1) return true;
    const std::string_view text = line.segments.front().runs.front().text, word = text.substr(0, text.find(' '));
    return beginsInsideSentence(text) && word.substr(0, word.size() - 1).find_first_of("@./") == word.npos;
}

/// Two lines that only end alike stand against the end of their column, far from its start. The next one would begin
/// like the second if the first one of a paragraph were indented.
bool standAtEnd(const Paragraph& paragraph, const Line& line, const Line* next, Extent reach) {
    if (paragraph.lines.size() > 1) return false;
    const auto read = [&](Extent extent) { return asRead(extent, paragraph.rightToLeft); };
    const Line& above = paragraph.lines.front();
    const double start = read(line).left, indent = threshold::firstLineEm * line.size;
    const auto beginsThere = [&](Extent other) {
        return isWithin(threshold::sameStartEm * line.size, read(other).left, start);
    };
    return isWithin(threshold::samePlace, read(above).right, read(line).right) && !beginsThere(above) &&
           std::min(read(above).left, start) > read(reach).left + indent && !(next && beginsThere(*next)) &&
           (above.width() < threshold::proseLineEm * above.size ||
            !endsInsideSentence(above.segments.back().runs.back().text)) &&
           !beginsInsideSentence(line.segments.front().runs.front().text);
}

/// Whether the line's first word would have had room on the line above.
bool wouldHaveFitted(const DrawnPage& page, const Paragraph& paragraph, Edges edges, const Line& line, const Line* next,
                     Extent reach) {
    const bool areAtEnd = standAtEnd(paragraph, line, next, reach);
    if (!areAtEnd && !isTyped(page, paragraph.lines.back()) && showsOwnEdge(paragraph, line)) {
        reach = line;
        for (const Line& other : paragraph.lines | std::views::reverse | std::views::take(threshold::mostLinesBeside))
            reach = other.joined(reach);
    }
    const auto read = [&](Extent extent) { return asRead(extent, paragraph.rightToLeft); };
    const Extent above = read(paragraph.lines.back());
    const bool growsBothWays = (edges.centre || !edges.start || areAtEnd) &&
                               !isWithin(threshold::sameStartEm * line.size, above.left, read(line).left);
    const double room = growsBothWays ? reach.width() - above.width() : read(reach).right - above.right;
    return wordAsRead(line, 0).width() + threshold::roomToSpareEm * line.size <= room;
}

/// Gathers the lines of a column into paragraphs.
class ParagraphFinder {
public:
    ParagraphFinder(const DrawnPage& page, std::vector<Line> lines, Extent reach, bool isSidebar)
        : page_(page),
          lines_(std::move(lines)),
          reach_(reach),
          isSidebar_(isSidebar),
          marks_(findListMarks(page_, lines_)),
          below_(linesBelow(lines_)),
          isEntry_(findEntries(lines_, below_, marks_, reach_)),
          isTaken_(lines_.size()) {}

    std::vector<Paragraph> find() {
        std::vector<Paragraph> paragraphs;
        for (std::size_t first = 0; first < lines_.size(); ++first)
            if (!isTaken_[first]) paragraphs.push_back(paragraphFrom(first));
        return paragraphs;
    }

private:
    Paragraph paragraphFrom(std::size_t number) {
        Paragraph paragraph{.mark = marks_[number], .rightToLeft = lines_[number].rightToLeft};
        if (paragraph.mark) takeOff(*paragraph.mark, lines_[number]);
        for (Edges edges;;) {
            isTaken_[number] = true;
            paragraph.lines.push_back(std::move(lines_[number]));
            if (!below_[number]) break;
            number = static_cast<std::size_t>(below_[number] - lines_.data());
            if (!continues(paragraph, edges, number)) break;
            closeGaps(paragraph.lines.back(), firstOfText(paragraph));
        }
        if (!paragraph.mark) paragraph.rightToLeft = isMostlyRightToLeft(paragraph.lines);
        return paragraph;
    }

    bool continues(const Paragraph& paragraph, Edges& edges, std::size_t number) const {
        const Line &above = paragraph.lines.back(), &line = lines_[number];
        if (isTaken_[number] || marks_[number] || isEntry_[number]) return false;
        if (hasLabelOfItsOwn(paragraph, line) || shareTabStop(above, line)) return false;
        if (!mayRunOn(above, firstOfText(paragraph), line)) return false;
        if (isSidebar_ && !runsOnInSidebar(paragraph, line)) return false;

        edges = edgesWith(paragraph, edges, line, reach_);
        return edges.any() && looksAlike(page_, above, line) && keepsPitch(paragraph, line, below_[number]) &&
               !wouldHaveFitted(page_, paragraph, edges, line, below_[number], reach_);
    }

    const DrawnPage& page_;
    std::vector<Line> lines_;
    Extent reach_;
    bool isSidebar_;
    std::vector<std::optional<ListMark>> marks_;
    std::vector<const Line*> below_;
    std::vector<bool> isEntry_;
    std::vector<bool> isTaken_;
};

/// The column's width. The last page of a text in columns may hold a single one, which is narrower than the page: there
/// sentences go on from line to line, and no first word would have had room on the line above.
Extent reachOfColumn(std::span<const Line> lines, Extent reach) {
    if (lines.size() < threshold::fewestColumnLines) return reach;
    Extent own = lines.front();
    for (const Line& line : lines) own = line.joined(own);
    if (own.width() > threshold::narrowColumnShare * reach.width() ||
        own.width() < threshold::narrowestColumnEm * lines.front().size)
        return reach;
    int goingOn = 0, withRoom = 0;
    for (std::size_t i = 1; i < lines.size(); ++i) {
        const Line &above = lines[i - 1], &line = lines[i];
        if (!isRunningText(above) || !endsInsideSentence(above.segments.back().runs.back().text) ||
            !beginsInsideSentence(line.segments.front().runs.front().text))
            continue;
        ++goingOn;
        withRoom += hadRoomFor(line, above, own);
    }
    return goingOn >= threshold::leastColumnSegments && withRoom <= threshold::shareWithRoom * goingOn ? own : reach;
}

}  // namespace

std::vector<Paragraph> findParagraphs(const DrawnPage& page, std::vector<Line> lines, Extent reach, bool isSidebar) {
    const Extent column = reachOfColumn(lines, reach);
    std::vector<Paragraph> paragraphs = ParagraphFinder(page, std::move(lines), column, isSidebar).find();
    align(paragraphs, reach);
    findTabStops(paragraphs, reach);
    return paragraphs;
}

}  // namespace folioport::docxrenderer
