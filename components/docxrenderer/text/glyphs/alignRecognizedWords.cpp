#include "components/docxrenderer/text/glyphs/alignRecognizedWords.h"

#include <algorithm>
#include <limits>
#include <span>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

/// What one run draws up to a blank, and all blanks behind it.
struct RecognizedWord {
    std::span<PageGlyph> letters, blanks;

    float left() const { return letters.front().x; }
    float baseLine() const { return letters.front().y; }
};

using RecognizedLine = std::vector<RecognizedWord>;

RecognizedWord takeWord(const DrawnPage& page, std::span<PageGlyph>& rest) {
    const auto isBlank = [&](const PageGlyph& glyph) { return kindOf(page.textOf(glyph)) == CharacterKind::blank; };
    const auto letters = std::ranges::find_if(
        rest.subspan(1), [&](const PageGlyph& glyph) { return glyph.order != rest[0].order || isBlank(glyph); });
    const auto blanks = std::find_if_not(letters, rest.end(), isBlank);
    const RecognizedWord word{{rest.begin(), letters}, {letters, blanks}};
    rest = {blanks, rest.end()};
    return word;
}

const Look& lookOf(const DrawnPage& page, const RecognizedWord& word) { return page.looks[word.letters.front().look]; }

bool isRecognized(const Look& look) { return look.sight == Look::invisible && look.angle == 0; }

bool followsInLine(const DrawnPage& page, const RecognizedWord& last, const RecognizedWord& word) {
    const double em = std::max(lookOf(page, last).size, lookOf(page, word).size);
    return word.left() > last.left() &&
           std::abs(word.baseLine() - last.baseLine()) <= threshold::recognizedBaseLineEm * em;
}

/// Recognized Chinese or Japanese has blanks between its words, too, where the picture has none.
bool hasTrueBlanks(const DrawnPage& page, const RecognizedLine& line) {
    std::ptrdiff_t leaning = 0;
    for (const RecognizedWord& word : line) {
        for (const PageGlyph& glyph : word.letters) {
            const CharacterKind kind = kindOf(page.textOf(glyph));
            if (kind >= CharacterKind::letter) leaning += kind == CharacterKind::chineseOrJapanese ? -1 : 1;
        }
    }
    return leaning > 0;
}

void endBefore(std::span<PageGlyph> glyphs, float next) {
    const float left = glyphs.front().x, right = glyphs.back().x + glyphs.back().advance;
    const float share = (next - left) / (right - left);
    if (!(share >= threshold::leastRecognizedShare && share < 1)) return;  // nor if there is no width
    for (PageGlyph& glyph : glyphs) {
        glyph.x = left + share * (glyph.x - left);
        glyph.advance *= share;
    }
}

void endBefore(const RecognizedWord& word, float next) {
    if (!word.blanks.empty()) endBefore(word.letters, word.blanks.front().x);
    endBefore({word.letters.data(), word.letters.size() + word.blanks.size()}, next);
}

/// Of the nearest words of full size, the higher one for each: in a scan that lies askew only neighbours tell how high
/// a word stands.
std::vector<float> baseLinesBeside(const RecognizedLine& line, auto isFull) {
    std::vector<float> beside(line.size(), std::numeric_limits<float>::max());
    float before = beside[0], after = beside[0];
    for (std::size_t i = 0, j = line.size(); j-- > 0; ++i) {
        if (isFull(line[i])) before = line[i].baseLine();
        if (isFull(line[j])) after = line[j].baseLine();
        beside[i] = std::min(beside[i], before);
        beside[j] = std::min(beside[j], after);
    }
    return beside;
}

/// That of the words without descenders, which don't lie as deep as the others.
float baseLineOf(const RecognizedLine& line, auto isFull) {
    std::vector<float> baseLines;
    for (const RecognizedWord& word : line)
        if (isFull(word)) baseLines.push_back(word.baseLine());
    const auto upper = baseLines.begin() + baseLines.size() / 4;
    std::ranges::nth_element(baseLines, upper);
    return *upper;
}

/// Whether it is a number in a formula, as in "CO2".
bool isIndexOf(const DrawnPage& page, const RecognizedWord& letters, const RecognizedWord& word, double em) {
    const PageGlyph& last = letters.letters.back();
    return kindOf(page.textOf(last)) == CharacterKind::letter &&
           kindOf(page.textOf(word.letters.front())) == CharacterKind::digit &&
           word.left() - last.x - last.advance < threshold::blankEm * em &&
           word.baseLine() - last.y > threshold::loweredIndexEm * em;
}

void setBaseLine(const DrawnPage& page, const RecognizedLine& line) {
    const auto sizeOf = [&](const RecognizedWord& word) { return lookOf(page, word).size; };
    const double em = sizeOf(std::ranges::max(line, {}, sizeOf));
    const auto isFull = [&](const RecognizedWord& word) { return sizeOf(word) >= threshold::largestScriptShare * em; };
    const float baseLine = baseLineOf(line, isFull);
    const std::vector<float> beside = baseLinesBeside(line, isFull);
    for (std::size_t i = line.size(); i-- > 0;) {  // what stands before a word has its own base line yet
        const float rise = beside[i] - line[i].baseLine();
        float y = baseLine;
        if (rise > threshold::raisedWordEm * em) {
            y -= rise;
        } else if (i > 0 && !isFull(line[i]) && isIndexOf(page, line[i - 1], line[i], em)) {
            y += line[i].baseLine() - line[i - 1].baseLine();
        }
        for (PageGlyph& glyph : line[i].letters) glyph.y = y;
        for (PageGlyph& glyph : line[i].blanks) glyph.y = y;
    }
}

void alignLine(const DrawnPage& page, RecognizedLine& line) {
    if (line.size() < 2) return;
    if (!hasTrueBlanks(page, line)) {
        for (RecognizedWord& word : line) {
            for (PageGlyph& blank : std::exchange(word.blanks, {})) blank.textLength = 0;
        }
    }
    for (std::size_t i = 1; i < line.size(); ++i) endBefore(line[i - 1], line[i].left());
    setBaseLine(page, line);
}

}  // namespace

void alignRecognizedWords(DrawnPage& page) {
    if (std::ranges::none_of(page.looks, isRecognized)) return;
    RecognizedLine line;
    for (std::span<PageGlyph> rest = page.glyphs; !rest.empty();) {
        const RecognizedWord word = takeWord(page, rest);
        const bool isPart = isRecognized(lookOf(page, word));
        if (!line.empty() && !(isPart && followsInLine(page, line.back(), word))) {
            alignLine(page, line);
            line.clear();
        }
        if (isPart) line.push_back(word);
    }
    alignLine(page, line);
    std::erase_if(page.glyphs, [](const PageGlyph& glyph) { return glyph.textLength == 0; });
}

}  // namespace folioport::docxrenderer
