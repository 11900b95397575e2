#include "components/docxrenderer/text/glyphs/alignRecognizedWords.h"

#include <algorithm>
#include <span>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

/// What one run draws up to a blank, and all blanks behind it.
struct RecognizedWord {
    std::span<PageGlyph> letters, blanks;

    float left() const { return letters.front().x; }
    float right() const { return letters.back().x + letters.back().advance; }
    float rightOfBlanks() const { return blanks.empty() ? right() : blanks.back().x + blanks.back().advance; }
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

void endBefore(const RecognizedWord& word, float next) {
    const float left = word.left(), share = (next - left) / (word.rightOfBlanks() - left);
    if (share >= 1 || share < threshold::leastRecognizedShare) return;
    for (const std::span<PageGlyph> glyphs : {word.letters, word.blanks}) {
        for (PageGlyph& glyph : glyphs) {
            glyph.x = left + share * (glyph.x - left);
            glyph.advance *= share;
        }
    }
}

void setBaseLine(const DrawnPage& page, RecognizedLine& line) {
    const auto sizeOf = [&](const RecognizedWord& word) { return lookOf(page, word).size; };
    const double em = sizeOf(std::ranges::max(line, {}, sizeOf));
    const auto small = std::ranges::partition(
        line, [&](const RecognizedWord& word) { return sizeOf(word) > threshold::largestScriptShare * em; });
    // Words with descenders lie deeper than the others.
    const auto upper = line.begin() + (small.begin() - line.begin()) / 4;
    std::ranges::nth_element(line.begin(), upper, small.begin(), {}, &RecognizedWord::baseLine);
    const float baseLine = upper->baseLine();
    for (const RecognizedWord& word : line) {
        const bool isRaised = baseLine - word.baseLine() > threshold::raisedWordEm * em;
        if (isRaised && sizeOf(word) <= threshold::largestScriptShare * em) continue;
        for (PageGlyph& glyph : word.letters) glyph.y = baseLine;
        for (PageGlyph& glyph : word.blanks) glyph.y = baseLine;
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
