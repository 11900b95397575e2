#include "components/docxrenderer/writing/pages/Fitter.h"

#include <algorithm>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"
#include "components/docxrenderer/writing/twips.h"
#include "graphics/fonts/shapeText.h"

namespace folioport::docxrenderer {

namespace {

constexpr int leastScaling = 30, greatestScaling = 300;  // beyond these, letters can't be read

/// Without its tabs and its mark.
double widthOfText(const Line& line) {
    double width = 0;
    for (const Segment& segment : line.segments) width += segment.width();
    return width;
}

double widthOfWords(const Paragraph& paragraph, const Line& line) {
    double width = paragraph.mark && &line == &paragraph.lines.front() ? -paragraph.mark->place.width() : 0;
    for (const Extent word : line.words) width += word.width();
    return width;
}

Extent extentOf(const Paragraph& paragraph) {
    Extent all = paragraph.lines.front();
    for (const Line& line : paragraph.lines) all = line.joined(all);
    return asRead(all, paragraph.rightToLeft);
}

/// What a line takes when its text grows by so much.
Extent grown(Extent line, double growth, Alignment alignment) {
    const double atStart = alignment == Alignment::end ? growth : alignment == Alignment::centre ? growth / 2 : 0;
    return {line.left - atStart, line.right + growth - atStart};
}

double doubtOf(const Line& line) { return threshold::unknownWidthShare * line.segments.back().width(); }

/// A word processor takes what a font lacks from a font of its own choice. Only East Asian signs are as wide in all.
bool isGuessed(const graphics::ShapedRun& shaped, const graphics::Font& font) {
    if (shaped.font == font.file) return false;
    const CharacterKind kind = kindOf(shaped.text);
    return kind != CharacterKind::chineseOrJapanese && kind != CharacterKind::hangul;
}

}  // namespace

Fit Fitter::fit(const Paragraph& paragraph) {
    const std::span<const Line> lines = paragraph.lines;
    const Extent whole = extentOf(paragraph);
    const double spare = threshold::widthToSpareEm * paragraph.size();
    const auto measures = measure(paragraph);
    if (!measures) return {100, grown(whole, spare + (lines.size() == 1 ? doubtOf(lines[0]) : 0), paragraph.alignment)};

    double onPage = 0, inDocument = 0, greatestScale = greatestScaling / 100.0;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const Measure& own = (*measures)[i];
        const double room = whole.right - asRead(lines[i], paragraph.rightToLeft).right;
        const bool mayBeStretched = i + 1 < lines.size() && room <= threshold::samePlace;
        onPage +=
            (mayBeStretched ? widthOfWords(paragraph, lines[i]) : widthOfText(lines[i]) - own.mixedRoom) - own.spacing;
        inDocument += own.letters + (mayBeStretched ? 0 : own.blanks);
        if (paragraph.alignment == Alignment::justified)  // its edges can't give way
            greatestScale =
                std::min(greatestScale, (widthOfText(lines[i]) + room + spare - own.spacing - own.mixedRoom) /
                                            (own.letters + own.blanks));
    }
    const double ratio =
        inDocument > 0 && !isWithin(threshold::unscaledShare, onPage / inDocument, 1) ? onPage / inDocument : 1;
    const int scaling =
        static_cast<int>(std::max<double>(leastScaling, std::min(std::round(100 * ratio), 100 * greatestScale)));
    if (paragraph.alignment == Alignment::justified) return {scaling, grown(whole, spare, paragraph.alignment)};

    std::optional<Extent> needed;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        double growth = (*measures)[i].at(scaling / 100.0) - widthOfText(lines[i]) + spare;
        // What the segments before a tab save doesn't help the last one.
        if (lines.size() == 1 && !paragraph.mark) growth = std::max(growth, doubtOf(lines[i]));
        needed = grown(asRead(lines[i], paragraph.rightToLeft), growth, paragraph.alignment).joined(needed);
    }
    return {scaling, *needed};
}

std::optional<std::vector<Fitter::Measure>> Fitter::measure(const Paragraph& paragraph) {
    std::vector<Measure> measures;
    double all = 0, guessed = 0;
    const bool partsMixedLetters = paragraph.partsMixedLetters();
    for (const Line& line : paragraph.lines) {
        Measure& sum = measures.emplace_back();
        if (partsMixedLetters) sum.mixedRoom = line.mixedPairs.room;
        for (const Segment& segment : line.segments) {
            for (const Run& run : segment.runs) {
                const graphics::Font& font = fontOf(run.format.look);
                if (!font.sameWidths) return std::nullopt;
                const double size = double(inHalfPoints(page_.looks[run.format.look].size)) / 2;
                for (const graphics::ShapedRun& shaped : graphics::shapeText(font, size, run.text)) {
                    for (std::size_t i = 0; i < shaped.glyphs.size(); ++i) {
                        const Glyph& glyph = shaped.glyphs[i];
                        const bool isBlank = glyph.textLength > 0 && shaped.text[glyph.textStart] == ' ';
                        (isBlank ? sum.blanks : sum.letters) += shaped.stepOf(i) / graphics::millimetresPerPoint;
                    }
                    all += shaped.width;
                    if (isGuessed(shaped, font)) guessed += shaped.width;
                    sum.spacing += run.format.spacing * double(shaped.glyphs.size());
                }
            }
        }
    }
    if (guessed > threshold::guessedShare * all) return std::nullopt;
    return measures;
}

const graphics::Font& Fitter::fontOf(std::uint32_t number) {
    const Look& look = page_.looks[number];
    if (!fonts_[number]) fonts_[number] = graphics::findFont(look.family, look.bold, look.italic);
    return *fonts_[number];
}

}  // namespace folioport::docxrenderer
